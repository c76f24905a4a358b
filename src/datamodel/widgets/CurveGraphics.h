#pragma once

#include "datamodel/controls/CurveViewer.h"
#include "datamodel/widgets/ExtraPixels.h"
#include "datamodel/widgets/GraphWidget.h"
#include "graphics/GdiBitmap.h"
#include "graphics/GraphicsBase.h"

#include <vector>

namespace Orvel::DataModel::GUIWidgets {

struct CCurveSamples;

/// Draws a curve as a line or as bars. Values outside the visible range are cut off, not drawn
/// along the edge.
class CCurveGraphics : public Graphics::C2DGraphicsBase {
public:
    enum EGraphStyle { kCurve, kBarGraph };

    explicit CCurveGraphics(Controls::ICurveViewer& viewer);

    void SetColor(const Graphics::CColor& color) { Set(color_, color); }
    /// Sets a pen style of `IDrawSurface`.
    void SetPenStyle(int style) { Set(penStyle_, style); }
    void SetGraphStyle(int style) { Set(graphStyle_, style); }
    /// Sets the number of samples per pixel. If the x axis has discrete steps, the curve is sampled
    /// at these instead.
    void SetSampleRate(float rate) {
        ForgetXValues();
        Set(sampleRate_, rate);
    }
    void SetAntiAliased(bool antiAliased) { Set(antiAliased_, antiAliased); }
    bool IsAntiAliased() const { return antiAliased_; }
    CExtraPixels& GetExtraPixels() { return extraPixels_; }

    void Draw(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion* area) override;
    /// Returns true for points close to the line or on a bar.
    bool HitTest(const Core::C2DPoint& point) const override;
    bool IsTransparent() const override { return true; }

private:
    /// The number of pixels along the x axis, which may run downwards, and across it.
    int GetLength() const { return GetSize()[viewer_.IsVertical()]; }
    int GetBreadth() const { return GetSize()[!viewer_.IsVertical()]; }
    double GetBaseline() const;

    void ForgetXValues() { xValues_.clear(); }
    void UpdateXValues(const CCurveSamples& samples);

    /// `along` is in pixels, and `value` is a position on the y axis.
    template <class TPoint>
    TPoint MakePoint(double along, double value) const;
    template <class TPoint>
    void DrawLine(Graphics::IDrawSurface& surface, const CCurveSamples& samples) const;
    template <class TPoint>
    void DrawBars(Graphics::IDrawSurface& surface, const CCurveSamples& samples) const;

    Controls::ICurveViewer& viewer_;
    Graphics::CColor color_;
    int penStyle_ = 0;
    int graphStyle_ = kCurve;
    float sampleRate_ = 1.0f;
    bool antiAliased_ = false;
    Graphics::CDIBBitmap offscreen_{{}, 32};
    CExtraPixels extraPixels_;
    /// The x values of the samples, stored until the axis or the samples change.
    std::vector<double> xValues_;
    Core::TListener<CCurveGraphics> axisChanged_;
    Core::TListener<CCurveGraphics> lengthChanged_;
    Core::TListener<CCurveGraphics> viewerChanged_;
};

using CGUICurveViewer = TGraphWidget<Controls::CCurveViewer, CCurveGraphics>;

}  // namespace Orvel::DataModel::GUIWidgets
