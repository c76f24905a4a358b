#pragma once

#include "core/Listener.h"

#include <list>

namespace Orvel::GUI {

class IButton;

/// Stores the default button of a window, which Return clicks. Once a button has been the default,
/// it becomes the default again whenever it gains or loses the focus.
class CDefaultButtonManager {
public:
    CDefaultButtonManager() = default;
    CDefaultButtonManager(const CDefaultButtonManager&) = delete;
    CDefaultButtonManager& operator=(const CDefaultButtonManager&) = delete;

    /// `button` may be null for none, and may be destroyed at any time.
    void SetDefaultButton(IButton* button);
    IButton* GetDefaultButton() const { return current_; }
    /// Stops listening to the buttons: their focus no longer changes the default button.
    void Clear() { buttons_.clear(); }

private:
    class CButtonFocusCommand {
    public:
        CButtonFocusCommand(CDefaultButtonManager& manager, IButton& button);

        const IButton& GetButton() const { return button_; }

    private:
        void OnFocusChanged() { manager_.SetDefaultButton(&button_); }
        void OnDeleted() { manager_.Forget(button_); }

        CDefaultButtonManager& manager_;
        IButton& button_;
        Core::TListener<CButtonFocusCommand> focusChanged_;
        Core::TListener<CButtonFocusCommand> deleted_;
    };

    void Forget(const IButton& button);

    IButton* current_ = nullptr;
    std::list<CButtonFocusCommand> buttons_;
};

}  // namespace Orvel::GUI
