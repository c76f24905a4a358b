/*
 * Draws the values of a parameter as labels along a horizontal or vertical axis. Draw finds the
 * range of positions whose labels may touch the painted part, and DrawLabel converts each position
 * to a value and a place. One label object and one drawer serve all labels in turn. Changes of the
 * configuration, colour or font request a repaint.
 */
#include "datamodel/widgets/RulerGraphics.h"

#include "datamodel/widgets/AxisSteps.h"
#include "datamodel/widgets/GraphPixels.h"

namespace Orvel::DataModel::GUIWidgets {

CGUIRulerGraphics::CGUIRulerGraphics(Controls::IParamViewerConfig& config)
    : config_(config),
      configChanged_(config.GetChangedEventProvider(), this, &CGUIRulerGraphics::Invalidate) {
    labelDrawer_.SetTransparentBackground(true);
    // DrawLabel relies on the drawer's size to align and centre each text.
    labelDrawer_.EnableAutoSize();
}

void CGUIRulerGraphics::SetTextColor(const Graphics::CColor& color) {
    if (color == labelDrawer_.GetColor()) return;
    labelDrawer_.SetColor(color);
    Invalidate();
}

void CGUIRulerGraphics::SetTextFont(const Graphics::IFont& font) {
    labelDrawer_.SetFont(font);
    Invalidate();
}

void CGUIRulerGraphics::FitHeightToText() {
    const int height = labelDrawer_.GetSize().GetHeight();
    // Keeps the width, and leaves the size alone while the label has no height.
    if (height != 0) SetSize({GetSize().GetWidth(), height});
}

void CGUIRulerGraphics::DrawLabel(Graphics::IDrawSurface& surface, double position, double length) {
    // Set before the size is read, because the size depends on the text.
    label_.SetValue(config_.ViewPositionToValue(position));
    const Core::C2DSize label = labelDrawer_.GetSize();
    const int step = ToCoordinate<Core::C2DPoint>(position * length) + margin_;
    Core::C2DPoint place(step, 0);
    if (vertical_) {
        // Vertical rulers count from the bottom. With height 111 and margin 5 the length is 100,
        // so position 0 is at y = 105 and position 1 at y = 5, before centring.
        place = {GetSize().GetWidth() - label.GetWidth() - 1, GetSize().GetHeight() - 1 - step};
    }
    if (centered_) place[vertical_] -= label[vertical_] / 2;
    surface.OffsetOrigin(place);
    labelDrawer_.Draw(surface, nullptr);
    // Moves the origin back, or the offsets of successive labels would add up.
    place.Negate();
    surface.OffsetOrigin(place);
}

void CGUIRulerGraphics::Draw(Graphics::IDrawSurface& surface,
                             const Graphics::ISimple2DRegion* /*area*/) {
    surface.SetTransparentBackground(true);
    const double length = std::max(GetSize()[vertical_] - 2.0 * margin_ - 1.0, 0.0);
    const double count = config_.GetVisiblePositionsCount();
    const CAxisSteps steps(config_, count == -1.0 ? GetSize().GetWidth() : count, length);
    label_.GetInfo().Assign(config_.GetParamInfo());
    // Labels outside the painted part may reach into it, but none is longer than this.
    constexpr double kLongestLabel = 1000.0;
    const CPaintedPart painted(surface, vertical_, GetSize()[vertical_]);
    // Reverses DrawLabel's conversion: with length 2000, margin 5 and a part from 1505, this is
    // (1505 - 5 - 1000) / 2000 = 0.25.
    const double from = (painted.from - margin_ - kLongestLabel) / length;
    const double to = (painted.to - margin_ + kLongestLabel) / length;
    // Includes half a step more at each end, so that rounding does not remove the last label.
    const double more = steps.distance / 2.0;
    steps.ForEach(std::max(from, -more), std::min(to, 1.0 + more),
                  [&](double, double position) { DrawLabel(surface, position, length); });
}

}  // namespace Orvel::DataModel::GUIWidgets
