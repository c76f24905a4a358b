#pragma once

#include "datamodel/capture/CaptureObject.h"
#include "datamodel/controls/FunctionViewer.h"

namespace Orvel::DataModel::Controls {

/// Converts a surface z = f(x, y) to positions in a widget. Its capture reports the gestures on the
/// surface.
class ISurfaceViewer : public virtual Core::IConstCapture {
public:
    virtual const IParamViewerConfig& GetXConfig() const = 0;
    virtual IParamViewerConfig& GetXConfig() = 0;
    virtual const IParamViewerConfig& GetYConfig() const = 0;
    virtual IParamViewerConfig& GetYConfig() = 0;
    virtual const IParamViewerConfig& GetZConfig() const = 0;
    virtual IParamViewerConfig& GetZConfig() = 0;

    /// Returns the surface's position on the z axis for positions on the x and y axes.
    virtual double GetZPosition(double xPosition, double yPosition, bool clip) const = 0;
    virtual void ResetPositionsCounts() = 0;

    /// Fires after any visible change.
    virtual Core::IEventProvider& GetChangedEventProvider() = 0;
    /// Fires after a change of an axis.
    virtual Core::IEventProvider& GetDisplayChangedEventProvider() = 0;
    virtual Core::IEventProvider& GetZoomChangedEventProvider() = 0;

    virtual IConstCaptureSurface& GetSurface() const = 0;
};

class CSurfaceViewer : public TFunctionViewer<ISurfaceViewer, IConstCaptureSurface, 3> {
public:
    explicit CSurfaceViewer(IConstCaptureSurface& surface);

    void Connect(IConstCaptureSurface& surface) override;

    const IParamViewerConfig& GetXConfig() const override { return GetAxis(0); }
    IParamViewerConfig& GetXConfig() override { return GetAxis(0); }
    const IParamViewerConfig& GetYConfig() const override { return GetAxis(1); }
    IParamViewerConfig& GetYConfig() override { return GetAxis(1); }
    const IParamViewerConfig& GetZConfig() const override { return GetAxis(2); }
    IParamViewerConfig& GetZConfig() override { return GetAxis(2); }
    double GetZPosition(double xPosition, double yPosition, bool clip) const override;
    IConstCaptureSurface& GetSurface() const override { return GetObject(); }
};

}  // namespace Orvel::DataModel::Controls
