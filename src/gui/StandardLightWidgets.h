#pragma once

#include "datamodel/capture/CaptureText.h"
#include "graphics/Font.h"
#include "graphics/ImageDrawers.h"
#include "graphics/TextDrawer.h"
#include "gui/LightWidget.h"

namespace Orvel::GUI::LightWidgets {

// Whoever creates them sets what they show on their public members.

/// A text in the colours of the system's windows.
class CTextLightWidget : public CLightWidget {
public:
    explicit CTextLightWidget(bool transparent);

    Graphics::I2DGraphics* GetGraphics() override { return &drawer; }

    DataModel::CCaptureText text{""};
    Graphics::CTextDrawer drawer{text};

private:
    CGraphicsLink graphicsLink_{*this};
};

/// Any graphics, which it owns.
class CGraphicsLightWidget : public CLightWidget {
public:
    explicit CGraphicsLightWidget(std::unique_ptr<Graphics::I2DGraphics> graphics)
        : graphics_(std::move(graphics)) {}

    Graphics::I2DGraphics* GetGraphics() override { return graphics_.get(); }

private:
    const std::unique_ptr<Graphics::I2DGraphics> graphics_;
    CGraphicsLink graphicsLink_{*this};
};

/// A picture.
class CBitmapLightWidget : public CLightWidget {
public:
    Graphics::I2DGraphics* GetGraphics() override { return &image; }
    /// Also beside an opaque picture that is smaller than the widget.
    bool IsTransparent() const override {
        return CLightWidget::IsTransparent() || !image.IsFilled();
    }

    Graphics::CImageGraphics image;

private:
    CGraphicsLink graphicsLink_{*this};
};

}  // namespace Orvel::GUI::LightWidgets
