#include "platform/ClassObjects.h"

#include "platform/Path.h"
#include "platform/Registry.h"
#include "platform/Shell.h"

#include <map>
#include <mutex>
#include <string>

#include <dlfcn.h>

namespace {

std::string GetClassKey(const CLSID& classId) { return "CLSID\\" + StringFromCLSID(classId); }

/// Protects the maps below.
std::mutex modulesMutex;

/// The modules of the classes that this process has registered, by the keys of the classes. Another
/// program may register another copy at any time, such as the plug-in of another checkout.
std::map<std::string, std::string>& GetOwnServers() {
    static std::map<std::string, std::string> servers;
    return servers;
}

/// The loaded modules by their paths.
std::map<std::string, void*>& GetModules() {
    static std::map<std::string, void*> modules;
    return modules;
}

/// Returns the path of the module that provides the class, or "" if the class is not registered.
std::string FindServer(const CLSID& classId) {
    const std::string key = GetClassKey(classId);
    {
        std::lock_guard lock(modulesMutex);
        const auto own = GetOwnServers().find(key);
        if (own != GetOwnServers().end()) return own->second;
    }
    std::string path;
    RegGetValueA(HKEY_CLASSES_ROOT, key + "\\InprocServer32", "", &path);
    return path;
}

/// Returns null if the module cannot be loaded.
void* LoadModule(const std::string& path) {
    std::lock_guard lock(modulesMutex);
    void*& module = GetModules()[path];
    if (!module) module = dlopen(path.c_str(), RTLD_NOW | RTLD_LOCAL);
    return module;
}

/// Calls a function of type F that the module exports.
template <class F, class... A>
HRESULT Call(void* module, const char* name, const A&... arguments) {
    void* const function = module ? dlsym(module, name) : nullptr;
    return function ? reinterpret_cast<F*>(function)(arguments...) : E_FAIL;
}

}  // namespace

HRESULT RegisterServer(const CLSID& classId, std::string_view name, std::string_view modulePath) {
    const std::string key = GetClassKey(classId);
    const std::string server = key + "\\InprocServer32";
    const bool isWritten =
        RegSetKeyValueA(HKEY_CLASSES_ROOT, key, "", name) == ERROR_SUCCESS &&
        RegSetKeyValueA(HKEY_CLASSES_ROOT, server, "", modulePath) == ERROR_SUCCESS &&
        RegSetKeyValueA(HKEY_CLASSES_ROOT, server, "ThreadingModel", "Both") == ERROR_SUCCESS;
    if (!isWritten) return E_FAIL;
    std::lock_guard lock(modulesMutex);
    GetOwnServers()[key] = modulePath;
    return S_OK;
}

HRESULT UnregisterServer(const CLSID& classId) {
    const std::string key = GetClassKey(classId);
    {
        std::lock_guard lock(modulesMutex);
        GetOwnServers().erase(key);
    }
    const LONG result = RegDeleteTreeA(HKEY_CLASSES_ROOT, key);
    return result == ERROR_SUCCESS || result == ERROR_FILE_NOT_FOUND ? S_OK : E_FAIL;
}

HRESULT RegisterModule(const char* path) {
    void* const module = LoadModule(Platform::ToNativePath(path));
    return Call<decltype(DllRegisterServer)>(module, "DllRegisterServer");
}

HRESULT CoGetClassObject(const CLSID& classId, const IID& id, void** object) {
    if (!object) return E_POINTER;
    *object = nullptr;
    const std::string path = FindServer(classId);
    if (path.empty()) return REGDB_E_CLASSNOTREG;
    void* const module = LoadModule(Platform::ToNativePath(path.c_str()));
    return Call<decltype(DllGetClassObject)>(module, "DllGetClassObject", classId, id, object);
}

HRESULT CoCreateInstance(const CLSID& classId, IUnknown* outer, const IID& id, void** object) {
    if (!object) return E_POINTER;
    *object = nullptr;
    void* factory = nullptr;
    const HRESULT result = CoGetClassObject(classId, IClassFactory::kId, &factory);
    if (FAILED(result)) return result;
    TComPtr<IClassFactory> holder;
    *holder.Receive() = static_cast<IClassFactory*>(factory);
    return holder->CreateInstance(outer, id, object);
}

void CoFreeUnusedLibraries() {
    std::lock_guard lock(modulesMutex);
    std::erase_if(GetModules(), [](const auto& entry) {
        void* const module = entry.second;
        if (!module) return true;
        if (Call<decltype(DllCanUnloadNow)>(module, "DllCanUnloadNow") != S_OK) return false;
        return dlclose(module) == 0;
    });
}
