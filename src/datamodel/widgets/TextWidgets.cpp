#include "datamodel/widgets/TextWidgets.h"

#include "datamodel/objects/StringInfo.h"
#include "platform/windows/Painting.h"

namespace Orvel::DataModel::GUIWidgets {

namespace {

void UseSystemColors(Graphics::CTextDrawer& drawer) {
    drawer.SetBackgroundColor(Graphics::FromColorRef(GetSysColor(COLOR_WINDOW)));
    drawer.SetColor(Graphics::FromColorRef(GetSysColor(COLOR_WINDOWTEXT)));
}

}  // namespace

CGUIParamTextControl::CGUIParamTextControl(ICaptureParam& param, bool transparent)
    : control_(param), text_(param) {
    UseSystemColors(graphics_);
    graphics_.SetTransparentBackground(transparent);
    SetAutoFocus(true);
    ConnectGraphicsEvents();
}

void CGUIParamTextControl::Connect(ICaptureParam& param) {
    control_.Connect(param);
    text_.Connect(param);
}

void CGUIParamTextControl::SetPixelRange(int pixels) {
    mouse_.SetPixelRange(pixels);
    keyboard_.SetPixelRange(pixels);
}

CGUIParamTextWidget::CGUIParamTextWidget(IConstCaptureParam& param) : text_(param) {
    UseSystemColors(graphics_);
    SetMouseSensitive(false);
    ConnectGraphicsEvents();
}

void CGUIStringEditableViewer::CMouseEvents::OnLeftButtonClick(const GUI::IMouseEvent& event) {
    CMouseTarget::OnLeftButtonClick(event);
    viewer_.fineEdit_.Open(event.GetPosition());
}

void CGUIStringEditableViewer::CMouseEvents::OnRightButtonDown(const GUI::IMouseEvent& /*event*/) {
    viewer_.control_.BeginCapture();
    viewer_.control_.SetValue(viewer_.control_.GetInfo().GetDefaultText());
    viewer_.control_.EndCapture();
}

}  // namespace Orvel::DataModel::GUIWidgets
