/*
 * Lets the user choose a stepped parameter's value from a pop-up menu, or reset it with a right
 * click or the D key. Execute builds the menu anew each time and sets the parameter from the
 * chosen index; the user control turns mouse and key events into Reset.
 */
#include "datamodel/widgets/DropDownLists.h"

#include "gui/Menu.h"
#include "gui/WindowFunctions.h"

namespace Orvel::DataModel::GUIWidgets {

namespace {

bool IsResetKey(const GUI::IKeyEvent& event) {
    return event.GetKey() == GUI::IKeyEvent::kCharacter &&
           (event.GetCharacter() == 'D' || event.GetCharacter() == 'd');
}

}  // namespace

void CDropDownListButtonAction::Execute() {
    constexpr int kMaxItems = 10'000;
    const GUI::IWidget* const window = host_ ? host_->GetHostWidget() : nullptr;
    const int count = control_.GetPositionsCount();
    if (!window || count <= 0 || count > kMaxItems) return;

    const int last = count - 1;
    // Spreads the indices evenly over 0 to 1: of 5 items, index 2 gives 0.5. A single item gets 0,
    // which avoids a division by zero.
    const auto getPosition = [last](unsigned index) { return last > 0 ? 1.0 * index / last : 0.0; };
    GUI::CPopupMenu menu;
    // Must come before the loop, so that the values are converted to text with the parameter's
    // current descriptor.
    value_.GetInfo().Assign(control_.GetParam().GetInfo());
    for (int i = 0; i < count; ++i) {
        value_.SetValue(control_.ViewPositionToValue(getPosition(i)));
        menu.AddTextItem(text_.GetValue());
    }
    // Adding 0.5 before the cut to a whole number selects the nearest item.
    menu.CheckItem(static_cast<UINT>(control_.GetPosition() * last + 0.5), true);

    const Core::C2DSize size = host_->GetSize();
    const Core::C2DPoint middle =
        host_->GetPositionInWindow() + Core::C2DVector(size.GetWidth() / 2, size.GetHeight() / 2);
    unsigned chosen = GUI::CPopupMenu::kNoItem;
    gesture_.Make(
        [&] { chosen = menu.Track(*window, GUI::ClientToScreen(window->GetHandle(), middle)); },
        [&] { control_.BeginCapture(); },  // other code may have ended the gesture
        [&] {
            // If the user chooses nothing, the parameter keeps its value.
            if (chosen != GUI::CPopupMenu::kNoItem) control_.SetPosition(getPosition(chosen));
        });
}

void CSkinParamDropDownUserControl::OnRightButtonClick(const GUI::IMouseEvent& event) {
    alive_.WhileAlive([&] { CMouseTarget::OnRightButtonClick(event); }, [&] { action_.Reset(); });
}

bool CSkinParamDropDownUserControl::FilterKey(const GUI::IKeyEvent& event) {
    // Must accept the same reset keys as OnKeyDown, so both ask IsResetKey.
    return IsResetKey(event) || CKeyboardTarget::FilterKey(event);
}

void CSkinParamDropDownUserControl::OnKeyDown(const GUI::IKeyEvent& event) {
    // The reset comes first here, and its listeners may destroy this control before the key is
    // passed on.
    alive_.WhileAlive(
        [&] {
            if (IsResetKey(event)) action_.Reset();
        },
        [&] { CKeyboardTarget::OnKeyDown(event); });
}

}  // namespace Orvel::DataModel::GUIWidgets
