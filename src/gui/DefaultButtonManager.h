#pragma once

#include "core/Listener.h"

#include <list>

namespace Orvel::GUI {

class IButton;

/// Knows the button that Return presses. A button that has been it once becomes it again whenever
/// its focus changes.
class CDefaultButtonManager {
public:
    CDefaultButtonManager() = default;
    CDefaultButtonManager(const CDefaultButtonManager&) = delete;
    CDefaultButtonManager& operator=(const CDefaultButtonManager&) = delete;

    /// Null for none; the button may go at any time.
    void SetDefaultButton(IButton* button);
    IButton* GetDefaultButton() const { return current_; }
    /// Follows no focus any more.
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
