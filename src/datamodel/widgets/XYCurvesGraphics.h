#pragma once

#include "datamodel/controls/CurveViewer.h"
#include "datamodel/widgets/ExtraPixels.h"
#include "datamodel/widgets/GraphWidget.h"
#include "graphics/GdiBitmap.h"
#include "graphics/GraphicsBase.h"

namespace Orvel::DataModel::GUIWidgets {

/// Two curves with the same x. The first one's value is drawn to the right, the second one's
/// upwards.
struct CXYCurves {
    CXYCurves(IConstCaptureCurve& xCurve, IConstCaptureCurve& yCurve) : x(xCurve), y(yCurve) {}

    Controls::CCurveViewer x;
    Controls::CCurveViewer y;
};

/// Draws the values of one curve against those of another.
class CXYCurvesGraphics : public Graphics::C2DGraphicsBase {
public:
    enum EGraphStyle { kDots, kCurve };

    explicit CXYCurvesGraphics(CXYCurves& curves);

    void SetColor(const Graphics::CColor& color) { Set(color_, color); }
    void SetPenStyle(int style) { Set(penStyle_, style); }
    void SetGraphStyle(int style) { Set(graphStyle_, style); }
    int GetGraphStyle() const { return graphStyle_; }
    /// Any number is stored, but at most 65536 points are drawn.
    void SetPositionsCount(int count) { Set(positionsCount_, count); }
    int GetPositionsCount() const { return positionsCount_; }
    void SetAntiAliased(bool antiAliased) { Set(antiAliased_, antiAliased); }
    bool IsAntiAliased() const { return antiAliased_; }
    CExtraPixels& GetExtraPixels() { return extraPixels_; }

    void Draw(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& /*point*/) const override { return true; }
    bool IsTransparent() const override { return true; }

private:
    template <class TPoint>
    void DrawPoints(Graphics::IDrawSurface& surface) const;

    CXYCurves& curves_;
    Graphics::CColor color_;
    int penStyle_ = 0;
    int graphStyle_ = kDots;
    int positionsCount_ = 1024;
    bool antiAliased_ = false;
    Graphics::CDIBBitmap offscreen_{{}, 32};
    CExtraPixels extraPixels_;
    Core::TListener<CXYCurvesGraphics> xChanged_;
    Core::TListener<CXYCurvesGraphics> yChanged_;
};

using CXYCurvesViewer = TGraphWidget<CXYCurves, CXYCurvesGraphics>;

}  // namespace Orvel::DataModel::GUIWidgets
