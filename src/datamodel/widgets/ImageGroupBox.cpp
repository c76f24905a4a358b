/*
 * Draws a frame from nine pictures and tests points against it. `PlacePieces` derives a corner and
 * a size for each piece from the size of the frame and the natural sizes of the pictures. `Draw`
 * and `HitTest` rely on these stored places and shift the origin or the point to each piece.
 * Setting a picture only invalidates the frame and leaves the old layout in place.
 */
#include "datamodel/widgets/ImageGroupBox.h"

#include "core/Numbers.h"
#include "graphics/DrawSurface.h"
#include "graphics/Region.h"

#include <algorithm>
#include <optional>

namespace Orvel::DataModel::GUIWidgets {

using Core::C2DPoint;
using Core::C2DSize;
using Graphics::CImageGraphics;

void CImageGroupBoxGraphics::SetImage(int piece, const Graphics::ISharedImage& image,
                                      const Graphics::ISharedBitmap* mask) {
    // `at` throws `std::out_of_range` for a number that is no piece, before anything has changed.
    pieces_.at(piece).picture.SetImage(image, mask);
    Invalidate();
}

void CImageGroupBoxGraphics::SetAlphaImage(int piece, const Graphics::ISharedImage& image,
                                           const Graphics::ISharedBitmap* mask) {
    pieces_.at(piece).picture.SetAlphaImage(image, mask);
    Invalidate();
}

void CImageGroupBoxGraphics::SetFillMode(int mode) {
    // Relies on the order of `EPiece`, where the corners come before `kTop`. Corners are laid out
    // at their natural size and have nothing to fill.
    for (int piece = kTop; piece <= kCenter; ++piece) pieces_[piece].picture.SetMode(mode);
    Invalidate();
}

void CImageGroupBoxGraphics::SetSize(const C2DSize& size) {
    C2DGraphicsBase::SetSize(size);
    // Must follow the call of the base class, because the layout reads the new size from
    // `GetSize`.
    PlacePieces();
}

void CImageGroupBoxGraphics::PlacePieces() {
    const C2DSize whole = GetSize();
    const auto natural = [this](int piece) { return pieces_[piece].picture.GetImageSize(); };
    const auto place = [this](int piece, const C2DPoint& corner, const C2DSize& size) {
        pieces_[piece].place = corner;
        pieces_[piece].picture.SetSize(size);
    };
    // Returns the length between two other pieces along an axis.
    const auto between = [&](int axis, int first, int last) {
        // `0LL` makes the sum 64 bits wide, so that it cannot overflow an int. A frame of 200 with
        // corners of 30 and 40 leaves 130, while a frame of 50 would leave -20, which becomes 0.
        return Core::LimitToInt(
            std::max(0LL, 0LL + whole[axis] - natural(first)[axis] - natural(last)[axis]));
    };
    const auto columns = [&](int left, int right) { return between(0, left, right); };
    const auto rows = [&](int top, int bottom) { return between(1, top, bottom); };
    const auto fromRight = [&](int piece) { return whole.GetWidth() - natural(piece).GetWidth(); };
    const auto fromBottom = [&](int piece) {
        return whole.GetHeight() - natural(piece).GetHeight();
    };

    place(kTopLeft, {0, 0}, natural(kTopLeft));
    place(kTopRight, {fromRight(kTopRight), 0}, natural(kTopRight));
    place(kBottomLeft, {0, fromBottom(kBottomLeft)}, natural(kBottomLeft));
    place(kBottomRight, {fromRight(kBottomRight), fromBottom(kBottomRight)}, natural(kBottomRight));

    // An edge starts where its first corner ends and keeps its natural thickness. Only its length
    // is adapted.
    place(kTop, {natural(kTopLeft).GetWidth(), 0},
          {columns(kTopLeft, kTopRight), natural(kTop).GetHeight()});
    place(kLeft, {0, natural(kTopLeft).GetHeight()},
          {natural(kLeft).GetWidth(), rows(kTopLeft, kBottomLeft)});
    place(kRight, {fromRight(kRight), natural(kTopRight).GetHeight()},
          {natural(kRight).GetWidth(), rows(kTopRight, kBottomRight)});
    place(kBottom, {natural(kBottomLeft).GetWidth(), fromBottom(kBottom)},
          {columns(kBottomLeft, kBottomRight), natural(kBottom).GetHeight()});
    // The centre is bounded by the edges, not by the corners. Where corners are thicker than
    // edges, it overlaps them and, as the last piece, is drawn on top.
    place(kCenter, {natural(kLeft).GetWidth(), natural(kTop).GetHeight()},
          {columns(kLeft, kRight), rows(kTop, kBottom)});
}

void CImageGroupBoxGraphics::Draw(Graphics::IDrawSurface& surface,
                                  const Graphics::ISimple2DRegion* area) {
    // Declared outside the next expression, so that the region `painted` may refer to lives until
    // the loop ends.
    std::optional<Graphics::CSimple2DRegion> whole;
    const Graphics::ISimple2DRegion& painted = area ? *area : whole.emplace(GetBounds());
    for (CPiece& piece : pieces_) {
        const auto part = Graphics::CutRegion(painted, {piece.place, piece.picture.GetSize()});
        if (part->IsEmpty()) continue;
        surface.OffsetOrigin(piece.place);
        piece.picture.Draw(surface, part.get());
        // Undoes the shift, since offsets add up and the next place is also counted from the
        // corner of the frame.
        surface.OffsetOrigin(C2DPoint() - piece.place);
    }
}

bool CImageGroupBoxGraphics::HitTest(const C2DPoint& point) const {
    return std::ranges::any_of(pieces_, [&](const CPiece& piece) {
        // For a piece at (170, 0), the point (175, 4) is tested as (5, 4) in its picture.
        return point.IsInside({piece.place, piece.picture.GetSize()}) &&
               piece.picture.HitTest(point - piece.place);
    });
}

// One piece without a picture is enough, since it leaves a hole in the frame.
bool CImageGroupBoxGraphics::IsTransparent() const {
    return std::ranges::any_of(pieces_, [](const CPiece& piece) {
        return piece.picture.IsTransparent() || piece.picture.GetImageSize().IsEmpty();
    });
}

}  // namespace Orvel::DataModel::GUIWidgets
