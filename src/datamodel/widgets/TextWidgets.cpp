#include "datamodel/widgets/TextWidgets.h"

#include "platform/Painting.h"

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

}  // namespace Orvel::DataModel::GUIWidgets
