#pragma once

#include "datamodel/capture/CaptureObject.h"
#include "datamodel/controls/FunctionViewer.h"

namespace Orvel::DataModel::Controls {

/// Converts a curve y = f(x) to positions in a widget. Its capture reports the gestures on the
/// curve.
class ICurveViewer : public virtual Core::IConstCapture {
public:
    /// Whether the x axis is vertical.
    virtual void SetVertical(bool vertical) = 0;
    virtual bool IsVertical() const = 0;

    virtual const IParamViewerConfig& GetXConfig() const = 0;
    virtual IParamViewerConfig& GetXConfig() = 0;
    virtual const IParamViewerConfig& GetYConfig() const = 0;
    virtual IParamViewerConfig& GetYConfig() = 0;

    virtual IConstCaptureCurve& GetCurve() const = 0;
    /// Returns the curve's position on the y axis for a position on the x axis.
    virtual double GetYPosition(double xPosition, bool clip) const = 0;
    virtual void ResetPositionsCounts() = 0;

    /// Fires after any visible change.
    virtual Core::IEventProvider& GetChangedEventProvider() = 0;
    /// Fires after a change of an axis or the orientation.
    virtual Core::IEventProvider& GetDisplayChangedEventProvider() = 0;
    virtual Core::IEventProvider& GetZoomChangedEventProvider() = 0;
};

class CCurveViewer : public TFunctionViewer<ICurveViewer, IConstCaptureCurve, 2> {
public:
    explicit CCurveViewer(IConstCaptureCurve& curve);

    void Connect(IConstCaptureCurve& curve) override;

    void SetVertical(bool vertical) override;
    bool IsVertical() const override { return vertical_; }
    const IParamViewerConfig& GetXConfig() const override { return GetAxis(0); }
    IParamViewerConfig& GetXConfig() override { return GetAxis(0); }
    const IParamViewerConfig& GetYConfig() const override { return GetAxis(1); }
    IParamViewerConfig& GetYConfig() override { return GetAxis(1); }
    IConstCaptureCurve& GetCurve() const override { return GetObject(); }
    double GetYPosition(double xPosition, bool clip) const override;

private:
    bool vertical_ = false;
};

}  // namespace Orvel::DataModel::Controls
