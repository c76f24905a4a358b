#pragma once

#include "gui/WidgetBase.h"

namespace Orvel::GUI {

/// The widget for a window that was created by other code. It is deleted with the window. If the
/// module is unloaded before that, the window gets its original procedure back.
class CWidgetAdapter : public CWidgetBase {
public:
    /// Only for `GetWidgetFromHandle`: an adapter has no owner, and deletes itself.
    explicit CWidgetAdapter(HWND window);
    ~CWidgetAdapter() override;

    System::IThreadInvoker& GetThreadInvoker() override { return invoker_; }

    void HandleNativeEvent(INativeEvent& event) override;

private:
    CWin32ThreadInvoker invoker_;
    int depth_ = 0;  // how many messages are being handled, one inside the other
};

}  // namespace Orvel::GUI
