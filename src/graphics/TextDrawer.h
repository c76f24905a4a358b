#pragma once

#include "core/Listener.h"
#include "core/Value.h"
#include "core/system/AliveMark.h"
#include "graphics/Font.h"
#include "graphics/GraphicsBase.h"
#include "graphics/TextFormat.h"

#include <memory>

namespace Orvel::Graphics {

/// Returns the size of a text that is laid out in this width. A null font means the platform's
/// default.
Core::C2DSize MeasureText(const char* text, const CTextFormat& format, int width,
                          const IFont* font);

/// Shows an observable text, which must outlive the drawer. By default the drawer has the size of
/// its text. Text and background are black at first: set a colour, or make the background
/// transparent.
class CTextDrawer : public C2DGraphicsBase {
public:
    explicit CTextDrawer(Core::TIConstValue<const char*>& text);

    /// Copies the font.
    void SetFont(const IFont& font);
    void SetTextFormat(const CTextFormat& format);
    const CTextFormat& GetTextFormat() const { return format_; }
    void SetColor(const CColor& color) { Set(color_, color); }
    const CColor& GetColor() const { return color_; }
    void SetBackgroundColor(const CColor& color) { Set(backgroundColor_, color); }
    void SetTransparentBackground(bool transparent) { Set(transparent_, transparent); }

    /// Chooses whether the width and the height follow the text. If not, `SetSize` sets them.
    void SetAutoSize(bool width, bool height);
    void EnableAutoSize() { SetAutoSize(true, true); }
    /// If true, an empty text gets a square of the line's height, so that it can still be clicked.
    void KeepSizeWhenEmpty(bool keepsSize);
    Core::C2DSize ComputeTextSize(int width) const;
    /// May also change an automatic height, since the new width can change the line breaks.
    void SetSize(const Core::C2DSize& size) override;

    void Draw(IDrawSurface& surface, const ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& /*point*/) const override { return true; }
    bool IsTransparent() const override { return transparent_; }

private:
    /// Repaints the text and updates its size after a change of the text or its layout.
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
    bool keepsSizeWhenEmpty_ = false;
    System::CAliveMark alive_;
    Core::TListener<CTextDrawer> textChanged_{text_.GetValueChangedEventProvider(), this,
                                              &CTextDrawer::ShowChange};
};

}  // namespace Orvel::Graphics
