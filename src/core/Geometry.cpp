#include "core/Geometry.h"

#include <algorithm>

namespace Orvel::Core {

namespace {

/// The extent of a rectangle along one axis.
struct CSpan {
    int start;
    int length;

    int GetEnd() const { return LimitToInt(0LL + start + length); }

    static CSpan Between(int start, int end) { return {start, LimitToInt(0LL + end - start)}; }

    CSpan Normalize() const { return length < 0 ? CSpan::Between(GetEnd(), start) : *this; }

    bool Covers(const CSpan& other) const {
        return start <= other.start && GetEnd() >= other.GetEnd();
    }

    /// Returns the rest of this span without the end that `other` covers, or the whole span if
    /// `other` covers neither end.
    CSpan Subtract(const CSpan& other) const {
        if (other.start <= start) {
            return other.GetEnd() > start ? Between(other.GetEnd(), GetEnd()) : *this;
        }
        const bool reachesEnd = other.GetEnd() >= GetEnd() && other.start < GetEnd();
        return reachesEnd ? Between(start, other.start) : *this;
    }

    CSpan Intersect(const CSpan& other) const {
        const int low = std::max(start, other.start);
        return Between(low, std::max(low, std::min(GetEnd(), other.GetEnd())));
    }
};

CSpan GetColumns(const C2DRectangle& rectangle) { return {rectangle.GetX(), rectangle.GetWidth()}; }

CSpan GetRows(const C2DRectangle& rectangle) { return {rectangle.GetY(), rectangle.GetHeight()}; }

C2DRectangle ToRectangle(const CSpan& columns, const CSpan& rows) {
    return {columns.start, rows.start, columns.length, rows.length};
}

}  // namespace

bool C2DPoint::IsInside(const C2DRectangle& rectangle) const {
    return GetX() >= rectangle.GetX() && GetX() < rectangle.GetRight() &&
           GetY() >= rectangle.GetY() && GetY() < rectangle.GetBottom();
}

C2DRectangle::C2DRectangle(const C2DPoint& firstCorner, const C2DPoint& lastCorner)
    : C2DRectangle(firstCorner.GetX(), firstCorner.GetY(),
                   LimitToInt(1LL + lastCorner.GetX() - firstCorner.GetX()),
                   LimitToInt(1LL + lastCorner.GetY() - firstCorner.GetY())) {}

void C2DRectangle::Normalize() {
    *this = ToRectangle(GetColumns(*this).Normalize(), GetRows(*this).Normalize());
}

void C2DRectangle::Subtract(const C2DRectangle& other) {
    const CSpan columns = GetColumns(*this);
    const CSpan rows = GetRows(*this);
    if (GetColumns(other).Covers(columns)) {
        *this = ToRectangle(columns, rows.Subtract(GetRows(other)));
    } else if (GetRows(other).Covers(rows)) {
        *this = ToRectangle(columns.Subtract(GetColumns(other)), rows);
    }
}

C2DRectangle Intersection(const C2DRectangle& a, const C2DRectangle& b) {
    return ToRectangle(GetColumns(a).Intersect(GetColumns(b)), GetRows(a).Intersect(GetRows(b)));
}

}  // namespace Orvel::Core
