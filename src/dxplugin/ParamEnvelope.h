#pragma once

#include "platform/CriticalSection.h"
#include "platform/media/MediaParams.h"

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace OrvelExt::DXPlugin {

/// How a parameter moves in the course of one block, as the host sees its values.
struct CHostRamp {
    float start;
    float middle;
    float end;
};

/// The value of one of the host's parameters: a curve over time, sent piece by piece, which holds
/// until somebody sets the value by hand, and again from its next piece on.
///
/// Any thread may call it; its lock is the last one taken. Sample rates are in Hz, positions in
/// samples of the stream.
class CParamEnvelope {
public:
    /// All values stay within the range; it begins with the neutral one.
    void SetInfo(const MP_PARAMINFO& info);

    float GetValue() const;
    void SetValue(float value);
    /// While the user holds the control, the curve moves on but does not show.
    void SetCaptured(bool isCaptured);

    /// A piece replaces all that start with it or within it. False, and nothing is added, when a
    /// piece has values that are no numbers.
    bool AddSegments(std::span<const MP_ENVELOPE_SEGMENT> segments, int sampleRate);
    /// Removes all that reach into the time from start to end, to the nearest sample. One without
    /// length goes when it lies there, also at the start.
    void FlushSegments(REFERENCE_TIME start, REFERENCE_TIME end, int sampleRate);

    /// Lets the curve set the value, as far as it reaches there.
    void MoveTo(std::int64_t position, int sampleRate);
    /// What the curve does from there on; none when it does not set the value.
    std::optional<CHostRamp> GetRamp(std::int64_t position, int samplesCount, int sampleRate) const;
    /// Adds the positions in [begin, end) where a piece starts or ends.
    void CollectBoundaries(std::int64_t begin, std::int64_t end, int sampleRate,
                           std::vector<std::int64_t>& positions) const;

    /// The value when it is another one than at the last call, or than the caller has told.
    std::optional<float> TakeChange(std::optional<float> told = std::nullopt);

private:
    using CSegments = std::vector<MP_ENVELOPE_SEGMENT>;

    /// The last one that starts there or earlier, or the end.
    CSegments::const_iterator FindSegment(std::int64_t position, int sampleRate) const;
    float Evaluate(const MP_ENVELOPE_SEGMENT& segment, double position, int sampleRate,
                   bool isOver) const;

    mutable CCritSec lock_;
    float min_ = 0.0f;
    float max_ = 1.0f;
    CSegments segments_;  // by their start, which is another one for each
    float curveValue_ = 0.0f;
    float handValue_ = 0.0f;
    float takenValue_ = 0.0f;
    bool isOverridden_ = true;
    bool isCaptured_ = false;
};

}  // namespace OrvelExt::DXPlugin
