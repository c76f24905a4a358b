#pragma once

#include <memory>

namespace Orvel::DataModel::Objects {

/// Converts a parameter's value to the position of its control, and back. The position is 0 at the
/// minimum and 1 at the maximum. Nothing is clamped.
class IParamPositionMapper {
public:
    virtual ~IParamPositionMapper() = default;

    virtual double ValueToPosition(double value) const = 0;
    virtual double PositionToValue(double position) const = 0;
    virtual std::unique_ptr<IParamPositionMapper> Clone() const = 0;
};

class CLinearPositionMapper : public virtual IParamPositionMapper {
public:
    CLinearPositionMapper(int type, double min, double max);

    void SetType(int type) { type_ = type; }
    void SetMin(double min) { SetRange(min, max_); }
    void SetMax(double max) { SetRange(min_, max); }

    double ValueToPosition(double value) const override;
    double PositionToValue(double position) const override;
    std::unique_ptr<IParamPositionMapper> Clone() const override {
        return std::make_unique<CLinearPositionMapper>(*this);
    }

private:
    void SetRange(double min, double max);

    int type_;
    double min_;
    double max_;
    double inverseRange_;
};

/// A logarithmic scale. If the minimum is 0, all values except the maximum have the position 0.
class CLogPositionMapper : public virtual IParamPositionMapper {
public:
    CLogPositionMapper(int type, double min, double max);

    double ValueToPosition(double value) const override;
    double PositionToValue(double position) const override;
    std::unique_ptr<IParamPositionMapper> Clone() const override {
        return std::make_unique<CLogPositionMapper>(*this);
    }

private:
    int type_;
    double min_;
    double max_;
    double scale_;
};

}  // namespace Orvel::DataModel::Objects
