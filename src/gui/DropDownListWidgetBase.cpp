#include "gui/DropDownListWidgetBase.h"

#include "platform/controls/Controls.h"
#include "platform/controls/ScrollBars.h"

namespace Orvel::GUI::Widgets {

bool CDropDownListWidgetBase::CreateInWidget(IWidget& parent) {
    return CreateControl(WS_EX_CLIENTEDGE, "ComboBox",
                         WS_CHILD | WS_VSCROLL | WS_TABSTOP | CBS_DROPDOWNLIST, parent);
}

void CDropDownListWidgetBase::ProcessMessage(INativeEvent& event) {
    if (event.GetMessage() != kReflectedMessage + WM_COMMAND) return CWidget::ProcessMessage(event);
    switch (HIWORD(event.GetWParam())) {
        case CBN_SELENDOK:
            return GetEventsHandler().OnSelectionEndOk();
        case CBN_SELCHANGE:
            return GetEventsHandler().OnSelectionChanged(
                static_cast<int>(SendMessageA(GetHandle(), CB_GETCURSEL, 0, 0)));
        case CBN_SELENDCANCEL:
            return GetEventsHandler().OnSelectionEndCancel();
        case CBN_CLOSEUP:
            return GetEventsHandler().OnListClosed();
    }
}

}  // namespace Orvel::GUI::Widgets
