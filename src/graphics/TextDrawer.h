#pragma once

#include "core/Listener.h"
#include "core/Value.h"
#include "core/system/AliveMark.h"
#include "graphics/Font.h"
#include "graphics/GraphicsBase.h"
#include "graphics/TextFormat.h"

#include <memory>

namespace Orvel::Graphics {

/// The size of a text that is laid out in that width. A null font is the platform's own.
Core::C2DSize MeasureText(const char* text, const CTextFormat& format, int width,
                          const IFont* font);

/// Shows an observable text, which must outlive it, and takes the text's size unless told
/// otherwise. A new one is black on black: owners choose the colours, or a transparent background.
class CTextDrawer : public C2DGraphicsBase {
public:
    explicit CTextDrawer(Core::TIConstValue<const char*>& text);

    /// Keeps a copy.
    void SetFont(const IFont& font);
    void SetTextFormat(const CTextFormat& format);
    const CTextFormat& GetTextFormat() const { return format_; }
    void SetColor(const CColor& color) { Set(color_, color); }
    const CColor& GetColor() const { return color_; }
    void SetBackgroundColor(const CColor& color) { Set(backgroundColor_, color); }
    void SetTransparentBackground(bool transparent) { Set(transparent_, transparent); }

    /// A side that is not automatic stays as the owner sets it.
    void SetAutoSize(bool width, bool height);
    void EnableAutoSize() { SetAutoSize(true, true); }
    /// An empty text takes a square as high as a line, where it can be clicked.
    void KeepSizeWhenEmpty(bool hasRoom);
    Core::C2DSize ComputeTextSize(int width) const;
    /// In another width the lines of a text may break elsewhere.
    void SetSize(const Core::C2DSize& size) override;

    void Draw(IDrawSurface& surface, const ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& /*point*/) const override { return true; }
    bool IsTransparent() const override { return transparent_; }

private:
    /// The text or its layout has changed, and may need another size.
    void ShowChange();
    void UpdateSize();

    Core::TIConstValue<const char*>& text_;
    std::unique_ptr<const IFont> font_;
    CTextFormat format_{
        .singleLine = true, .vertical = Core::Align::kVCenter, .horizontal = Core::Align::kHCenter};
    CColor color_;
    CColor backgroundColor_;
    bool transparent_ = false;
    bool autoWidth_ = true;
    bool autoHeight_ = true;
    bool hasRoomWhenEmpty_ = false;
    System::CAliveMark alive_;
    Core::TListener<CTextDrawer> textChanged_{text_.GetValueChangedEventProvider(), this,
                                              &CTextDrawer::ShowChange};
};

}  // namespace Orvel::Graphics
