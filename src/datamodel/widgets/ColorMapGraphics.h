#pragma once

#include "datamodel/controls/SurfaceViewer.h"
#include "datamodel/widgets/ExtraPixels.h"
#include "datamodel/widgets/GraphWidget.h"
#include "graphics/GdiBitmap.h"
#include "graphics/GraphicsBase.h"
#include "graphics/HSVColor.h"

namespace Orvel::DataModel::GUIWidgets {

/// Shows a surface as a picture: x runs to the right, y upwards, and the colour shows the height.
class CGUISurfaceColorMapDrawer : public Graphics::C2DGraphicsBase {
public:
    explicit CGUISurfaceColorMapDrawer(Controls::ISurfaceViewer& viewer);

    // The colours take effect when the picture is painted again.
    void SetLowColor(const Graphics::CColor& color) { colors_.SetLowColor(color); }
    void SetHighColor(const Graphics::CColor& color) { colors_.SetHighColor(color); }
    /// Sets the number of samples per pixel. An axis with discrete steps has one sample for each
    /// position instead, unless it is zoomed.
    void SetSampleRate(float rate) { sampleRate_ = rate; }
    CExtraPixels& GetExtraPixels() { return extraPixels_; }

    void Draw(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& /*point*/) const override { return true; }
    bool IsTransparent() const override { return false; }

private:
    int GetSamplesCount(const Controls::IParamViewerConfig& config, int length) const;
    void FillImage(int width, int height);

    Controls::ISurfaceViewer& viewer_;
    Graphics::CHSVColorScale colors_;
    float sampleRate_ = 1.0f;
    Graphics::CDIBBitmap image_{{}, 32};
    CExtraPixels extraPixels_;
    Core::TListener<CGUISurfaceColorMapDrawer> viewerChanged_;
};

using CGUISurfaceColorMap = TGraphWidget<Controls::CSurfaceViewer, CGUISurfaceColorMapDrawer>;

/// Shows the colours of a parameter's range along an axis. If the parameter has discrete steps,
/// each step gets a band of one colour, unless the axis is zoomed.
class CColorScaleGraphics : public Graphics::C2DGraphicsBase {
public:
    explicit CColorScaleGraphics(Controls::IParamViewerConfig& config);

    void SetLowColor(const Graphics::CColor& color);
    void SetHighColor(const Graphics::CColor& color);
    /// Makes the scale run upwards instead of to the right.
    void SetVertical();

    void Draw(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& /*point*/) const override { return true; }
    bool IsTransparent() const override { return true; }

private:
    Controls::IParamViewerConfig& config_;
    Graphics::CHSVColorScale colors_;
    bool vertical_ = false;
    Graphics::CDIBBitmap strip_{{}, 32};
    Core::TListener<CColorScaleGraphics> configChanged_;
};

using CGUIColorScaleViewer = TGraphWidget<Controls::CParamViewerConfig, CColorScaleGraphics>;

}  // namespace Orvel::DataModel::GUIWidgets
