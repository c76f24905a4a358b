#pragma once

#include "gui/SystemControl.h"

namespace Orvel::GUI {

/// Is notified of what the user does in the list. Selecting an item calls `OnSelectionEndOk`,
/// `OnSelectionChanged` and `OnListClosed`. Closing the list without a selection calls
/// `OnSelectionEndCancel` and `OnListClosed`.
class IDropDownListEventsHandler {
public:
    virtual ~IDropDownListEventsHandler() = default;

    virtual void OnSelectionEndOk() = 0;
    /// `index` is negative if no item is selected.
    virtual void OnSelectionChanged(int index) = 0;
    virtual void OnSelectionEndCancel() = 0;
    virtual void OnListClosed() {}
};

namespace Widgets {

/// A drop-down list. Derived classes add its items with the messages of the system's "ComboBox".
class CDropDownListWidgetBase : public CSystemControl {
public:
    bool CreateInWidget(IWidget& parent) override;

protected:
    virtual IDropDownListEventsHandler& GetEventsHandler() = 0;

    void ProcessMessage(INativeEvent& event) override;
};

}  // namespace Widgets
}  // namespace Orvel::GUI
