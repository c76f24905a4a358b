#pragma once

#include "datamodel/controls/CurveViewer.h"
#include "datamodel/widgets/ExtraPixels.h"
#include "datamodel/widgets/GraphWidget.h"
#include "graphics/GdiBitmap.h"
#include "graphics/GraphicsBase.h"

namespace Orvel::DataModel::GUIWidgets {

/// Two curves of the same x: the first one's value counts across, the second one's up.
struct CXYCurves {
    CXYCurves(IConstCaptureCurve& xCurve, IConstCaptureCurve& yCurve) : x(xCurve), y(yCurve) {}

    Controls::CCurveViewer x;
    Controls::CCurveViewer y;
};

/// Draws the way of one curve against the other.
class CXYCurvesGraphics : public Graphics::C2DGraphicsBase {
public:
    enum EGraphStyle { kDots, kCurve };

    explicit CXYCurvesGraphics(CXYCurves& curves);

    void SetColor(const Graphics::CColor& color) { Set(color_, color); }
    void SetPenStyle(int style) { Set(penStyle_, style); }
    void SetGraphStyle(int style) { Set(graphStyle_, style); }
    int GetGraphStyle() const { return graphStyle_; }
    /// Any number is kept, and 65536 points are drawn at the most.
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
