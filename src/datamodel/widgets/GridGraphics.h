/*
 * Keeps the styles of a grid and refers to the two axes it shows. The axes belong to a `CGridAxes`
 * or a curve viewer, which must outlive the graphics. In the widgets at the end, `TGraphWidget`
 * ensures this by declaring the control before the graphics. Changes of either axis arrive through
 * listeners that invalidate the picture.
 */
#pragma once

#include "datamodel/controls/CurveViewer.h"
#include "datamodel/widgets/ExtraPixels.h"
#include "datamodel/widgets/GraphWidget.h"
#include "graphics/GraphicsBase.h"

namespace Orvel::DataModel::GUIWidgets {

/// Two axes that belong to no curve.
struct CGridAxes {
    CGridAxes(const Objects::IConstParamInfo& xInfo, const Objects::IConstParamInfo& yInfo)
        : x(xInfo), y(yInfo) {}

    Controls::CParamViewerConfig x;
    Controls::CParamViewerConfig y;
};

/// Draws a line at each step of two axes, a number of subdivisions between the steps, and the two
/// lines through the origin in their own style.
class CGridGraphics : public Graphics::C2DGraphicsBase {
public:
    CGridGraphics(Controls::IParamViewerConfig& x, Controls::IParamViewerConfig& y);
    explicit CGridGraphics(CGridAxes& axes) : CGridGraphics(axes.x, axes.y) {}
    explicit CGridGraphics(Controls::ICurveViewer& viewer)
        : CGridGraphics(viewer.GetXConfig(), viewer.GetYConfig()) {}

    void SetColor(const Graphics::CColor& color) { Set(lines_.color, color); }
    void SetPenStyle(int style) { Set(lines_.penStyle, style); }
    void SetOriginColor(const Graphics::CColor& color) { Set(origin_.color, color); }
    void SetOriginPenStyle(int style) { Set(origin_.penStyle, style); }
    void SetSubdivColor(const Graphics::CColor& color) { Set(subdivisions_.color, color); }
    void SetSubdivPenStyle(int style) { Set(subdivisions_.penStyle, style); }
    // A count of 2 puts two lines between neighbouring steps, which makes three parts. With 0 or
    // less, none are drawn.
    void SetXSubdivCount(int count) { Set(axes_[0].subdivisions, count); }
    void SetYSubdivCount(int count) { Set(axes_[1].subdivisions, count); }
    // Hides the origin line and the subdivisions of this axis, too.
    void HideXLines() { Set(axes_[0].shown, false); }
    void HideYLines() { Set(axes_[1].shown, false); }
    CExtraPixels& GetExtraPixels() { return extraPixels_; }

    void Draw(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion* area) override;
    // The gaps between the lines count as hits as well.
    bool HitTest(const Core::C2DPoint& /*point*/) const override { return true; }
    // The lines leave gaps, through which the picture below must stay visible.
    bool IsTransparent() const override { return true; }

private:
    struct CLineStyle {
        Graphics::CColor color;
        int penStyle = 0;
    };
    struct CAxis {
        Controls::IParamViewerConfig& config;
        bool shown = true;
        int subdivisions = 0;
    };

    /// The lines of axis 0 are vertical, those of axis 1 horizontal.
    void DrawLine(Graphics::IDrawSurface& surface, int axis, const CLineStyle& style,
                  int place) const;
    void DrawOrigin(Graphics::IDrawSurface& surface, int axis) const;
    void DrawSteps(Graphics::IDrawSurface& surface, int axis) const;
    int GetPlace(int axis, double position) const;

    // Index 0 is x and 1 is y, the same numbers that select a coordinate of a size or point.
    CAxis axes_[2];
    CLineStyle lines_;
    CLineStyle origin_;
    CLineStyle subdivisions_;
    CExtraPixels extraPixels_;
    // The listeners are the last members, so they are destroyed first, while the members that
    // drawing needs still exist.
    Core::TListener<CGridGraphics> xChanged_;
    Core::TListener<CGridGraphics> yChanged_;
};

using CGUIGrid = TGraphWidget<CGridAxes, CGridGraphics>;
using CGUICurveGridViewer = TGraphWidget<Controls::CCurveViewer, CGridGraphics>;

}  // namespace Orvel::DataModel::GUIWidgets
