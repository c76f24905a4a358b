/*
 * Keeps a native drop-down list and check box in step with a parameter: a changed position reaches
 * Invalidate, which updates the window by messages, and the user's choice is written back between
 * BeginCapture and EndCapture.
 */
#include "datamodel/widgets/SystemWidgets.h"

#include "platform/controls/Controls.h"

namespace Orvel::DataModel::GUIWidgets {

int CGUISysParamDropDownList::GetItemsCount() const {
    return static_cast<int>(SendMessageA(GetHandle(), CB_GETCOUNT, 0, 0));
}

void CGUISysParamDropDownList::Invalidate() {
    if (const int count = GetItemsCount(); count > 0) {
        // Rounds to the nearest item: with 5 items, 0.7 gives 3.3 and so item 3.
        const double index = control_.GetPosition() * (count - 1) + 0.5;
        SendMessageA(GetHandle(), CB_SETCURSEL, static_cast<WPARAM>(index), 0);
    }
    CDropDownListWidgetBase::Invalidate();
}

void CGUISysParamDropDownList::OnSelectionChanged(int index) {
    const int count = GetItemsCount();
    // OnSelectionEndOk has begun the capture, so it ends even if the index is rejected. Index 2 of
    // 5 gives 0.5.
    WhileAlive(
        [&] {
            if (index < 0 || index >= count) return;
            control_.SetPosition(count > 1 ? index / (count - 1.0) : 0.0);
        },
        [&] { control_.EndCapture(); });
}

void CGUISysParamCheckBox::Invalidate() {
    // Exactly 0.5 counts as off.
    const bool isOn = control_.GetPosition() > 0.5;
    if (isOn != IsChecked()) {
        SendMessageA(GetHandle(), BM_SETCHECK, isOn ? BST_CHECKED : BST_UNCHECKED, 0);
    }
    CCheckBoxBase::Invalidate();
}

void CGUISysParamCheckBox::OnClick() {
    // Read first: a write may undo the tick.
    const double position = IsChecked() ? 1.0 : 0.0;
    WhileAlive([&] { control_.BeginCapture(); },
               [&] { control_.SetPosition(control_.GetPosition()); },
               [&] { control_.SetPosition(position); }, [&] { control_.EndCapture(); },
               [&] { Invalidate(); });  // the parameter may have rejected the change
}

}  // namespace Orvel::DataModel::GUIWidgets
