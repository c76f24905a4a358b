#pragma once

#include "datamodel/capture/CaptureText.h"
#include "graphics/Font.h"
#include "graphics/ImageDrawers.h"
#include "graphics/TextDrawer.h"
#include "gui/LightWidget.h"

namespace Orvel::GUI::LightWidgets {

// Light widgets for common content. Their public members set what they show.

/// Shows a text in the colours of the system's windows.
class CTextLightWidget : public CLightWidget {
public:
    explicit CTextLightWidget(bool transparent);

    Graphics::I2DGraphics* GetGraphics() override { return &drawer; }

    DataModel::CCaptureText text{""};
    Graphics::CTextDrawer drawer{text};

private:
    CGraphicsLink graphicsLink_{*this};
};

/// Shows any graphics, and owns them.
class CGraphicsLightWidget : public CLightWidget {
public:
    explicit CGraphicsLightWidget(std::unique_ptr<Graphics::I2DGraphics> graphics)
        : graphics_(std::move(graphics)) {}

    Graphics::I2DGraphics* GetGraphics() override { return graphics_.get(); }

private:
    const std::unique_ptr<Graphics::I2DGraphics> graphics_;
    CGraphicsLink graphicsLink_{*this};
};

/// Keeps other light widgets together in the z-order. It is invisible, and as large as its parent.
class CLayerLightWidget : public CLightWidget {
public:
    Graphics::I2DGraphics* GetGraphics() override { return &graphics_; }
    Core::C2DSize GetSize() const override {
        return GetParent() ? GetParent()->GetSize() : Core::C2DSize();
    }

private:
    Graphics::C2DEmptyGraphics graphics_{true, false};
    CGraphicsLink graphicsLink_{*this};
};

/// Shows a picture.
class CBitmapLightWidget : public CLightWidget {
public:
    Graphics::I2DGraphics* GetGraphics() override { return &image; }

    Graphics::CImageGraphics image;

private:
    CGraphicsLink graphicsLink_{*this};
};

}  // namespace Orvel::GUI::LightWidgets
