#pragma once

#include "core/Listener.h"
#include "core/system/AliveMark.h"
#include "datamodel/capture/Reverse.h"

#include <optional>

namespace Orvel::Math {
class IFunction;
}

namespace Orvel::DataModel::Objects {
class IConstParamInfo;
}

namespace Orvel::DataModel::Controls {

/// Converts a number to a position in a viewer, and back. The position is 0 at the start of the
/// viewer and 1 at its end.
///
/// If `clip` is set, positions outside the viewer are clamped to [0, 1].
class IParamViewerConfig : public virtual IReverse {
public:
    /// Describes the range and type of the number, and its own scale.
    virtual const Objects::IConstParamInfo& GetParamInfo() const = 0;

    /// `function` maps a position to a position on the number's scale, `inverse` maps it back. Both
    /// are borrowed.
    virtual void SetResponseFunctions(const Math::IFunction* function,
                                      const Math::IFunction* inverse) = 0;
    /// Sets the response functions by the number of a curve in `math/ResponseCurves.h`.
    virtual void SetResponseCurve(int index) = 0;
    virtual void SetLogScale(bool logarithmic) = 0;
    /// Whether the parameter's own scale is used instead of a linear one.
    virtual void SetUseParameterCurve(bool use) = 0;

    /// The minimum is 1, which shows the whole range.
    virtual void SetZoom(double zoom) = 0;
    virtual double GetZoom() const = 0;
    /// Sets which part of a zoomed range is visible: 0 is the start, 1 the end.
    virtual void SetOffset(double offset) = 0;
    virtual double GetOffset() const = 0;

    /// If `zoom` is set, `SetPositionsCount` sets the count for the whole range, otherwise for the
    /// visible part.
    virtual void SetZoomPositions(bool zoom) = 0;
    virtual bool IsZoomPositions() const = 0;
    /// Sets the number of positions, which is one more than the number of steps. It is limited to
    /// the number of values that the parameter has. -1 means one position for each value, or no
    /// steps if the parameter is continuous.
    virtual void SetPositionsCount(int count) = 0;
    /// The number of positions in the whole range.
    virtual int GetPositionsCount() const = 0;
    /// The number of positions in the visible part.
    virtual double GetVisiblePositionsCount() const = 0;
    /// Sets the number of positions to the number of values that the parameter has.
    virtual void ResetPositionsCount() = 0;

    virtual double GetDefaultPosition(bool clip) const = 0;
    virtual double GetStartPosition(bool clip) const = 0;
    virtual double GetEndPosition(bool clip) const = 0;
    virtual double ValueToViewPosition(double value, bool clip) const = 0;
    virtual double ViewPositionToValue(double position) const = 0;

    /// Fires after changes, including those that have an event of their own.
    virtual Core::IEventProvider& GetChangedEventProvider() = 0;
    virtual Core::IEventProvider& GetZoomChangedEventProvider() = 0;
    virtual Core::IEventProvider& GetOffsetChangedEventProvider() = 0;
    /// Fires when the descriptor is replaced, not when it changes.
    virtual Core::IEventProvider& GetParamInfoChangedEventProvider() = 0;
};

/// To get the position of a value, applies the scale, the inverse response curve, the reversal, the
/// steps and the zoom, in this order. It follows changes of the descriptor. Listeners may destroy
/// it.
class CParamViewerConfig : public virtual IParamViewerConfig, protected System::CAliveMark {
public:
    explicit CParamViewerConfig(const Objects::IConstParamInfo& info);

    const Objects::IConstParamInfo& GetParamInfo() const override { return *info_; }
    void SetParamInfo(const Objects::IConstParamInfo& info);

    void SetResponseFunctions(const Math::IFunction* function,
                              const Math::IFunction* inverse) override;
    void SetResponseCurve(int index) override;
    void SetLogScale(bool logarithmic) override;
    void SetUseParameterCurve(bool use) override;
    void SetReversed(bool reversed) override;
    bool IsReversed() const override { return reversed_; }

    void SetZoom(double zoom) override;
    double GetZoom() const override { return zoom_; }
    void SetOffset(double offset) override;
    double GetOffset() const override { return offset_; }

    void SetZoomPositions(bool zoom) override;
    bool IsZoomPositions() const override { return zoomPositions_; }
    void SetPositionsCount(int count) override;
    int GetPositionsCount() const override;
    double GetVisiblePositionsCount() const override;
    void ResetPositionsCount() override { SetPositionsCount(GetNaturalPositionsCount()); }

    double GetDefaultPosition(bool clip) const override;
    double GetStartPosition(bool clip) const override;
    double GetEndPosition(bool clip) const override;
    double ValueToViewPosition(double value, bool clip) const override;
    double ViewPositionToValue(double position) const override;

    Core::IEventProvider& GetChangedEventProvider() override { return changed_; }
    Core::IEventProvider& GetReversedChangedEventProvider() override { return reversedChanged_; }
    Core::IEventProvider& GetZoomChangedEventProvider() override { return zoomChanged_; }
    Core::IEventProvider& GetOffsetChangedEventProvider() override { return offsetChanged_; }
    Core::IEventProvider& GetParamInfoChangedEventProvider() override { return paramInfoChanged_; }

protected:
    /// Sets the number of positions, without an event. If the parameter has fewer values, or if
    /// `count` is negative, uses the number of values instead.
    virtual void ApplyPositionsCount(int count);
    /// The count that was set, without the effect of the zoom.
    int GetStoredPositionsCount() const { return positionsCount_; }

private:
    void OnParamInfoChanged();
    /// Fires the event of a setting, then the general one.
    void NotifyChanged(Core::CEventProvider& settingChanged);
    int GetNaturalPositionsCount() const;
    double ValueToScale(double value) const;
    double ScaleToValue(double position) const;
    double GetZoomShift() const { return (zoom_ - 1.0) * offset_; }

    const Objects::IConstParamInfo* info_ = nullptr;
    const Math::IFunction* response_;
    const Math::IFunction* responseInverse_;
    bool logarithmic_ = false;
    bool useParameterCurve_ = true;
    bool reversed_ = false;
    double zoom_ = 1.0;
    double offset_ = 0.0;
    bool zoomPositions_ = true;
    int positionsCount_ = -1;

    Core::CEventProvider changed_;
    Core::CEventProvider reversedChanged_;
    Core::CEventProvider zoomChanged_;
    Core::CEventProvider offsetChanged_;
    Core::CEventProvider paramInfoChanged_;
    std::optional<Core::TListener<CParamViewerConfig>> infoChanged_;
};

/// Clamps a position to [0, 1]. NaN becomes 0.
inline double ClipPosition(double position) {
    if (position >= 1.0) return 1.0;
    return position > 0.0 ? position : 0.0;
}

}  // namespace Orvel::DataModel::Controls
