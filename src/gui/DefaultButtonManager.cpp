#include "gui/DefaultButtonManager.h"

#include "gui/interfaces/Button.h"

#include <algorithm>

namespace Orvel::GUI {

CDefaultButtonManager::CButtonFocusCommand::CButtonFocusCommand(CDefaultButtonManager& manager,
                                                                IButton& button)
    : manager_(manager),
      button_(button),
      focusChanged_(button.GetFocusChangedEventProvider(), this,
                    &CButtonFocusCommand::OnFocusChanged),
      deleted_(button.GetDeleteEventProvider(), this, &CButtonFocusCommand::OnDeleted) {}

void CDefaultButtonManager::SetDefaultButton(IButton* button) {
    if (!button) {
        current_ = nullptr;
        return;
    }
    const auto isButton = [&](const auto& known) { return &known.GetButton() == button; };
    if (std::ranges::none_of(buttons_, isButton)) buttons_.emplace_back(*this, *button);
    if (current_) current_->SetDefault(false);
    current_ = button;
    button->SetDefault(true);
}

void CDefaultButtonManager::Forget(const IButton& button) {
    if (current_ == &button) current_ = nullptr;
    buttons_.remove_if([&](const auto& known) { return &known.GetButton() == &button; });
}

}  // namespace Orvel::GUI
