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
        // The classes of the adapters' hidden windows must outlive them.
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
    // The last message of the window may come while others are still being handled.
    if (--depth_ == 0 && !IsCreated()) delete this;
}

}  // namespace Orvel::GUI
