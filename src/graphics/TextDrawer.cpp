#include "graphics/TextDrawer.h"

#include "graphics/DrawSurface.h"
#include "graphics/FontManager.h"
#include "graphics/GdiBitmap.h"

#include <algorithm>

namespace Orvel::Graphics {

Core::C2DSize MeasureText(const char* text, const CTextFormat& format, int width,
                          const IFont* font) {
    const CDIBBitmap bitmap({2, 2}, 32);
    const std::unique_ptr<IDrawSurface> surface = bitmap.CreateSurface(nullptr);
    if (!surface) return {};
    if (font) surface->SetFont(*font);
    return surface->GetTextRectangle(text, format, width);
}

CTextDrawer::CTextDrawer(Core::TIConstValue<const char*>& text)
    : text_(text), font_(GetDefaultFont().Clone()) {
    UpdateSize();
}

void CTextDrawer::SetFont(const IFont& font) {
    // `font` may be `*font_`, so clone it before replacing `font_`.
    font_ = font.Clone();
    ShowChange();
}

void CTextDrawer::SetTextFormat(const CTextFormat& format) {
    format_ = format;
    ShowChange();
}

void CTextDrawer::SetAutoSize(bool width, bool height) {
    if (width == autoWidth_ && height == autoHeight_) return;
    autoWidth_ = width;
    autoHeight_ = height;
    UpdateSize();
}

void CTextDrawer::SetSize(const Core::C2DSize& size) {
    const bool mayBreak = !autoWidth_ && autoHeight_ && size.GetWidth() != GetSize().GetWidth();
    alive_.WhileAlive([&] { C2DGraphicsBase::SetSize(size); },
                      [&] {
                          if (mayBreak) UpdateSize();
                      });
}

void CTextDrawer::KeepSizeWhenEmpty(bool keepsSize) {
    keepsSizeWhenEmpty_ = keepsSize;
    UpdateSize();
}

Core::C2DSize CTextDrawer::ComputeTextSize(int width) const {
    const Core::C2DSize size = MeasureText(text_.GetValue(), format_, width, font_.get());
    if (!keepsSizeWhenEmpty_ || !size.IsEmpty()) return size;
    const int side = std::max(size.GetWidth(), size.GetHeight());
    return {side, side};
}

void CTextDrawer::Draw(IDrawSurface& surface, const ISimple2DRegion*) {
    surface.SaveState();
    surface.SetColor(color_);
    surface.SetTransparentBackground(transparent_);
    surface.SetFont(*font_);
    if (!transparent_) {
        surface.SetBackgroundColor(backgroundColor_);
        surface.FillRectangle(GetBounds());
    }
    surface.DrawTextInRectangle(text_.GetValue(), GetBounds(), format_);
    surface.RestoreState();
}

void CTextDrawer::ShowChange() {
    // A listener may destroy the drawer.
    const std::weak_ptr<void> alive = alive_.Watch();
    Invalidate();
    if (!alive.expired()) UpdateSize();
}

void CTextDrawer::UpdateSize() {
    if (!autoWidth_ && !autoHeight_) return;
    const Core::C2DSize measured = ComputeTextSize(autoWidth_ ? 0 : GetSize().GetWidth());
    SetSize({autoWidth_ ? measured.GetWidth() : GetSize().GetWidth(),
             autoHeight_ ? measured.GetHeight() : GetSize().GetHeight()});
}

}  // namespace Orvel::Graphics
