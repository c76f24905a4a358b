#include "gui/WidgetAdapter.h"

#include "core/system/CriticalSection.h"
#include "gui/WindowClassManager.h"
#include "gui/WindowFunctions.h"

#include <set>

namespace Orvel::GUI {

namespace {

/// The adapters of this module, which are deleted when it is unloaded.
class CAdapterRegistry {
public:
    static CAdapterRegistry& GetInstance() {
        static CAdapterRegistry registry;
        return registry;
    }

    void Add(CWidgetAdapter* adapter) {
        const Core::CAutoLock lock(&lock_);
        adapters_.insert(adapter);
    }
    void Remove(CWidgetAdapter* adapter) {
        const Core::CAutoLock lock(&lock_);
        adapters_.erase(adapter);
    }

private:
    CAdapterRegistry() {
        // Create this manager first, so that it is destroyed last: it owns the window classes of
        // the adapters' hidden windows.
        CWin32WindowClassManager::GetInstance();
    }
    ~CAdapterRegistry() {
        while (!adapters_.empty()) delete *adapters_.begin();
    }

    System::CCriticalSection lock_;
    std::set<CWidgetAdapter*> adapters_;
};

}  // namespace

IWidget* GetWidgetFromHandle(HWND window) {
    if (!IsWindow(window)) return nullptr;
    IWidget* const widget = GetWidgetObject(window);
    return widget ? widget : new CWidgetAdapter(window);
}

CWidgetAdapter::CWidgetAdapter(HWND window) : invoker_(window) {
    AttachWindow(window);
    CAdapterRegistry::GetInstance().Add(this);
}

CWidgetAdapter::~CWidgetAdapter() {
    CAdapterRegistry::GetInstance().Remove(this);
    DetachWindow();
}

void CWidgetAdapter::HandleNativeEvent(INativeEvent& event) {
    ++depth_;
    CWidgetBase::HandleNativeEvent(event);
    // The window may be destroyed while other messages are being handled. They still need the
    // adapter.
    if (--depth_ == 0 && !IsCreated()) delete this;
}

}  // namespace Orvel::GUI
