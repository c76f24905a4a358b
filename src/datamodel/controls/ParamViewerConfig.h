#pragma once

#include "datamodel/capture/Reverse.h"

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
    /// That of the whole range.
    virtual int GetPositionsCount() const = 0;
    /// That of the visible part.
    virtual double GetVisiblePositionsCount() const = 0;
    /// As many positions as the parameter has values.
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

}  // namespace Orvel::DataModel::Controls
