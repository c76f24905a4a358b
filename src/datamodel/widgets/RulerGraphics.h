#pragma once

#include "datamodel/capture/CaptureParam.h"
#include "datamodel/controls/CurveViewer.h"
#include "datamodel/controls/ParamTextViewer.h"
#include "datamodel/widgets/GraphWidget.h"
#include "graphics/TextDrawer.h"

namespace Orvel::DataModel::GUIWidgets {

/// Writes the values at the steps of an axis.
class CGUIRulerGraphics : public Graphics::C2DGraphicsBase {
public:
    explicit CGUIRulerGraphics(Controls::IParamViewerConfig& config);

    void SetVertical(bool vertical) { Set(vertical_, vertical); }
    /// Sets the number of free pixels at each end of the axis.
    void SetMargin(int margin) { Set(margin_, margin); }
    /// If true, the labels are centred at their steps, else they begin there.
    void SetCenterText(bool center) { Set(centered_, center); }
    void SetTextColor(const Graphics::CColor& color);
    void SetTextFont(const Graphics::IFont& font);
    Objects::CParamDataToText& GetConverter() { return labelText_.GetConverter(); }
    void FitHeightToText();

    void Draw(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& /*point*/) const override { return true; }
    bool IsTransparent() const override { return true; }

private:
    void DrawLabel(Graphics::IDrawSurface& surface, double position, double length);

    Controls::IParamViewerConfig& config_;
    bool vertical_ = false;
    int margin_ = 0;
    bool centered_ = true;
    Objects::CCaptureParam label_;
    Controls::CParamTextViewer labelText_{label_};
    Graphics::CTextDrawer labelDrawer_{labelText_};
    Core::TListener<CGUIRulerGraphics> configChanged_;
};

/// Selects one axis of a curve.
template <int axis>
struct TCurveAxis {
    Controls::IParamViewerConfig& operator()(Controls::ICurveViewer& viewer) const {
        return axis == 0 ? viewer.GetXConfig() : viewer.GetYConfig();
    }
};

using CGUIRuler = TGraphWidget<Controls::CParamViewerConfig, CGUIRulerGraphics>;
using CGUIXCurveRuler = TGraphWidget<Controls::CCurveViewer, CGUIRulerGraphics, TCurveAxis<0>>;

class CGUIYCurveRuler
    : public TGraphWidget<Controls::CCurveViewer, CGUIRulerGraphics, TCurveAxis<1>> {
public:
    explicit CGUIYCurveRuler(IConstCaptureCurve& curve) : TGraphWidget(curve) {
        GetGraphics()->SetVertical(true);
    }
};

}  // namespace Orvel::DataModel::GUIWidgets
