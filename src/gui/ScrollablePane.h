#pragma once

#include "core/Listener.h"
#include "graphics/ColorDrawer.h"
#include "gui/Widget.h"

#include <optional>

namespace Orvel::GUI::Widgets {

/// Shows a widget that may be larger than the pane. In this case the pane has scroll bars, and the
/// mouse wheel, the arrow keys and the page keys scroll, too.
class CScrollablePane : public CWidget, protected CMouseTarget, protected CKeyboardTarget {
public:
    CScrollablePane();

    bool CreateInWidget(IWidget& parent) override;

    /// `content` is borrowed, may be destroyed at any time, and may be null for none. At first, its
    /// top left corner is visible.
    void SetContentWidget(IWidget* content);

    /// Sets how many pixels a line has, for scrolling by lines. The default is 1.
    void SetHorizontalLineStep(int step) { horizontal_.lineStep = step; }
    void SetVerticalLineStep(int step) { vertical_.lineStep = step; }
    bool HasHorizontalScrollBar() const { return HasBar(horizontal_); }
    bool HasVerticalScrollBar() const { return HasBar(vertical_); }

    void ScrollHorizontal(int lines) { ScrollLines(horizontal_, lines); }
    void ScrollVertical(int lines) { ScrollLines(vertical_, lines); }
    /// Scrolls up or down by as many lines as the pane has rows of pixels. This is one page only if
    /// a line has one pixel.
    void ScrollPage(bool down);

protected:
    Graphics::I2DGraphics* GetGraphics() const override { return &background_; }
    IMouseTarget& GetMouseTarget() override { return *this; }
    IKeyboardTarget& GetKeyboardTarget() override { return *this; }
    void ProcessMessage(INativeEvent& event) override;

private:
    struct CBar {
        int index;
        DWORD style;
        int lineStep = 1;
    };

    /// Adapts the scroll bars to the sizes of the content and of the pane.
    void UpdateScrollBars();
    bool HasBar(const CBar& bar) const;
    int GetScrolled(const CBar& bar) const;
    void SetRange(const CBar& bar, int content, int page);
    void ScrollLines(const CBar& bar, int lines);
    void ScrollTo(const CBar& bar, int position);
    void OnScrollRequest(const CBar& bar, WORD request);
    void PlaceContent();
    void OnContentDeleted();

    void OnMouseWheel(const IMouseWheelEvent& event) override;
    void OnKeyDown(const IKeyEvent& event) override;
    /// Accepts the arrow and page keys of the visible scroll bars.
    bool FilterKey(const IKeyEvent& event) override;

    mutable Graphics::CColorDrawer background_;
    CBar horizontal_;
    CBar vertical_;

    IWidget* content_ = nullptr;
    std::optional<Core::TListener<CScrollablePane>> contentSizeChanged_;
    std::optional<Core::TListener<CScrollablePane>> contentDeleted_;
};

}  // namespace Orvel::GUI::Widgets
