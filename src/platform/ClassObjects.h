#pragma once

#include "platform/Unknown.h"

#include <string_view>

// Classes that modules offer to any program, by their class ids.

struct IClassFactory : IUnknown {
    static constexpr IID kId = "{EBD86035-4C16-4DEC-87C1-91035102E6CF}"_guid;

    /// An outer object may only ask for `IUnknown`.
    virtual HRESULT CreateInstance(IUnknown* outer, const IID& id, void** object) = 0;
    /// Keeps the module loaded while it is locked.
    virtual HRESULT LockServer(BOOL lock) = 0;
};

/// Writes where the module with the class lies, and how the class is called.
HRESULT RegisterServer(const CLSID& classId, std::string_view name, std::string_view modulePath);
/// Succeeds also when the class is not registered.
HRESULT UnregisterServer(const CLSID& classId);

/// Lets a module register its classes itself, as installers do.
HRESULT RegisterModule(const char* path);

/// Loads the module of a registered class and asks it for the class object.
HRESULT CoGetClassObject(const CLSID& classId, const IID& id, void** object);
HRESULT CoCreateInstance(const CLSID& classId, IUnknown* outer, const IID& id, void** object);

/// Unloads the modules that have neither objects nor locks. Nobody may create objects meanwhile.
void CoFreeUnusedLibraries();

// What a module exports.
#pragma GCC visibility push(default)
extern "C" {
HRESULT DllGetClassObject(const CLSID& classId, const IID& id, void** object);
/// S_OK when there are neither objects nor locks, else S_FALSE.
HRESULT DllCanUnloadNow();
HRESULT DllRegisterServer();
HRESULT DllUnregisterServer();
}
#pragma GCC visibility pop
