/*
 * Records numbers or curves over time in rings that overwrite their oldest entries. CSweptTimes
 * holds the times and decides which slot a new point gets; its owners keep the number or curve in
 * the same slot of an array of equal length. So both arrays must be resized together, and a
 * refused time must leave the owner's array untouched. Loading restores the slots as they were
 * stored and starts over with a new object if the parts do not fit together.
 */
#include "math/SweptValues.h"

#include "core/Numbers.h"
#include "runtime/StaticFactory.h"
#include "serialization/ContainerSerializer.h"

#include <algorithm>
#include <bit>
#include <numeric>

namespace Orvel::Math {

namespace {

using Serialization::IReadDataStream;
using Serialization::IWriteDataStream;

constexpr int kMaxValues = 1 << 20;
constexpr int kMaxCurves = 1 << 12;  // each may be a whole spectrum

bool WriteNumbers(IWriteDataStream& stream, const char* name, const char* item,
                  const CSweptTimes::TNumbers& numbers) {
    return stream.WriteObject(name, Serialization::TVectorSerializer(numbers, item));
}

bool ReadNumbers(const IReadDataStream& stream, const char* name, const char* item,
                 CSweptTimes::TNumbers& numbers) {
    numbers = CSweptTimes::TNumbers();
    Serialization::TDynamicVectorDeSerializer reader(numbers, item);
    return stream.ReadObject(name, reader);
}

bool ReadVersion(const IReadDataStream& stream) {
    int version = 0;  // there is only one so far
    return stream.ReadInt("version", version);
}

}  // namespace

void CSweptTimes::SetCapacity(int count, int max) {
    const unsigned wanted = std::clamp(count, 0, max);
    // Rounds up to a power of two, so that mask_ can be one less: 5 gives 8 slots, 8 stays 8, and
    // 1 gives 2.
    const int slots =
        wanted >= 2 && std::has_single_bit(wanted) ? wanted : 1 << std::bit_width(wanted);
    times_ = TNumbers(slots);
    mask_ = slots - 1;
    newest_ = -1;
    pointsCount_ = 0;
}

std::optional<int> CSweptTimes::Push(double time) {
    const int slots = GetSlotsCount();
    // Times must rise strictly, since FindPointBefore searches them by halving. The negated test
    // also refuses NaN once there is a point.
    if (slots == 0 || (pointsCount_ > 0 && !(time > GetTime(newest_)))) return std::nullopt;
    newest_ = GetSlot(newest_ + 1);
    pointsCount_ = std::min(pointsCount_ + 1, slots);
    times_[newest_] = time;
    // There is one interval fewer than points: 5 points from 0 to 1 give a rate of 4. The strict
    // order keeps the divisor above 0.
    if (pointsCount_ >= 2) pointsPerSecond_ = (pointsCount_ - 1) / (time - GetTime(GetOldest()));
    return newest_;
}

// The time is relative to the newest point, so the past is negative. Returns the last point that
// is earlier, but at most newest_ - 1, or GetOldest() - 1 if there is none. Indexes can be
// negative once the ring has wrapped. Example: points at 0, 0.25, 0.5, 0.75 and 1 lie in slots 0
// to 4, and time is -0.5. The guess is 2, whose time of 0.5 is not earlier; 1 is, so the result is
// 1.
int CSweptTimes::FindPointBefore(double time) const {
    int before = GetOldest() - 1;
    int after = newest_;
    if (pointsCount_ == 0) return before;
    const int steps = Core::ToInt(time * pointsPerSecond_);
    const int guess = newest_ + std::clamp(steps, 1 - pointsCount_, 0);
    time += GetTime(newest_);
    // Each comparison moves one end of the range, and the result stays at or above the lower end
    // and below the upper one.
    const auto compare = [&](int i) { (time > GetTime(i) ? before : after) = i; };
    // If the points came at regular intervals, the guess is wrong by one point at most. After a
    // pause, it can be far off.
    for (const int i : {guess, guess - 1, guess + 1}) {
        // Skips neighbours that an earlier comparison has ruled out or that are not among the
        // stored points.
        if (i > before && i < after) compare(i);
    }
    while (after - before > 1) compare(std::midpoint(before, after));
    return before;
}

bool CSweptTimes::Serialize(IWriteDataStream& stream) const {
    // The slots are written in ring order, unused ones included, so newest_ and pointsCount_ are
    // needed to find the points again. Each field is written even if an earlier one failed.
    bool written = WriteNumbers(stream, "times", "time", times_);
    written &= stream.WriteInt("currentIndex", newest_);
    written &= stream.WriteInt("mask", mask_);
    written &= stream.WriteInt("pointsCount", pointsCount_);
    written &= stream.WriteDouble("duration", duration_);
    written &= stream.WriteDouble("pointsPerSecond", pointsPerSecond_);
    return written;
}

bool CSweptTimes::DeSerialize(const IReadDataStream& stream) {
    bool read = ReadNumbers(stream, "times", "time", times_);
    read &= stream.ReadInt("currentIndex", newest_);
    read &= stream.ReadInt("mask", mask_);
    read &= stream.ReadInt("pointsCount", pointsCount_);
    read &= stream.ReadDouble("duration", duration_);
    read &= stream.ReadDouble("pointsPerSecond", pointsPerSecond_);
    return read;
}

bool CSweptTimes::IsValid() const {
    const int slots = GetSlotsCount();
    if (slots < 2 || !std::has_single_bit(static_cast<unsigned>(slots)) || mask_ != slots - 1) {
        return false;
    }
    if (pointsCount_ < 0 || pointsCount_ > slots || newest_ < -1 || newest_ >= slots ||
        (newest_ < 0 && pointsCount_ > 0)) {
        return false;
    }
    // This check comes last, since the indexes it uses are known to be in range only now. NaN
    // fails it too.
    for (int i = GetOldest(); i < newest_; ++i) {
        if (!(GetTime(i) < GetTime(i + 1))) return false;
    }
    return true;
}

void CSweptValues::SetCapacity(int count) {
    times_.SetCapacity(count, kMaxValues);
    values_ = CSweptTimes::TNumbers(times_.GetSlotsCount());
}

bool CSweptValues::Push(double time, double value) {
    const std::optional<int> slot = times_.Push(time);
    if (slot) values_[*slot] = value;
    return slot.has_value();
}

bool CSweptValues::Serialize(IWriteDataStream& stream) const {
    bool written = stream.WriteInt("version", 1);
    written &= WriteNumbers(stream, "values", "value", values_);
    written &= times_.Serialize(stream);
    written &= stream.WriteDouble("defaultValue", defaultValue_);
    return written;
}

bool CSweptValues::DeSerialize(const IReadDataStream& stream) {
    bool read = ReadVersion(stream);
    read &= ReadNumbers(stream, "values", "value", values_);
    read &= times_.DeSerialize(stream);
    read &= stream.ReadDouble("defaultValue", defaultValue_);
    // Data that fit together are kept even if a field could not be read; the caller then still
    // gets false.
    if (times_.IsValid(values_.GetSize(), [](int) { return true; })) return read;
    *this = CSweptValues();
    return false;
}

void CSweptCurvesFunction::SetCapacity(int count) {
    times_.SetCapacity(count, kMaxCurves);
    curves_ = decltype(curves_)(times_.GetSlotsCount());
}

bool CSweptCurvesFunction::Push(double time, const IFunction& curve) {
    // The clone is made before the time is stored, so that a failed clone leaves no point without
    // a curve.
    std::unique_ptr<const IFunction> copy = curve.Clone();
    const std::optional<int> slot = copy ? times_.Push(time) : std::nullopt;
    if (slot) curves_[*slot].Set(std::move(copy));
    return slot.has_value();
}

bool CSweptCurvesFunction::Serialize(IWriteDataStream& stream) const {
    std::vector<Serialization::CTypeSerializer> items;
    for (const auto& curve : curves_) items.emplace_back(curve.Get());
    bool written = stream.WriteInt("version", 1);
    written &= stream.WriteObject("values", Serialization::TVectorSerializer(items, "value"));
    written &= times_.Serialize(stream);
    written &= defaultCurve_.Write(stream, "defaultValue");
    return written;
}

bool CSweptCurvesFunction::DeSerialize(const IReadDataStream& stream) {
    using CItem = Serialization::TRuntimeDeSerializer<IFunction>;
    std::vector<CItem> items;
    Serialization::TStdContainerDeSerializer<CItem, std::vector<CItem>> reader(items, "value");
    bool read = ReadVersion(stream);
    read &= stream.ReadObject("values", reader);
    curves_ = decltype(curves_)(items.size());
    for (std::size_t i = 0; i < items.size(); ++i) curves_[i].Set(items[i].TakeObject());
    read &= times_.DeSerialize(stream);
    // Without a stored default, this class falls back to a constant curve, which it owns.
    if (!defaultCurve_.Read(stream, "defaultValue")) {
        defaultCurve_.Set(new CConstantFunction, Core::kOwned);
        read = false;
    }
    // Unlike a number, a curve can be missing after loading, so the check also gets a test for
    // null.
    const auto hasCurve = [&](int i) { return curves_[i].Get() != nullptr; };
    if (times_.IsValid(static_cast<int>(curves_.size()), hasCurve)) return read;
    *this = CSweptCurvesFunction();
    return false;
}

}  // namespace Orvel::Math

template struct Orvel::Runtime::TCreatable<Orvel::Math::CSweptValues, Orvel::Math::IFunction>;
template struct Orvel::Runtime::TCreatable<Orvel::Math::CSweptCurvesFunction,
                                           Orvel::Math::IBinaryFunction>;
