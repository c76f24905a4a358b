#pragma once

#include "platform/controls/Control.h"

namespace Platform {

/// A control whose content may be taller than the control.
class CScrolledControl : public CControl {
public:
    using CControl::CControl;

    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

protected:
    void SetContentHeight(int height);
    /// Returns how many pixels of the content are above the visible part.
    int GetScroll() const;
    void ScrollTo(int position);
    /// Brings a part of the content into view.
    void ScrollInto(int top, int bottom);

private:
    void SetPage();
};

}  // namespace Platform
