#pragma once

#include "platform/gdi/GdiObjects.h"

#include <vector>

namespace Platform {

/// A start and a length along one axis, not cut to any bitmap.
struct CExtent {
    LONGLONG start;
    LONGLONG length;
};

struct CArea {
    CExtent x, y;
};

/// One axis of a scaled picture: which source pixels show in each target pixel.
class CScalerAxis {
public:
    /// Source pixels in a row, each with its weight; together these are 1.
    struct CShare {
        int first;
        int count;
        std::size_t firstWeight;
    };

    /// Covers what lies from `low` to before `high` in the target, as far as the source reaches.
    CScalerAxis(const CExtent& source, int sourceSize, const CExtent& target, int low, int high);

    int GetFirst() const { return first_; }
    int GetEnd() const { return end_; }
    bool KeepsSize() const { return ratio_ == 1; }

    /// The source pixel in the middle of the target pixel.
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
    /// Source pixels for each target pixel.
    const double ratio_;
    /// What the bitmap has of the source.
    const double sourceLow_;
    const double sourceHigh_;
    int first_;
    int end_;

    std::vector<CShare> shares_;
    std::vector<float> weights_;
};

/// Part of a bitmap as it looks in an area of another size. Smooth pictures are averaged where they
/// shrink and blurred where they grow; others show the nearest pixels.
class CBitmapScaler {
public:
    CBitmapScaler(const CBitmapObject& source, const CArea& from, const CArea& to,
                  const RECT& visible, bool smooth);

    /// The visible pixels that the source reaches.
    RECT GetCovered() const {
        return {columns_.GetFirst(), rows_.GetFirst(), columns_.GetEnd(), rows_.GetEnd()};
    }

    /// In the buffer, or in the source when that shows unchanged.
    const DWORD* GetWords(int x, int y, int count, DWORD* buffer);

private:
    void AverageRows(int left, int width, const CScalerAxis::CShare& rows);
    DWORD AverageColumns(int left, const CScalerAxis::CShare& columns) const;

    const CBitmapObject& source_;
    CScalerAxis columns_;
    CScalerAxis rows_;
    std::vector<DWORD> sourceWords_;
    /// Four for each source column, already averaged over the rows.
    std::vector<float> channels_;
};

}  // namespace Platform
