/*
 * Sets up widgets that show a parameter as text in the system's window colours, and handles the
 * mouse for an editable string: a left click opens the editor, and the right button restores the
 * default text.
 */
#include "datamodel/widgets/TextWidgets.h"

#include "datamodel/objects/StringInfo.h"
#include "platform/windowing/Painting.h"

namespace Orvel::DataModel::GUIWidgets {

namespace {

void UseSystemColors(Graphics::CTextDrawer& drawer) {
    drawer.SetBackgroundColor(Graphics::FromColorRef(GetSysColor(COLOR_WINDOW)));
    drawer.SetColor(Graphics::FromColorRef(GetSysColor(COLOR_WINDOWTEXT)));
}

}  // namespace

CGUIParamTextControl::CGUIParamTextControl(ICaptureParam& param, bool transparent)
    : CKnobWidget(param), text_(param) {
    UseSystemColors(graphics_);
    graphics_.SetTransparentBackground(transparent);
}

void CGUIParamTextControl::Connect(ICaptureParam& param) {
    // Connecting the control may reach a listener that destroys this widget, and text_ with it, so
    // the mark is taken beforehand and checked before text_ is used.
    const std::weak_ptr<void> alive = Watch();
    GetControl().Connect(param);
    if (!alive.expired()) text_.Connect(param);
}

CGUIParamTextWidget::CGUIParamTextWidget(IConstCaptureParam& param) : text_(param) {
    UseSystemColors(graphics_);
    SetMouseSensitive(false);
}

void CGUIStringEditableViewer::CMouseEvents::OnLeftButtonClick(const GUI::IMouseEvent& event) {
    CMouseTarget::OnLeftButtonClick(event);
    viewer_.fineEdit_.Open(event.GetPosition());
}

void CGUIStringEditableViewer::CMouseEvents::OnRightButtonDown(const GUI::IMouseEvent& /*event*/) {
    // The reset is one complete gesture, which doesn't wait for the button to go up.
    viewer_.gesture_.Make(
        [&] { viewer_.control_.SetValue(viewer_.control_.GetInfo().GetDefaultText()); });
}

}  // namespace Orvel::DataModel::GUIWidgets
