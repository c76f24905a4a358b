#pragma once

#include "core/Listener.h"
#include "core/Ownership.h"
#include "core/system/RefreshTimer.h"
#include "datamodel/widgets/EditBoxes.h"
#include "gui/LightWidget.h"
#include "gui/Window.h"

#include <functional>
#include <memory>
#include <optional>

namespace Orvel::DataModel::Controls {
class IParamControl;
}

namespace Orvel::DataModel::GUIWidgets {

/// A small window in which the user types a value, as one gesture. It closes on Return, on Escape
/// and when it loses the focus.
class CFineEditDialog : public GUI::CDialogWindow {
public:
    /// Closes the window here, since the base class could no longer call `OnDestroy`, which ends
    /// the gesture.
    ~CFineEditDialog() override { Destroy(); }

protected:
    /// The value and the box must outlive the dialog.
    CFineEditDialog(Core::ICapture& value, GUI::Widgets::CTextEditBoxBase& box)
        : value_(value), box_(box) {
        box_.SetMouseSensitive(false);
    }

private:
    using TListener = Core::TListener<CFineEditDialog>;

    bool OnCreate(const GUI::IWindowCreateEvent& event) override;
    void OnDestroy(const GUI::IEvent& event) override;
    void ShowBox();
    void EnableMouse() { box_.SetMouseSensitive(true); }

    Core::ICapture& value_;
    GUI::Widgets::CTextEditBoxBase& box_;
    std::optional<TListener> focusChanged_;
    std::optional<TListener> entered_;
    /// Enables the mouse after a delay. The dialog may open under the pointer in the middle of a
    /// double click, whose second half would clear the selection.
    System::TRefreshTimer<CFineEditDialog> mouseEnters_{&GetTimerProvider(), this,
                                                        &CFineEditDialog::EnableMouse, 500};
};

/// If its control is connected to another parameter, the dialog switches to that one, too.
class CGUISysParamFineEditDialog : private Core::THolder<CGUISysParamTextEditBox>,
                                   public CFineEditDialog {
public:
    explicit CGUISysParamFineEditDialog(Controls::IParamControl& control);

private:
    void OnParamChanged();

    Controls::IParamControl& control_;
    Core::TListener<CGUISysParamFineEditDialog> paramChanged_;
};

class CGUISysStringFineEditDialog : private Core::THolder<CGUISysStringEditBox>,
                                    public CFineEditDialog {
public:
    explicit CGUISysStringFineEditDialog(ICaptureString& string);
};

/// Opens the dialog of a widget, one at a time. If the widget is destroyed, the dialog closes.
class CFineEdit {
public:
    // The value must outlive this object, for example as an earlier member of the widget.
    CFineEdit(const GUI::CLightWidget& widget, Controls::IParamControl& control);
    CFineEdit(const GUI::CLightWidget& widget, ICaptureString& string);

    /// After this call, `Open` does nothing.
    void Disable() { isEnabled_ = false; }
    /// Opens the dialog over this point of the widget, unless the control is disabled.
    void Open(const Core::C2DPoint& point);
    void OpenInMiddle();

private:
    const GUI::CLightWidget& widget_;
    const std::function<std::unique_ptr<CFineEditDialog>()> makeDialog_;
    std::unique_ptr<CFineEditDialog> dialog_;
    bool isEnabled_ = true;
    System::CAliveMark alive_;  // a listener to the dialog's gesture may destroy the widget
};

}  // namespace Orvel::DataModel::GUIWidgets
