#pragma once

#include "gui/LightWidget.h"

#include <functional>
#include <utility>

namespace Orvel::DataModel::GUIWidgets {

/// A widget that only shows values, such as a curve, and ignores the mouse. TControl connects it to
/// the values, and TGraphics draws it. TSelect returns the part of the control that the graphics
/// need.
template <class TControl, class TGraphics, class TSelect = std::identity>
class TGraphWidget : public GUI::CLightWidget {
public:
    template <class... A>
    explicit TGraphWidget(A&&... arguments)
        : control_(std::forward<A>(arguments)...), graphics_(TSelect()(control_)) {
        SetMouseSensitive(false);
    }

    TControl& GetControl() { return control_; }
    TGraphics* GetGraphics() override { return &graphics_; }

private:
    TControl control_;
    TGraphics graphics_;
    CGraphicsLink graphicsLink_{*this};
};

}  // namespace Orvel::DataModel::GUIWidgets
