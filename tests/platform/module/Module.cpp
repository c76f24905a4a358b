/*
 * Serves a COM class through the four usual DLL entry points, with CFactory creating the objects.
 * Each CObject raises objectCount while it lives, and DllCanUnloadNow agrees to unloading only at
 * zero.
 */
#include "platform/ClassObjects.h"
#include "platform/Modules.h"

// A module with one class, whose objects are only counted.

namespace {

constexpr CLSID kClassId = "{0E1A3C52-7D1B-4E0C-9F5E-2B7A54C1D001}"_guid;

std::atomic<int> objectCount = 0;

class CObject : public CUnknown {
public:
    explicit CObject(IUnknown* outer) : CUnknown(outer) { ++objectCount; }
    ~CObject() override { --objectCount; }
};

class CFactory final : public IClassFactory {
public:
    HRESULT QueryInterface(const IID&, void** object) override {
        *object = static_cast<IClassFactory*>(this);
        return S_OK;
    }
    // The factory is a static object that no reference count may delete, so both counting methods
    // return a constant.
    ULONG AddRef() override { return 1; }
    ULONG Release() override { return 1; }
    HRESULT CreateInstance(IUnknown* outer, const IID& id, void** object) override {
        const TComPtr<IUnknown> inner = (new CObject(outer))->GetInner();
        return inner->QueryInterface(id, object);
    }
    HRESULT LockServer(BOOL) override { return E_NOTIMPL; }
};

}  // namespace

HRESULT DllGetClassObject(const CLSID& classId, const IID& id, void** object) {
    static CFactory factory;
    return classId == kClassId ? factory.QueryInterface(id, object) : CLASS_E_CLASSNOTAVAILABLE;
}

HRESULT DllCanUnloadNow() { return objectCount == 0 ? S_OK : S_FALSE; }

HRESULT DllRegisterServer() {
    // The address of a constant inside this module leads to the module's allocation base, which
    // serves as its handle. A null handle would give the path of the host's executable.
    MEMORY_BASIC_INFORMATION module{};
    VirtualQuery(&kClassId, &module);
    return RegisterServer(kClassId, "Counter", GetModuleFileNameA(module.AllocationBase));
}

HRESULT DllUnregisterServer() { return UnregisterServer(kClassId); }
