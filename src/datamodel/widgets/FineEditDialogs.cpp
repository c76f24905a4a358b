/*
 * Runs the small dialogs in which a value is typed. `CFineEdit::Open` makes a dialog through
 * `makeDialog_`, creates its window while hidden, then places and shows it. The gesture begins in
 * `OnCreate` and ends in `OnDestroy`. Listeners to the gesture may destroy the objects in use, so
 * the risky steps run through `WhileAlive`.
 */
#include "datamodel/widgets/FineEditDialogs.h"

#include "datamodel/controls/ParamControl.h"
#include "datamodel/objects/StringInfo.h"
#include "gui/WindowFunctions.h"

namespace Orvel::DataModel::GUIWidgets {

// The window of all these dialogs.

bool CFineEditDialog::OnCreate(const GUI::IWindowCreateEvent& event) {
    // Stays false if a listener to `BeginCapture` destroys the dialog, since the later steps use
    // its members and must not run then.
    bool accepted = false;
    WhileAlive([&] { value_.BeginCapture(); },
               [&] {
                   if (CWidgetEventsTarget::OnCreate(event) && box_.CreateInWindow(*this))
                       ShowBox();
               },
               [&] { accepted = box_.IsCreated(); });
    return accepted;
}

void CFineEditDialog::ShowBox() {
    GUI::SetClientSize(GetHandle(), box_.GetSize());
    box_.SelectAll();
    WhileAlive([&] { box_.SetFocus(true); },
               [&] {
                   // These listeners come last: the event of `SetFocus` would close the dialog.
                   focusChanged_.emplace(box_.GetFocusChangedEventProvider(), this,
                                         &CFineEditDialog::Destroy);
                   entered_.emplace(box_.GetEnterEventProvider(), this, &CFineEditDialog::Destroy);
               });
}

void CFineEditDialog::OnDestroy(const GUI::IEvent& event) {
    CWidgetEventsTarget::OnDestroy(event);
    // This comes last because a listener may destroy the widget, and this dialog with it. No
    // member may be used afterwards.
    value_.EndCapture();
}

// The dialogs for parameters and texts.

CGUISysParamFineEditDialog::CGUISysParamFineEditDialog(Controls::IParamControl& control)
    : THolder(control.GetControlledParam()),
      CFineEditDialog(control, GetHeld()),
      control_(control),
      paramChanged_(control.GetParamInfoChangedEventProvider(), this,
                    &CGUISysParamFineEditDialog::OnParamChanged) {
    // `THolder` is the first base class, so the box exists before `CFineEditDialog` refers to it
    // and is still there when that class closes the window.
    SetTitle(control.GetParamInfo().GetName());
}

// The box switches first, so that the selection covers the text of the new parameter. A gesture
// begins only if the window exists, since `OnDestroy` is what ends it.
void CGUISysParamFineEditDialog::OnParamChanged() {
    WhileAlive([&] { GetHeld().Connect(control_.GetControlledParam()); },
               [&] {
                   SetTitle(control_.GetParamInfo().GetName());
                   GetHeld().SelectAll();
                   // The gesture on the previous parameter has ended, so begin one on the new one.
                   if (IsCreated()) control_.BeginCapture();
               });
}

CGUISysStringFineEditDialog::CGUISysStringFineEditDialog(ICaptureString& string)
    : THolder(string), CFineEditDialog(string, GetHeld()) {
    SetTitle(string.GetInfo().GetName());
}

// Opening the dialogs.

CFineEdit::CFineEdit(const GUI::CLightWidget& widget, Controls::IParamControl& control)
    : widget_(widget), makeDialog_([&control] {
          // Asked at each opening, so a control that has been disabled in the meantime gets no
          // dialog. `Open` handles the null.
          return control.IsEnabled() ? std::make_unique<CGUISysParamFineEditDialog>(control)
                                     : nullptr;
      }) {}

CFineEdit::CFineEdit(const GUI::CLightWidget& widget, ICaptureString& string)
    : widget_(widget),
      makeDialog_([&string] { return std::make_unique<CGUISysStringFineEditDialog>(string); }) {}

void CFineEdit::Open(const Core::C2DPoint& point) {
    if (!isEnabled_) return;
    // Closes the previous dialog first, so that its gesture ends before the next one begins.
    alive_.WhileAlive([&] { dialog_.reset(); },
                      [&] {
                          dialog_ = makeDialog_();
                          if (!dialog_) return;
                          dialog_->Show(false);
                          dialog_->Create(widget_.GetOwnerWindowHandle());
                      },
                      [&] {
                          if (!dialog_) return;
                          const Core::C2DPoint onScreen = widget_.GetScreenPosition() + point;
                          // The dialog opens under the pointer. On desktops where the focus follows
                          // the pointer, it would close otherwise.
                          const Core::C2DPoint inside(12, 10);
                          // For a point at (300, 200) on the screen, the wanted corner is (288,
                          // 190).
                          GUI::PlaceOnMonitor(*dialog_, onScreen - inside, onScreen);
                          dialog_->BringToFront();
                          dialog_->Show(true);
                      });
}

void CFineEdit::OpenInMiddle() {
    const Core::C2DSize size = widget_.GetSize();
    Open({size.GetWidth() / 2, size.GetHeight() / 2});
}

}  // namespace Orvel::DataModel::GUIWidgets
