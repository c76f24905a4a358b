#pragma once

#include "platform/Unknown.h"

#include <string_view>

// Classes that modules provide to any program, identified by their class ids.

struct IClassFactory : IUnknown {
    static constexpr IID kId = "{EBD86035-4C16-4DEC-87C1-91035102E6CF}"_guid;

    /// If there is an outer object, `id` must be that of `IUnknown`.
    virtual HRESULT CreateInstance(IUnknown* outer, const IID& id, void** object) = 0;
    /// Keeps the module loaded while it is locked.
    virtual HRESULT LockServer(BOOL lock) = 0;
};

/// Replaces an earlier registration of the class.
HRESULT RegisterServer(const CLSID& classId, std::string_view name, std::string_view modulePath);
/// Also succeeds if the class is not registered.
HRESULT UnregisterServer(const CLSID& classId);

/// Makes a module register its classes, as installers do.
HRESULT RegisterModule(const char* path);

/// Loads the module of a registered class and gets the class object from it.
HRESULT CoGetClassObject(const CLSID& classId, const IID& id, void** object);
HRESULT CoCreateInstance(const CLSID& classId, IUnknown* outer, const IID& id, void** object);

/// Unloads the modules that have neither objects nor locks. No thread may create objects during
/// this call.
void CoFreeUnusedLibraries();

// The functions that a module exports.
#pragma GCC visibility push(default)
extern "C" {
HRESULT DllGetClassObject(const CLSID& classId, const IID& id, void** object);
/// Returns S_OK if there are neither objects nor locks, else S_FALSE.
HRESULT DllCanUnloadNow();
HRESULT DllRegisterServer();
HRESULT DllUnregisterServer();
}
#pragma GCC visibility pop
