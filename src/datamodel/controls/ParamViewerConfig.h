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

/// How a viewer turns a number into a position, from 0 at its start to 1 at its end, and back.
///
/// With `clip` a position outside the visible part is moved to its nearer end, otherwise it stays
/// where it is.
class IParamViewerConfig : public virtual IReverse {
public:
    /// Gives the range, the kind of number and its own scale.
    virtual const Objects::IConstParamInfo& GetParamInfo() const = 0;

    /// Bends positions into values, and back by the inverse. Neither is owned.
    virtual void SetResponseFunctions(const Math::IFunction* function,
                                      const Math::IFunction* inverse) = 0;
    /// The same by the number of a curve in `math/ResponseCurves.h`.
    virtual void SetResponseCurve(int index) = 0;
    virtual void SetLogScale(bool logarithmic) = 0;
    /// Whether the parameter's own scale is used instead of a linear one.
    virtual void SetUseParameterCurve(bool use) = 0;

    /// 1 shows the whole range, which is the least.
    virtual void SetZoom(double zoom) = 0;
    virtual double GetZoom() const = 0;
    /// Where the visible part of a zoomed range lies: 0 at the start, 1 at the end.
    virtual void SetOffset(double offset) = 0;
    virtual double GetOffset() const = 0;

    /// Whether the positions count is that of the whole range; otherwise that of its visible part.
    virtual void SetZoomPositions(bool zoom) = 0;
    virtual bool IsZoomPositions() const = 0;
    /// The number of steps and one, as far as the parameter has them; -1 for no steps.
    virtual void SetPositionsCount(int count) = 0;
    /// Those of the whole range.
    virtual int GetPositionsCount() const = 0;
    /// Those of the visible part.
    virtual double GetVisiblePositionsCount() const = 0;
    /// Sets it to the number of values that the parameter has.
    virtual void ResetPositionsCount() = 0;

    virtual double GetDefaultPosition(bool clip) const = 0;
    virtual double GetStartPosition(bool clip) const = 0;
    virtual double GetEndPosition(bool clip) const = 0;
    virtual double ValueToViewPosition(double value, bool clip) const = 0;
    virtual double ViewPositionToValue(double position) const = 0;

    /// Fires after every other change as well.
    virtual Core::IEventProvider& GetChangedEventProvider() = 0;
    virtual Core::IEventProvider& GetZoomChangedEventProvider() = 0;
    virtual Core::IEventProvider& GetOffsetChangedEventProvider() = 0;
    /// Fires when there is another descriptor, not when the descriptor changes.
    virtual Core::IEventProvider& GetParamInfoChangedEventProvider() = 0;
};

/// Follows its descriptor. A position passes through scale, response curve, reversal, steps and
/// zoom, in this order, and a value the other way. A listener may destroy it.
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
    /// Takes a count that the parameter can have, or as many positions as it has values. Notifies
    /// nobody.
    virtual void ApplyPositionsCount(int count);
    /// As it was set, before any zoom.
    int GetStoredPositionsCount() const { return positionsCount_; }

private:
    void OnParamInfoChanged();
    /// For a setting with a provider of its own.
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

/// The nearest position in 0 .. 1, which for not-a-number is 0.
inline double ClipPosition(double position) {
    if (position >= 1.0) return 1.0;
    return position > 0.0 ? position : 0.0;
}

}  // namespace Orvel::DataModel::Controls
