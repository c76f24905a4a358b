#pragma once

#include "gui/SystemControl.h"

namespace Orvel::GUI {

/// Hears what the user does with an open list. A choice is `OnSelectionEndOk`,
/// `OnSelectionChanged` and `OnListClosed`; closing without one `OnSelectionEndCancel` and
/// `OnListClosed`.
class IDropDownListEventsHandler {
public:
    virtual ~IDropDownListEventsHandler() = default;

    virtual void OnSelectionEndOk() = 0;
    /// Negative when no item is selected.
    virtual void OnSelectionChanged(int index) = 0;
    virtual void OnSelectionEndCancel() = 0;
    virtual void OnListClosed() {}
};

namespace Widgets {

/// A list to choose from, which derived classes fill with the messages of "ComboBox".
class CDropDownListWidgetBase : public CSystemControl {
public:
    bool CreateInWidget(IWidget& parent) override;

protected:
    virtual IDropDownListEventsHandler& GetEventsHandler() = 0;

    void ProcessMessage(INativeEvent& event) override;
};

}  // namespace Widgets
}  // namespace Orvel::GUI
