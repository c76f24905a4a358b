#pragma once

#include "core/DynamicVector.h"
#include "core/GrowthStrategy.h"
#include "math/Constants.h"
#include "math/FunctionPart.h"
#include "math/FunctionsLibrary.h"

#include <optional>
#include <vector>

namespace Orvel::Math {

/// The times of the points of a swept function, in seconds and in ascending order. They are stored
/// in a ring buffer: when it is full, each new point replaces the oldest one. The swept function
/// itself stores the value of each point, under the same slot number.
class CSweptTimes {
public:
    using TNumbers = Core::TDynamicVector<double, Core::CStepGrowthStrategy, Core::TMemoryCopier>;

    /// Removes all points. The new number of slots is `count`, limited to `max` and rounded up to a
    /// power of two.
    void SetCapacity(int count, int max);
    int GetSlotsCount() const { return times_.GetSize(); }
    void SetDuration(double duration) { duration_ = duration; }

    /// Adds a point and returns its slot, or nothing if the point is not later than the newest one.
    std::optional<int> Push(double time);

    /// Returns the value at `time`, which is relative to the newest point and usually negative.
    /// Between points, the value is interpolated linearly; after the newest one, it is constant.
    /// `valueAt` returns the value of a slot or, for -1, the value before the oldest point.
    template <class F>
    double Read(double time, F valueAt) const {
        if (pointsCount_ > 0 && time >= 0.0) return valueAt(GetSlot(newest_));
        const int i = FindPointBefore(time);
        if (i < GetOldest()) return valueAt(-1);
        const double part =
            FunctionsLibrary::Normalize(time + GetTime(newest_), GetTime(i), GetTime(i + 1));
        return FunctionsLibrary::Lerp(part, valueAt(GetSlot(i)), valueAt(GetSlot(i + 1)));
    }

    bool Serialize(Serialization::IWriteDataStream& stream) const;
    bool DeSerialize(const Serialization::IReadDataStream& stream);
    /// Returns whether the loaded times are valid, there are `slotsCount` slots, and
    /// `hasPoint(slot)` is true for the slot of each point.
    template <class F>
    bool IsValid(int slotsCount, F hasPoint) const {
        if (slotsCount != GetSlotsCount() || !IsValid()) return false;
        for (int i = GetOldest(); i <= newest_; ++i) {
            if (!hasPoint(GetSlot(i))) return false;
        }
        return true;
    }

private:
    // Points are numbered in the order of their times. The newest one has the number `newest_`,
    // older ones can have negative numbers. The low bits of a number are the slot.
    int GetSlot(int point) const { return point & mask_; }
    double GetTime(int point) const { return times_[GetSlot(point)]; }
    int GetOldest() const { return newest_ - pointsCount_ + 1; }

    int FindPointBefore(double time) const;
    bool IsValid() const;

    TNumbers times_;
    int newest_ = -1;
    int mask_ = 0;
    int pointsCount_ = 0;
    double duration_ = 0.0;  // saved and loaded, but not used
    double pointsPerSecond_ = 0.0;
};

/// The recent values of a number, as a curve over time. The newest value is at time 0.
class CSweptValues : public TFunctionObject<CSweptValues, IFunction> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kSweptValues;

    /// Removes all numbers, and makes room for `count`, but at most 2^20.
    void SetCapacity(int count);
    void SetDuration(double duration) { times_.SetDuration(duration); }
    /// Sets the value for the time before the oldest number.
    void SetDefaultValue(double value) { defaultValue_ = value; }
    /// Returns false, and changes nothing, if `time` is not later than that of the newest number.
    bool Push(double time, double value);

    double GetValue(double time) const override {
        return times_.Read(time, [&](int i) { return i < 0 ? defaultValue_ : values_[i]; });
    }

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    /// If the data is inconsistent, the object is empty afterwards and needs `SetCapacity`.
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    double defaultValue_ = 0.0;
    CSweptTimes::TNumbers values_;
    CSweptTimes times_;
};

/// The recent versions of a curve, as a surface over time and the curve's own variable. The newest
/// curve is at time 0.
class CSweptCurvesFunction : public TFunctionObject<CSweptCurvesFunction, IBinaryFunction> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kSweptCurvesFunction;

    /// Removes all curves, and makes room for `count`, but at most 2^12.
    void SetCapacity(int count);
    void SetDuration(double duration) { times_.SetDuration(duration); }
    /// Stores a copy of the curve for the time before the oldest one.
    void SetDefaultValue(const IFunction& curve) { defaultCurve_.Set(CloneFunction(curve)); }
    /// Stores a copy of the curve. Returns false, and changes nothing, if there is no memory for
    /// it, or if `time` is not later than that of the newest curve.
    bool Push(double time, const IFunction& curve);

    /// An evaluation reads up to two curves.
    void CountCalls(int& left) const override {
        const IFunction& curve =
            curves_.empty() || !curves_[0].Get() ? *defaultCurve_ : *curves_[0];
        CountCallsOf(left, &curve, &curve);
    }
    double GetValue(double time, double x) const override {
        return times_.Read(time, [&](int i) {
            // A curve is null if there was no memory to copy it.
            return (i < 0 || !curves_[i].Get() ? *defaultCurve_ : *curves_[i]).GetValue(x);
        });
    }

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    /// If the data is inconsistent, the object is empty afterwards and needs `SetCapacity`.
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    TFunctionPart<IFunction> defaultCurve_{new CConstantFunction, Core::kOwned};
    std::vector<Core::TOwnershipWithClone<const IFunction>> curves_;
    CSweptTimes times_;
};

}  // namespace Orvel::Math
