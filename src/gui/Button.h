#pragma once

#include "core/CharString.h"
#include "gui/SystemControl.h"
#include "gui/interfaces/Button.h"

namespace Orvel::GUI::Widgets {

/// What push buttons and check boxes have in common: a caption, Return presses them too, and their
/// parent shows behind them.
class CButtonBase : public CSystemControl {
public:
    void SetText(const char* text);
    bool IsTransparent() const override { return IsCreated(); }

protected:
    bool CreateButton(DWORD style, const IWidget& parent);
    void ProcessMessage(INativeEvent& event) override;

    /// The user has pressed it. The widget may be gone afterwards.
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

/// A box that each click ticks or clears, or a button that stays pressed.
class CCheckBoxBase : public CButtonBase {
public:
    CCheckBoxBase() { SetSize({13, 13}); }

    bool CreateInWidget(IWidget& parent) override;

    bool IsChecked() const;
    /// Whether it looks like a push button.
    void SetPushLike(bool pushLike);

    /// Fires after each click.
    Core::IEventProvider& GetStateChangedEventProvider() { return stateChanged_; }

protected:
    /// Hears of each click before the listeners do, when the box has already changed.
    virtual IButtonEventsHandler& GetEventsHandler() = 0;

private:
    void OnPressed() override;

    bool pushLike_ = false;
    Core::CEventProvider stateChanged_;
};

}  // namespace Orvel::GUI::Widgets
