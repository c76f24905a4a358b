#include "dxplugin/ParamEnvelope.h"

#include "core/Change.h"
#include "dxplugin/StreamTime.h"

#include <algorithm>
#include <cmath>
#include <mutex>
#include <numbers>
#include <utility>

namespace OrvelExt::DXPlugin {

using Orvel::Core::Differs;

namespace {

/// Returns the height of a curve that rises from 0 to 1. `x` is in [0, 1].
double EvaluateCurve(MP_CURVE_TYPE curve, double x) {
    switch (curve) {
        case MP_CURVE_JUMP:
            return 0.0;
        case MP_CURVE_LINEAR:
            return x;
        case MP_CURVE_SQUARE:
            return x * x;
        case MP_CURVE_INVSQUARE:
            return 1.0 - (x - 1.0) * (x - 1.0);
        default:
            return (std::sin((x - 0.5) * std::numbers::pi) + 1.0) / 2.0;
    }
}

/// Returns whether the segment has ended before `position`, so that its end value applies. A
/// zero-length segment ends only after its own position.
bool IsOver(const MP_ENVELOPE_SEGMENT& segment, double position, int sampleRate) {
    const double end = TimeToNearestSample(segment.rtEnd, sampleRate);
    return position > end || (position == end && segment.rtEnd > segment.rtStart);
}

/// Returns whether the new `segment` replaces `old`, which must not start earlier. If `old` starts
/// up to one frame before the end of `segment`, it is the next segment and stays: hosts round both
/// times.
bool Replaces(const MP_ENVELOPE_SEGMENT& segment, const MP_ENVELOPE_SEGMENT& old, int sampleRate) {
    const std::int64_t start = TimeToNearestSample(old.rtStart, sampleRate);
    const std::int64_t end = TimeToNearestSample(segment.rtEnd, sampleRate);
    return old.rtStart == segment.rtStart || start + 1 < end;
}

}  // namespace

void CParamEnvelope::SetInfo(const MP_PARAMINFO& info) {
    std::lock_guard lock(lock_);
    min_ = info.mpdMinValue;
    max_ = info.mpdMaxValue;
    curveValue_ = handValue_ = takenValue_ = info.mpdNeutralValue;
}

float CParamEnvelope::GetValue() const {
    std::lock_guard lock(lock_);
    return isOverridden_ || isCaptured_ ? handValue_ : curveValue_;
}

void CParamEnvelope::SetValue(float value) {
    std::lock_guard lock(lock_);
    curveValue_ = handValue_ = std::clamp(value, min_, max_);
    isOverridden_ = true;
}

void CParamEnvelope::ShowValue(float value) {
    std::lock_guard lock(lock_);
    SetValue(value);
    takenValue_ = GetValue();
}

void CParamEnvelope::SetCaptured(bool isCaptured) {
    std::lock_guard lock(lock_);
    handValue_ = GetValue();
    isCaptured_ = isCaptured;
}

bool CParamEnvelope::AddSegments(std::span<const MP_ENVELOPE_SEGMENT> segments, int sampleRate) {
    const auto isNumber = [](const MP_ENVELOPE_SEGMENT& segment) {
        return std::isfinite(segment.valStart) && std::isfinite(segment.valEnd);
    };
    if (!std::ranges::all_of(segments, isNumber)) return false;
    std::lock_guard lock(lock_);
    for (const MP_ENVELOPE_SEGMENT& segment : segments) {
        const auto place =
            std::ranges::lower_bound(segments_, segment.rtStart, {}, &MP_ENVELOPE_SEGMENT::rtStart);
        // Replace the old segments that the new one covers: hosts send their curves again each time
        // they play, perhaps divided into other segments.
        const auto rest = std::find_if_not(place, segments_.end(), [&](const auto& old) {
            return Replaces(segment, old, sampleRate);
        });
        if (place == rest) {
            segments_.insert(place, segment);
        } else {
            *place = segment;
            segments_.erase(place + 1, rest);
        }
    }
    return true;
}

void CParamEnvelope::FlushSegments(REFERENCE_TIME start, REFERENCE_TIME end, int sampleRate) {
    // Hosts round their times, so only the nearest frames of neighbouring segments match.
    const std::int64_t from = TimeToNearestSample(start, sampleRate);
    const std::int64_t to = TimeToNearestSample(end, sampleRate);
    std::lock_guard lock(lock_);
    std::erase_if(segments_, [&](const MP_ENVELOPE_SEGMENT& segment) {
        const std::int64_t first = TimeToNearestSample(segment.rtStart, sampleRate);
        const std::int64_t last = TimeToNearestSample(segment.rtEnd, sampleRate);
        return (first < to && last > from) || (first == from && last == from);
    });
    if (!segments_.empty()) return;
    handValue_ = GetValue();
    isOverridden_ = true;
}

void CParamEnvelope::MoveTo(std::int64_t position, int sampleRate) {
    std::lock_guard lock(lock_);
    const auto segment = FindSegment(position, sampleRate);
    if (segment == segments_.end()) return;
    const bool isOver = IsOver(*segment, position, sampleRate);
    curveValue_ = Evaluate(*segment, position, sampleRate, isOver);
    if (position <= TimeToNearestSample(segment->rtEnd, sampleRate)) isOverridden_ = false;
}

std::optional<CHostRamp> CParamEnvelope::GetRamp(std::int64_t position, int samplesCount,
                                                 int sampleRate) const {
    std::lock_guard lock(lock_);
    if (isOverridden_ || isCaptured_) return std::nullopt;
    const auto segment = FindSegment(position, sampleRate);
    if (segment == segments_.end()) return std::nullopt;
    // Input buffers are split where segments end, so `isOver` holds for a whole block. At its end,
    // the value still follows the segment's curve: a jump takes effect only after the block.
    const bool isOver = IsOver(*segment, position, sampleRate);
    const auto evaluate = [&](double samples) {
        return Evaluate(*segment, position + samples, sampleRate, isOver);
    };
    return CHostRamp{evaluate(0), evaluate(samplesCount * 0.5), evaluate(samplesCount)};
}

void CParamEnvelope::CollectBoundaries(std::int64_t begin, std::int64_t end, int sampleRate,
                                       std::vector<std::int64_t>& positions) const {
    std::lock_guard lock(lock_);
    // Segments before the current one no longer have an effect.
    auto segment = FindSegment(begin, sampleRate);
    if (segment == segments_.end()) segment = segments_.begin();
    for (; segment != segments_.end(); ++segment) {
        if (TimeToNearestSample(segment->rtStart, sampleRate) >= end) break;
        for (const REFERENCE_TIME time : {segment->rtStart, segment->rtEnd}) {
            const std::int64_t position = TimeToNearestSample(time, sampleRate);
            if (position >= begin && position < end) positions.push_back(position);
        }
    }
}

std::optional<float> CParamEnvelope::TakeChange(std::optional<float> sent) {
    std::lock_guard lock(lock_);
    const float value = GetValue();
    const float taken = std::exchange(takenValue_, value);
    const bool isNew = Differs(value, taken) || Differs(value, sent.value_or(value));
    return isNew ? std::optional(value) : std::nullopt;
}

CParamEnvelope::CSegments::const_iterator CParamEnvelope::FindSegment(std::int64_t position,
                                                                      int sampleRate) const {
    const auto isLater = [sampleRate](std::int64_t place, const MP_ENVELOPE_SEGMENT& segment) {
        return place < TimeToNearestSample(segment.rtStart, sampleRate);
    };
    const auto next = std::upper_bound(segments_.begin(), segments_.end(), position, isLater);
    return next == segments_.begin() ? segments_.end() : next - 1;
}

float CParamEnvelope::Evaluate(const MP_ENVELOPE_SEGMENT& segment, double position, int sampleRate,
                               bool isOver) const {
    const double start = segment.valStart;
    const double end = segment.valEnd;
    double value = end;
    if (!isOver) {
        const double length = double(segment.rtEnd) - double(segment.rtStart);
        const double time = position * (double{kTimeUnitsPerSecond} / sampleRate) - segment.rtStart;
        const double x = length > 0.0 ? std::clamp(time / length, 0.0, 1.0) : 0.0;
        value = start + (end - start) * EvaluateCurve(segment.iCurve, x);
    }
    return static_cast<float>(std::clamp<double>(value, min_, max_));
}

}  // namespace OrvelExt::DXPlugin
