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

/// A small window to type a value in, which is one gesture on it. It closes on Return, on Escape
/// and when the user goes elsewhere.
class CFineEditDialog : public GUI::CDialogWindow {
public:
    /// Closes it as long as it hears of that, so that the gesture ends.
    ~CFineEditDialog() override { Destroy(); }

protected:
    /// Both outlive the dialog.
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
    /// The dialog opens under the pointer, maybe in the middle of a double click. Its second half
    /// would end the selection.
    System::TRefreshTimer<CFineEditDialog> mouseEnters_{&GetTimerProvider(), this,
                                                        &CFineEditDialog::EnableMouse, 500};
};

/// Follows its control to another parameter.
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

/// Opens the dialog of a widget, one at a time. It closes with the widget at the latest.
class CFineEdit {
public:
    // The value is an earlier member of the widget, or outlives that.
    CFineEdit(const GUI::CLightWidget& widget, Controls::IParamControl& control);
    CFineEdit(const GUI::CLightWidget& widget, ICaptureString& string);

    /// From now on nothing opens.
    void Disable() { isEnabled_ = false; }
    /// Over this point of the widget. A disabled control has no dialog.
    void Open(const Core::C2DPoint& point);
    void OpenInMiddle();

private:
    const GUI::CLightWidget& widget_;
    const std::function<std::unique_ptr<CFineEditDialog>()> makeDialog_;
    std::unique_ptr<CFineEditDialog> dialog_;
    bool isEnabled_ = true;
    System::CAliveMark alive_;  // whoever hears of the dialog's gesture may destroy the widget
};

}  // namespace Orvel::DataModel::GUIWidgets
