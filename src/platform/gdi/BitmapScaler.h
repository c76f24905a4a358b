#pragma once

#include "platform/gdi/GdiObjects.h"

#include <vector>

namespace Platform {

/// A start and a length along one axis. Both may lie outside the bitmap.
struct CExtent {
    LONGLONG start;
    LONGLONG length;
};

struct CArea {
    CExtent x, y;
};

/// One axis of a scaled picture. Computes which source pixels contribute to each target pixel.
class CScalerAxis {
public:
    /// Adjacent source pixels with their weights, whose sum is 1.
    struct CShare {
        int first;
        int count;
        std::size_t firstWeight;
    };

    /// Covers the target pixels from `low` to `high` (exclusive) for which the source has pixels.
    CScalerAxis(const CExtent& source, int sourceSize, const CExtent& target, int low, int high);

    int GetFirst() const { return first_; }
    int GetEnd() const { return end_; }
    bool KeepsSize() const { return ratio_ == 1; }

    /// Returns the source pixel at the centre of the target pixel.
    int GetNearest(int target) const { return static_cast<int>(GetCenter(target)); }

    void ComputeShares(bool smooth);
    const CShare& GetShare(int target) const { return shares_[target - first_]; }
    const float* GetWeights(const CShare& share) const { return &weights_[share.firstWeight]; }

private:
    double GetCenter(int target) const {
        return source_.start + (double(target - target_.start) + 0.5) * ratio_;
    }

    const CExtent source_;
    const CExtent target_;
    /// The number of source pixels for each target pixel.
    const double ratio_;
    /// The part of the source that lies inside the bitmap.
    const double sourceLow_;
    const double sourceHigh_;
    int first_;
    int end_;

    std::vector<CShare> shares_;
    std::vector<float> weights_;
};

/// Scales a part of a bitmap to an area of another size. Smooth scaling averages pixels to shrink
/// the picture, and interpolates between them to enlarge it. Otherwise, the nearest pixels are
/// used.
class CBitmapScaler {
public:
    CBitmapScaler(const CBitmapObject& source, const CArea& from, const CArea& to,
                  const RECT& visible, bool smooth);

    /// Returns the visible target pixels for which the source has pixels.
    RECT GetCovered() const {
        return {columns_.GetFirst(), rows_.GetFirst(), columns_.GetEnd(), rows_.GetEnd()};
    }

    /// Writes scaled pixels to the buffer and returns it. At 1:1, may return the source's own
    /// pixels instead.
    const DWORD* GetWords(int x, int y, int count, DWORD* buffer);

private:
    void AverageRows(int left, int width, const CScalerAxis::CShare& rows);
    DWORD AverageColumns(int left, const CScalerAxis::CShare& columns) const;

    const CBitmapObject& source_;
    CScalerAxis columns_;
    CScalerAxis rows_;
    std::vector<DWORD> sourceWords_;
    /// Four channels for each source column, already averaged over the rows.
    std::vector<float> channels_;
};

}  // namespace Platform
