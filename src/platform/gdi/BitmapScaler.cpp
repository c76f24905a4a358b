/*
 * Scales a bitmap in two passes, with weights that are computed once for each axis. The
 * constructor sets up a `CScalerAxis` for the columns and one for the rows, and `ComputeShares`
 * lists the source pixels behind each target pixel. For each request, `GetWords` first averages
 * the needed source rows into `channels_`, then averages the columns of that single row. If
 * neither axis changes the size, there are no shares and pixels are read directly.
 */
#include "platform/gdi/BitmapScaler.h"

#include "platform/gdi/GdiPixels.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace Platform {

CScalerAxis::CScalerAxis(const CExtent& source, int sourceSize, const CExtent& target, int low,
                         int high)
    : source_(source),
      target_(target),
      ratio_(double(source.length) / double(target.length)),
      sourceLow_(double(std::max<LONGLONG>(source.start, 0))),
      sourceHigh_(double(std::min<LONGLONG>(source.start + source.length, sourceSize))) {
    // Returns the first target pixel whose centre lies on or after this edge of the source.
    const auto toTarget = [&](double edge) {
        // A pixel's centre is half a pixel after its start. If 10 source pixels fill 20 target
        // pixels from 0, the edge at 10 gives 20 - 0.5 = 19.5, rounded up to 20, the exclusive
        // end.
        const double pixel = target.start + (edge - source.start) / ratio_ - 0.5;
        return static_cast<int>(std::clamp<double>(std::ceil(pixel), low, high));
    };
    first_ = toTarget(sourceLow_);
    end_ = toTarget(sourceHigh_);
}

// Call this once only, as it appends to the lists. `GetShare` relies on one share for each target
// pixel from `first_` on.
void CScalerAxis::ComputeShares(bool smooth) {
    // Smooth scaling averages a window that is at least one source pixel wide. If the picture is
    // enlarged, the window usually overlaps two pixels, which interpolates between them.
    const double reach = std::max(ratio_, 1.0) / 2;
    for (int target = first_; target < end_; ++target) {
        const double center = GetCenter(target);
        const double nearest = std::clamp(std::floor(center), sourceLow_, sourceHigh_ - 1);
        const double low = smooth ? std::max(center - reach, sourceLow_) : nearest;
        const double high = smooth ? std::min(center + reach, sourceHigh_) : low + 1;
        CShare share{static_cast<int>(low), 0, weights_.size()};
        for (double pixel = share.first; pixel < high; ++pixel, ++share.count) {
            // The weight is the part of the window that covers this pixel. At double size, target
            // pixel 2 has its centre at 1.25 and the window 0.75 to 1.75, so pixels 0 and 1 get
            // 0.25 and 0.75. Dividing by the width keeps the sum at 1 where the bitmap's edge cuts
            // the window.
            const double covered = std::min(high, pixel + 1) - std::max(low, pixel);
            weights_.push_back(static_cast<float>(covered / (high - low)));
        }
        shares_.push_back(share);
    }
}

CBitmapScaler::CBitmapScaler(const CBitmapObject& source, const CArea& from, const CArea& to,
                             const RECT& visible, bool smooth)
    : source_(source),
      columns_(from.x, source.GetWidth(), to.x, visible.left, visible.right),
      rows_(from.y, source.GetHeight(), to.y, visible.top, visible.bottom) {
    // `GetWords` must test the same condition, because it finds no shares after this return.
    if (columns_.KeepsSize() && rows_.KeepsSize()) return;
    columns_.ComputeShares(smooth);
    rows_.ComputeShares(smooth);
}

// The pixels from `x` to `x + count - 1` and the row `y` must lie inside `GetCovered`, and `count`
// must be at least 1. Otherwise, the shares are read out of range.
const DWORD* CBitmapScaler::GetWords(int x, int y, int count, DWORD* buffer) {
    if (columns_.KeepsSize() && rows_.KeepsSize()) {
        return Platform::GetWords(source_, columns_.GetNearest(x), rows_.GetNearest(y), count,
                                  buffer);
    }

    const int left = columns_.GetShare(x).first;
    const auto& lastShare = columns_.GetShare(x + count - 1);
    const int width = lastShare.first + lastShare.count - left;
    AverageRows(left, width, rows_.GetShare(y));
    for (int i = 0; i < count; ++i) buffer[i] = AverageColumns(left, columns_.GetShare(x + i));
    return buffer;
}

void CBitmapScaler::AverageRows(int left, int width, const CScalerAxis::CShare& rows) {
    sourceWords_.resize(width);
    // `assign` also resets the sums of the previous row to 0.
    channels_.assign(std::size_t(width) * 4, 0.0F);
    for (int i = 0; i < rows.count; ++i) {
        ReadPixels(source_, left, rows.first + i, width, sourceWords_.data());
        const BYTE* const bytes = reinterpret_cast<const BYTE*>(sourceWords_.data());
        const float weight = rows_.GetWeights(rows)[i];
        for (std::size_t channel = 0; channel < channels_.size(); ++channel) {
            channels_[channel] += weight * bytes[channel];
        }
    }
}

DWORD CBitmapScaler::AverageColumns(int left, const CScalerAxis::CShare& columns) const {
    // Starting at 0.5 makes the final cast round to the nearest value: 127.6 becomes 128.1, then
    // 128.
    float sums[4] = {0.5F, 0.5F, 0.5F, 0.5F};
    const float* channels = &channels_[std::size_t(columns.first - left) * 4];
    const float* const weights = columns_.GetWeights(columns);
    for (int i = 0; i < columns.count; ++i) {
        for (int channel = 0; channel < 4; ++channel) sums[channel] += weights[i] * *channels++;
    }
    BYTE bytes[4];
    for (int channel = 0; channel < 4; ++channel) bytes[channel] = static_cast<BYTE>(sums[channel]);
    DWORD word;
    std::memcpy(&word, bytes, sizeof word);
    return word;
}

}  // namespace Platform
