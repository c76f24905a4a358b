#pragma once

#include "core/Listener.h"
#include "graphics/ColorDrawer.h"
#include "gui/Widget.h"

#include <optional>

namespace Orvel::GUI::Widgets {

/// Shows a widget that may be larger than itself, with scroll bars when it is. The wheel, the
/// arrows and the page keys scroll too.
class CScrollablePane : public CWidget, protected CMouseTarget, protected CKeyboardTarget {
public:
    CScrollablePane();

    bool CreateInWidget(IWidget& parent) override;

    /// Borrowed; it may go at any time. Null for none. Starts at its top left corner.
    void SetContentWidget(IWidget* content);

    /// How many pixels a line has; 1 at first.
    void SetHorizontalLineStep(int step) { horizontal_.lineStep = step; }
    void SetVerticalLineStep(int step) { vertical_.lineStep = step; }
    bool HasHorizontalScrollBar() const { return HasBar(horizontal_); }
    bool HasVerticalScrollBar() const { return HasBar(vertical_); }

    void ScrollHorizontal(int lines) { ScrollLines(horizontal_, lines); }
    void ScrollVertical(int lines) { ScrollLines(vertical_, lines); }
    /// Moves by as many lines as the pane has pixels.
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

    /// Follows the sizes of the content and of the pane.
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
    /// Takes the keys of the bars that there are.
    bool FilterKey(const IKeyEvent& event) override;

    mutable Graphics::CColorDrawer background_;
    CBar horizontal_;
    CBar vertical_;

    IWidget* content_ = nullptr;
    std::optional<Core::TListener<CScrollablePane>> contentSizeChanged_;
    std::optional<Core::TListener<CScrollablePane>> contentDeleted_;
};

}  // namespace Orvel::GUI::Widgets
