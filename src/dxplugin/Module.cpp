/*
 * Connects COM to the class table. `DllGetClassObject` finds the entry for a class ID and wraps it
 * in a `CClassFactory`, whose `CreateInstance` calls the entry's `create` function.
 * `DllCanUnloadNow` allows unloading only when no module object is alive and `locksCount` is not
 * positive. Registering and unregistering walk the same table, with extra steps for entries that
 * have a `setup`.
 */
#include "core/system/ModuleInfo.h"
#include "dsp/analyser/Product.h"
#include "dxplugin/ClassTable.h"
#include "dxplugin/ModuleObject.h"
#include "platform/ClassObjects.h"
#include "platform/Registry.h"
#include "platform/Shell.h"

#include <atomic>
#include <string>
#include <string_view>
#include <utility>

// The functions that the module exports. They create objects of its classes, and register the
// classes for hosts.

using namespace OrvelExt::DXPlugin;

namespace {

// Shared by all factories, because a lock stays in force after the factory that took it is
// released.
std::atomic<int> locksCount = 0;

class CClassFactory final : public CUnknown, public IClassFactory {
public:
    explicit CClassFactory(const CClassEntry& entry) : entry_(entry) {}

    DECLARE_IUNKNOWN
    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override {
        if (id == IClassFactory::kId) return GetInterface<IClassFactory>(this, object);
        return CUnknown::NonDelegatingQueryInterface(id, object);
    }

    HRESULT CreateInstance(IUnknown* outer, const IID& id, void** object) override {
        if (!object) return E_POINTER;
        *object = nullptr;
        // COM requires an outer object to ask for `IUnknown` first, since it needs the inner
        // object's own `IUnknown` to control its lifetime.
        if (outer && id != IUnknown::kId) return CLASS_E_NOAGGREGATION;
        HRESULT result = S_OK;
        CUnknown* const created = entry_.create(outer, &result);
        // If `create` returns null but leaves `result` at S_OK, the failure is reported as lack of
        // memory.
        if (!created) return FAILED(result) ? result : E_OUTOFMEMORY;
        // If the object does not have the interface, releasing this reference destroys the object.
        const TComPtr holder = created->GetInner();
        return holder->QueryInterface(id, object);
    }

    HRESULT LockServer(BOOL lock) override {
        locksCount += lock ? 1 : -1;
        return S_OK;
    }

private:
    const CModuleObject module_;
    // Refers to an entry of the table, which must outlive the factory.
    const CClassEntry& entry_;
};

/// The registry keys where hosts look for plug-ins, and for plug-ins that receive MIDI.
constexpr std::string_view kPluginFolders[] = {"DXPlugins\\", "MfxSoftSynths\\"};

// Stops at the first value that cannot be written and leaves the earlier ones in place.
HRESULT RegisterPlugin(const CLSID& classId, std::string_view name) {
    constexpr std::string_view kNone("", 1);
    for (const std::string_view folder : kPluginFolders) {
        const std::string key = std::string(folder) + StringFromCLSID(classId);
        const std::pair<const char*, std::string_view> values[] = {
            {"Description", name}, {"HelpFilePath", kNone}, {"HelpFileTopic", kNone}};
        for (const auto& [value, text] : values) {
            if (RegSetKeyValueA(HKEY_CLASSES_ROOT, key, value, text) != ERROR_SUCCESS)
                return E_FAIL;
        }
    }
    return S_OK;
}

}  // namespace

HRESULT DllGetClassObject(const CLSID& classId, const IID& id, void** object) {
    if (!object) return E_POINTER;
    *object = nullptr;
    for (const CClassEntry& entry : GetClasses()) {
        if (*entry.classId != classId) continue;
        const TComPtr<IClassFactory> factory = new CClassFactory(entry);
        // On success, the host has its own reference when `factory` releases this one. Otherwise
        // that release destroys the factory.
        return factory->QueryInterface(id, object);
    }
    return CLASS_E_CLASSNOTAVAILABLE;
}

HRESULT DllCanUnloadNow() { return CModuleObject::Exists() || locksCount > 0 ? S_FALSE : S_OK; }

HRESULT DllRegisterServer() {
    const std::string path = Orvel::System::CModuleInfo::GetCurrentModule().GetPath();
    const std::string_view name = PluginsFilters::GetPluginProductInfo().GetName();
    // Once `result` holds an error, the loop skips all remaining steps, so the first error is
    // returned. Steps already done are not undone.
    HRESULT result = path.empty() ? E_FAIL : S_OK;
    for (const CClassEntry& entry : GetClasses()) {
        if (SUCCEEDED(result)) result = RegisterServer(*entry.classId, name, path);
        if (!entry.setup) continue;
        if (SUCCEEDED(result)) result = RegisterFilter(*entry.setup);
        if (SUCCEEDED(result)) result = RegisterPlugin(*entry.classId, name);
    }
    return result;
}

HRESULT DllUnregisterServer() {
    HRESULT result = S_OK;
    for (const CClassEntry& entry : GetClasses()) {
        if (SUCCEEDED(result)) result = UnregisterServer(*entry.classId);
        if (!entry.setup) continue;
        if (SUCCEEDED(result)) result = UnregisterFilter(*entry.setup);
        // Runs even after a failed step, and ignores its own result, so keys that are already gone
        // do not make unregistering fail.
        for (const std::string_view folder : kPluginFolders) {
            RegDeleteTreeA(HKEY_CLASSES_ROOT,
                           std::string(folder) + StringFromCLSID(*entry.classId));
        }
    }
    return result;
}
