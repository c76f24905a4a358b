#pragma once

#include "core/DynamicVector.h"
#include "core/GrowthStrategy.h"
#include "math/Constants.h"
#include "math/FunctionPart.h"
#include "math/FunctionsLibrary.h"

#include <optional>
#include <vector>

namespace Orvel::Math {

/// When the points of a swept function were pushed: a ring of rising times, in seconds, in which
/// each new one takes the slot of the oldest once all are used. The points lie in slots beside it.
class CSweptTimes {
public:
    using TNumbers = Core::TDynamicVector<double, Core::CStepGrowthStrategy, Core::TMemoryCopier>;

    /// Forgets everything. The number of slots becomes the next power of two.
    void SetCapacity(int count, int max);
    int GetSlotsCount() const { return times_.GetSize(); }
    void SetDuration(double duration) { duration_ = duration; }

    /// The slot for a new point; none when it is not later than the newest.
    std::optional<int> Push(double time);

    /// The value at a time that counts back from the newest point: from 0 on that of this point,
    /// before it lines from point to point. `valueAt` gives the value of a slot, or the default for
    /// -1.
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
    /// Whether what was read can be used with so many points. `hasPoint` tells it of a slot.
    template <class F>
    bool IsValid(int slotsCount, F hasPoint) const {
        if (slotsCount != GetSlotsCount() || !IsValid()) return false;
        for (int i = GetOldest(); i <= newest_; ++i) {
            if (!hasPoint(GetSlot(i))) return false;
        }
        return true;
    }

private:
    // Points are counted on and on, also below 0, and their slots are the last bits of that.
    int GetSlot(int point) const { return point & mask_; }
    double GetTime(int point) const { return times_[GetSlot(point)]; }
    int GetOldest() const { return newest_ - pointsCount_ + 1; }

    int FindPointBefore(double time) const;
    bool IsValid() const;

    TNumbers times_;
    int newest_ = -1;
    int mask_ = 0;
    int pointsCount_ = 0;
    double duration_ = 0.0;  // what the owner wants to keep, only stored here
    double pointsPerSecond_ = 0.0;
};

/// The recent past of a number, as a curve over the time before now.
class CSweptValues : public TFunctionObject<CSweptValues, IFunction> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kSweptValues;

    /// Forgets everything. It keeps at most 2^20 numbers.
    void SetCapacity(int count);
    void SetDuration(double duration) { times_.SetDuration(duration); }
    /// What is read before the oldest number.
    void SetDefaultValue(double value) { defaultValue_ = value; }
    /// False when the time is not later than that of the newest number, which changes nothing.
    bool Push(double time, double value);

    double GetValue(double time) const override {
        return times_.Read(time, [&](int i) { return i < 0 ? defaultValue_ : values_[i]; });
    }

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    /// When anything does not fit together it is empty and needs `SetCapacity`.
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    double defaultValue_ = 0.0;
    CSweptTimes::TNumbers values_;
    CSweptTimes times_;
};

/// The recent past of a curve, as a surface over the time before now and the curve's own variable.
class CSweptCurvesFunction : public TFunctionObject<CSweptCurvesFunction, IBinaryFunction> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kSweptCurvesFunction;

    /// Forgets everything. It keeps at most 2^12 curves.
    void SetCapacity(int count);
    void SetDuration(double duration) { times_.SetDuration(duration); }
    /// What is read before the oldest curve. It keeps a copy.
    void SetDefaultValue(const IFunction& curve) { defaultCurve_.Set(CloneFunction(curve)); }
    /// Keeps a copy of the curve. False when there is no memory for it, or when the time is not
    /// later than that of the newest curve; nothing changes then.
    bool Push(double time, const IFunction& curve);

    /// Two curves are read at once.
    void CountCalls(int& left) const override {
        const IFunction& curve =
            curves_.empty() || !curves_[0].Get() ? *defaultCurve_ : *curves_[0];
        CountCallsOf(left, &curve, &curve);
    }
    double GetValue(double time, double x) const override {
        return times_.Read(time, [&](int i) {
            // Without memory for it, the copy of a curve is missing.
            return (i < 0 || !curves_[i].Get() ? *defaultCurve_ : *curves_[i]).GetValue(x);
        });
    }

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    /// When anything does not fit together it is empty and needs `SetCapacity`.
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    TFunctionPart<IFunction> defaultCurve_{new CConstantFunction, Core::kOwned};
    std::vector<Core::TOwnershipWithClone<const IFunction>> curves_;
    CSweptTimes times_;
};

}  // namespace Orvel::Math
