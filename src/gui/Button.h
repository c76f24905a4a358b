#pragma once

#include "core/CharString.h"
#include "gui/SystemControl.h"
#include "gui/interfaces/Button.h"

namespace Orvel::GUI::Widgets {

/// The base of push buttons and check boxes: they have a caption, Return clicks them, and the
/// background of their parent shows behind them.
class CButtonBase : public CSystemControl {
public:
    void SetText(const char* text);
    bool IsTransparent() const override { return IsCreated(); }

protected:
    bool CreateButton(DWORD style, const IWidget& parent);
    void ProcessMessage(INativeEvent& event) override;

    /// Called for each click. May destroy the widget.
    virtual void OnPressed() = 0;

private:
    void OnReturn(INativeEvent& event);
    void PaintOverParent(INativeEvent& event);

    Core::CCharString text_;
};

/// A push button. It looks like the default button while it has the focus.
class CButton : public CButtonBase, public virtual IButton {
public:
    CButton() { SetSize({75, 23}); }

    bool CreateInWidget(IWidget& parent) override;

    void SetDefault(bool isDefault) override;
    void Click() override;

    Core::IEventProvider& GetClickedEventProvider() { return clicked_; }

protected:
    void ProcessMessage(INativeEvent& event) override;

private:
    void OnPressed() override { clicked_.Notify(); }

    Core::CEventProvider clicked_;
};

/// A check box, or a button that stays pressed until the next click.
class CCheckBoxBase : public CButtonBase {
public:
    CCheckBoxBase() { SetSize({13, 13}); }

    bool CreateInWidget(IWidget& parent) override;

    bool IsChecked() const;
    /// Sets whether the box looks like a push button.
    void SetPushLike(bool pushLike);

    /// Fires after each click.
    Core::IEventProvider& GetStateChangedEventProvider() { return stateChanged_; }

protected:
    /// This handler is notified of each click after the box has changed, but before the listeners.
    virtual IButtonEventsHandler& GetEventsHandler() = 0;

private:
    void OnPressed() override;

    bool pushLike_ = false;
    Core::CEventProvider stateChanged_;
};

}  // namespace Orvel::GUI::Widgets
