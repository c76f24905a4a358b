#pragma once

#include "gui/WidgetBase.h"

namespace Orvel::GUI {

/// The widget of a window that somebody else has made. It goes with the window, or leaves it as it
/// was when the module is unloaded.
class CWidgetAdapter : public CWidgetBase {
public:
    /// `GetWidgetFromHandle` makes adapters; nobody owns them.
    explicit CWidgetAdapter(HWND window);
    ~CWidgetAdapter() override;

    System::IThreadInvoker& GetThreadInvoker() override { return invoker_; }

    void HandleNativeEvent(INativeEvent& event) override;

private:
    CWin32ThreadInvoker invoker_;
    int depth_ = 0;  // of the messages that are being handled
};

}  // namespace Orvel::GUI
