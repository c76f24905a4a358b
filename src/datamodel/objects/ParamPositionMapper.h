#pragma once

namespace Orvel::DataModel::Objects {

/// Turns a parameter's value into the position of its control, 0 at the minimum and 1 at the
/// maximum, and back. Nothing is clamped.
class IParamPositionMapper {
public:
    virtual ~IParamPositionMapper() = default;

    virtual double ValueToPosition(double value) const = 0;
    virtual double PositionToValue(double position) const = 0;
    virtual IParamPositionMapper* Clone() const = 0;
};

}  // namespace Orvel::DataModel::Objects
