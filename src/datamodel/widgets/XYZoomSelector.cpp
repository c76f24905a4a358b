#include "datamodel/widgets/XYZoomSelector.h"

#include "core/Numbers.h"
#include "graphics/DrawSurface.h"

#include <algorithm>
#include <utility>

namespace Orvel::DataModel::GUIWidgets {

using Core::C2DPoint;
using Core::C2DRectangle;
using Core::LimitToInt;

void CGUIXYZoomSelectorGraphics::SetSelection(const C2DRectangle& selection) {
    if (selection == selection_) return;
    InvalidateRect(std::exchange(selection_, selection));
    InvalidateRect(selection);
}

void CGUIXYZoomSelectorGraphics::Draw(Graphics::IDrawSurface& surface,
                                      const Graphics::ISimple2DRegion*) {
    if (selection_.GetSize().IsEmpty()) return;
    surface.SetTransparentBackground(true);
    surface.SetColor(color_);
    surface.SetPenStyle(0);
    surface.DrawRectangle(selection_);
}

namespace {

/// The visible part of one axis, in pixels of the pad.
class CAxisView {
public:
    /// `runsDown` is true for the vertical axis, whose pixels are counted from the top, but whose
    /// values rise upwards.
    CAxisView(const Controls::IParamViewerConfig& config, int length, bool runsDown)
        : length_(length),
          runsDown_(runsDown),
          zoom_(config.GetZoom()),
          hidden_((zoom_ - 1.0) * (runsDown ? 1.0 - config.GetOffset() : config.GetOffset())) {}

    /// Limits one end of a selection to the pixels of the parameter's range.
    int Limit(int pixel) const {
        const int first = LimitToInt(-hidden_ * (length_ - 1.0) + 0.5);
        const int last = LimitToInt((zoom_ - hidden_) * (length_ - 1.0) + 0.5);
        return std::min(std::max(pixel, first), last);
    }
    /// Returns the zoom at which the pixels fill the pad. Very few pixels keep the zoom: the user
    /// only clicked, or dragged along the other axis, and the pointer slipped.
    double GetZoomOf(int pixels) const {
        constexpr int kMaxSlip = 3;
        return pixels > 1 + kMaxSlip ? zoom_ * length_ / pixels : zoom_;
    }
    /// Returns where the middle of the pixels is, as a fraction of the whole range.
    double GetShare(int first, int pixels) const {
        const double middle = first + pixels * 0.5;
        const double share = (middle / (length_ - 1.0) + hidden_) / zoom_;
        return runsDown_ ? 1.0 - share : share;
    }

private:
    const int length_;
    const bool runsDown_;
    const double zoom_;
    const double hidden_;  // hidden part before the first pixel, in lengths of the pad
};

/// Scrolls the axis so that `share`, a fraction of the whole range, is in the middle. Without a
/// zoom, there is nothing to scroll.
void Center(CZoomAxis& axis, double share) {
    const double zoom = axis.zoom.GetControlledParam().GetValue();
    if (zoom == 1.0) return;
    axis.offset.GetControlledParam().SetValue((zoom * share - 0.5) / (zoom - 1.0));
}

}  // namespace

void CGUIXYZoomSelectorMouseControl::Reset() {
    alive_.WhileAlive([&] { x_.zoom.ResetToDefault(); }, [&] { y_.zoom.ResetToDefault(); },
                      [&] { x_.offset.ResetToDefault(); }, [&] { y_.offset.ResetToDefault(); });
}

void CGUIXYZoomSelectorMouseControl::Select(const C2DPoint& end) {
    const auto [left, right] = std::minmax({start_.GetX(), end.GetX()});
    const auto [top, bottom] = std::minmax({start_.GetY(), end.GetY()});
    graphics_.SetSelection({C2DPoint(left, top), C2DPoint(right, bottom)});
}

void CGUIXYZoomSelectorMouseControl::ZoomTo(const C2DPoint& end) {
    const Core::C2DSize size = graphics_.GetSize();
    if (size.GetWidth() < 2 || size.GetHeight() < 2) return;

    const CAxisView x(x_.axis, size.GetWidth(), false);
    const CAxisView y(y_.axis, size.GetHeight(), true);
    Select({x.Limit(end.GetX()), y.Limit(end.GetY())});
    const C2DRectangle selection = graphics_.GetSelection();
    alive_.WhileAlive(
        [&] { x_.zoom.GetControlledParam().SetValue(x.GetZoomOf(selection.GetWidth())); },
        [&] { y_.zoom.GetControlledParam().SetValue(y.GetZoomOf(selection.GetHeight())); },
        [&] { Center(x_, x.GetShare(selection.GetX(), selection.GetWidth())); },
        [&] { Center(y_, y.GetShare(selection.GetY(), selection.GetHeight())); });
}

void CGUIXYZoomSelectorMouseControl::OnLeftButtonDown(const GUI::IMouseEvent& event) {
    const bool resets = event.IsModifierPressed(GUI::EModifierKey::kAlt);
    alive_.WhileAlive([&] { Hold(CGesture::kLeftButton); },
                      [&] {
                          if (resets) return Reset();
                          dragging_ = true;
                          start_ = event.GetPosition();
                          Select(start_);
                      },
                      [&] {
                          if (resets) Release(CGesture::kLeftButton);
                      },
                      [&] { CMouseTarget::OnLeftButtonDown(event); });
}

void CGUIXYZoomSelectorMouseControl::OnLeftButtonUp(const GUI::IMouseEvent& event) {
    if (!std::exchange(dragging_, false)) return CMouseTarget::OnLeftButtonUp(event);
    alive_.WhileAlive([&] { Hold(CGesture::kLeftButton); },  // other code may have ended it
                      [&] { ZoomTo(event.GetPosition()); }, [&] { Release(CGesture::kLeftButton); },
                      [&] {
                          graphics_.SetSelection({event.GetPosition(), Core::C2DSize()});
                      },
                      [&] { CMouseTarget::OnLeftButtonUp(event); });
}

void CGUIXYZoomSelectorMouseControl::OnRightButtonDown(const GUI::IMouseEvent&) {
    Hold(CGesture::kRightButton);
}

void CGUIXYZoomSelectorMouseControl::OnRightButtonUp(const GUI::IMouseEvent&) {
    alive_.WhileAlive([&] { Hold(CGesture::kRightButton); }, [&] { Reset(); },
                      [&] { Release(CGesture::kRightButton); });
}

void CGUIXYZoomSelectorMouseControl::OnMouseDrag(const GUI::IMouseEvent& event) {
    if (dragging_) Select(event.GetPosition());
    OnMouseMove(event);
}

}  // namespace Orvel::DataModel::GUIWidgets
