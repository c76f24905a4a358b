#pragma once

#include "platform/CriticalSection.h"
#include "platform/media/MediaParams.h"

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace OrvelExt::DXPlugin {

/// The values of a parameter during a block, as the host sees them, in [0, 1].
struct CHostRamp {
    float start;
    float middle;
    float end;
};

/// The value of a parameter that the host can automate. The host sends a curve over time, divided
/// into segments. `SetValue` overrides the curve until `MoveTo` reaches a position within a
/// segment.
///
/// Any thread may call this class. It takes no other lock while it holds its own. Sample rates are
/// in Hz, positions in frames since the start of the stream.
class CParamEnvelope {
public:
    /// Sets the range, to which all values are limited, and the initial value.
    void SetInfo(const MP_PARAMINFO& info);

    float GetValue() const;
    void SetValue(float value);
    /// Like `SetValue`, but for a value that the caller of `TakeChange` already knows.
    void ShowValue(float value);
    /// While the user is holding the control, the curve moves on, but `GetValue` ignores it.
    void SetCaptured(bool isCaptured);

    /// Each segment replaces all old ones that start at the same time or within it. If a value is
    /// not finite, returns false and adds nothing.
    bool AddSegments(std::span<const MP_ENVELOPE_SEGMENT> segments, int sampleRate);
    /// Removes all segments that overlap the range, including zero-length ones at its start. All
    /// times are rounded to the nearest frame.
    void FlushSegments(REFERENCE_TIME start, REFERENCE_TIME end, int sampleRate);

    /// Updates the value from the curve. Before the first segment, this does nothing.
    void MoveTo(std::int64_t position, int sampleRate);
    /// Returns how the curve moves during the next block, or nothing if the value does not follow
    /// the curve.
    std::optional<CHostRamp> GetRamp(std::int64_t position, int samplesCount, int sampleRate) const;
    /// Adds the positions in [begin, end) where a segment starts or ends.
    void CollectBoundaries(std::int64_t begin, std::int64_t end, int sampleRate,
                           std::vector<std::int64_t>& positions) const;

    /// Returns the value if it has changed since the last call, or if it differs from `sent`, the
    /// value that the caller has sent last.
    std::optional<float> TakeChange(std::optional<float> sent = std::nullopt);

private:
    using CSegments = std::vector<MP_ENVELOPE_SEGMENT>;

    /// Returns the last segment that starts at or before `position`, or the end of the list.
    CSegments::const_iterator FindSegment(std::int64_t position, int sampleRate) const;
    float Evaluate(const MP_ENVELOPE_SEGMENT& segment, double position, int sampleRate,
                   bool isOver) const;

    mutable CCritSec lock_;
    float min_ = 0.0f;
    float max_ = 1.0f;
    CSegments segments_;  // sorted by their start times, which are all different
    float curveValue_ = 0.0f;
    float handValue_ = 0.0f;
    float takenValue_ = 0.0f;
    bool isOverridden_ = true;
    bool isCaptured_ = false;
};

}  // namespace OrvelExt::DXPlugin
