#include "gui/StandardLightWidgets.h"

#include "platform/windowing/Painting.h"

namespace Orvel::GUI::LightWidgets {

CTextLightWidget::CTextLightWidget(bool transparent) {
    drawer.SetTransparentBackground(transparent);
    drawer.SetBackgroundColor(Graphics::FromColorRef(GetSysColor(COLOR_WINDOW)));
    drawer.SetColor(Graphics::FromColorRef(GetSysColor(COLOR_WINDOWTEXT)));
}

}  // namespace Orvel::GUI::LightWidgets
