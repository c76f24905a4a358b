#pragma once

#include "gui/Widget.h"

namespace Orvel::GUI {

/// The base of widgets that draw themselves.
class CCustomWidget : public CWidget {
public:
    explicit CCustomWidget(bool doubleClicks = false) : doubleClicks_(doubleClicks) {}

    bool CreateInWidget(IWidget& parent) override {
        return CreateChildWindow(parent.GetHandle(), true, doubleClicks_);
    }

private:
    const bool doubleClicks_;
};

/// A plain window inside a host's window. If it is moved to another host window, the widgets inside
/// move with it.
class CIsolationWidget : public CWidget {
public:
    bool CreateInWidget(IWidget& parent) override {
        return CreateChildWindow(parent.GetHandle(), false, false);
    }
};

}  // namespace Orvel::GUI
