#pragma once

#include <memory>

namespace Orvel::DataModel::Objects {

/// Turns a parameter's value into the position of its control, 0 at the minimum and 1 at the
/// maximum, and back. Nothing is clamped.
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

/// Equal steps of the control multiply the value. With a minimum of 0 only the maximum has a place
/// of its own.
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
