/*
 * Paints a widget from a stored picture and redraws only the parts of it that are out of date.
 * `Invalidate` collects these parts in a region; `Paint` redraws where this region meets the area
 * to be painted, takes that part out of it, and copies the area to the screen. The picture is
 * created at the first painting that needs it, and then the whole of it counts as out of date.
 */
#include "gui/PaintBuffer.h"

#include "graphics/DrawSurface.h"
#include "graphics/Rectangle.h"

namespace Orvel::GUI {

using Graphics::IDrawSurface;

namespace {

// `CombineRgn` needs a destination region that already exists.
CRegionHandle CreateEmptyRegion() { return CRegionHandle(CreateRectRgn(0, 0, 0, 0)); }

/// Calls `draw` while the surface is clipped to the region.
void DrawClipped(IDrawSurface& surface, HRGN region, const CPaintBuffer::CDraw& draw) {
    if (Graphics::IsRegionEmpty(region)) return;
    const Core::C2DPoint origin = surface.GetOrigin();
    // Clip regions are in device coordinates, so a copy is moved by the origin. `region` itself
    // stays in widget coordinates for `draw`.
    const CRegionHandle clip = CreateEmptyRegion();
    CombineRgn(clip.Get(), region, nullptr, RGN_COPY);
    OffsetRgn(clip.Get(), origin.GetX(), origin.GetY());
    surface.SaveState();
    ExtSelectClipRgn(surface.GetDC(), clip.Get(), RGN_AND);
    draw(surface, Graphics::CSimple2DRegion(region, Core::kBorrowed));
    surface.RestoreState();
}

}  // namespace

void CPaintBuffer::SetMode(IWidget::EBufferingMode mode) {
    if (mode != mode_) Drop();
    mode_ = mode;
}

void CPaintBuffer::Invalidate(const Core::C2DRectangle& rectangle) {
    if (rectangle.GetSize().IsEmpty()) return;
    const RECT rect = Graphics::ToRect(rectangle);
    const CRegionHandle added(CreateRectRgn(rect.left, rect.top, rect.right, rect.bottom));
    CombineRgn(invalid_.Get(), invalid_.Get(), added.Get(), RGN_OR);
    // Painting many small parts would take longer than painting their bounding box.
    constexpr std::size_t kMaxParts = 100;
    if (GetRegionData(invalid_.Get()).size() <= kMaxParts) return;
    RECT box;
    GetRgnBox(invalid_.Get(), &box);
    invalid_ = CRegionHandle(CreateRectRgn(box.left, box.top, box.right, box.bottom));
}

void CPaintBuffer::Drop() {
    offscreen_.reset();
    bitmap_.reset();
}

void CPaintBuffer::Paint(IDrawSurface& screen, HRGN region, const Core::C2DSize& size,
                         const CDraw& draw) {
    // Clear the area first, or the old picture would remain where `draw` paints nothing opaque.
    const CDraw drawAnew = [&](IDrawSurface& surface, const Graphics::ISimple2DRegion& area) {
        surface.SetBackgroundColor({0, 0, 0});
        surface.FillRectangle(area.GetBoundingBox());
        draw(surface, area);
    };
    // Without buffering, or if the widget is larger than any bitmap can be, draw directly.
    const auto picture = CreateSurface(screen, size);
    if (!picture) return DrawClipped(screen, region, drawAnew);

    const CRegionHandle drawn = CreateEmptyRegion();
    CombineRgn(drawn.Get(), invalid_.Get(), region, RGN_AND);
    // Taken out before drawing, so that an area invalidated by `draw` itself is kept for the next
    // painting. With x from 0 to 100 invalid and 50 to 200 requested, 50 to 100 is drawn and 0 to
    // 50 stays.
    CombineRgn(invalid_.Get(), invalid_.Get(), region, RGN_DIFF);
    DrawClipped(*picture, drawn.Get(), drawAnew);
    DrawClipped(screen, region, [&](IDrawSurface& surface, const auto&) {
        surface.CopySurface(*picture, {}, {}, size);
    });
}

std::unique_ptr<IDrawSurface> CPaintBuffer::CreateSurface(IDrawSurface& screen,
                                                          const Core::C2DSize& size) {
    // An existing picture is used without a look at its size, so the caller must `Drop` it when
    // the size of the widget changes.
    if (!offscreen_ && !bitmap_) {
        if (mode_ == IWidget::kDeviceBuffer) {
            offscreen_ = std::make_unique<Graphics::CDDBOffscreen>(size, &screen);
        }
        if (mode_ == IWidget::kBitmapBuffer) {
            bitmap_ = std::make_unique<Graphics::CDIBBitmap>(size, 32);
        }
        Invalidate({{}, size});
    }
    if (offscreen_) return offscreen_->CreateSurface(&screen);
    return bitmap_ ? bitmap_->CreateSurface(&screen) : nullptr;
}

}  // namespace Orvel::GUI
