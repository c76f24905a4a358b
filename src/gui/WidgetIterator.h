#pragma once

#include "core/Iterator.h"
#include "gui/WindowFunctions.h"
#include "gui/interfaces/Widget.h"

namespace Orvel::GUI {

/// Iterates over the child windows of a widget, from top to bottom.
class CWidgetIterator : public virtual Containers::I2WaysIterator<IWidget> {
public:
    explicit CWidgetIterator(const IWidget& parent) : parent_(parent) {}

    bool IsAtEnd() const override { return !current_; }
    void MoveToEnd() override { current_ = nullptr; }
    void MoveToBegin() override { MoveTo(GetWindow(parent_.GetHandle(), GW_CHILD)); }
    void MoveToLast() override {
        MoveToBegin();
        MoveBy(GW_HWNDLAST);
    }
    void MoveNext() override { MoveBy(GW_HWNDNEXT); }
    void MovePrevious() override { MoveBy(GW_HWNDPREV); }

    const IWidget& GetCurrent() const override { return *current_; }
    IWidget& GetCurrent() override { return *current_; }

private:
    void MoveBy(UINT relation) {
        if (current_) MoveTo(GetWindow(current_->GetHandle(), relation));
    }
    void MoveTo(HWND window) { current_ = GetWidgetFromHandle(window); }

    const IWidget& parent_;
    IWidget* current_ = nullptr;
};

}  // namespace Orvel::GUI
