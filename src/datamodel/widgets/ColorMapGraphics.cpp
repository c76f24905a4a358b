/*
 * Paints a surface as a colour map, and a parameter's range as a colour scale. Both drawers
 * compute a bitmap of samples and stretch it over their bounds, so the number of samples need not
 * match the number of pixels. For the map, evenly spaced view positions become x and y values, the
 * surface gives z, and the view position of z selects the colour. The scale turns each position
 * into a value and colours it by its share of the parameter's range. A change in the viewer or the
 * configuration only invalidates the drawing; the next Draw computes the bitmap again.
 */
#include "datamodel/widgets/ColorMapGraphics.h"

#include "core/Numbers.h"
#include "datamodel/objects/ParamInfo.h"
#include "datamodel/widgets/GraphPixels.h"
#include "graphics/Pixels32.h"
#include "math/Function.h"

#include <vector>

namespace Orvel::DataModel::GUIWidgets {

using Core::C2DSize;

namespace {

DWORD GetPixel(const Graphics::CHSVColorScale& colors, double position) {
    Graphics::CColor color;
    colors.GetColorAt(position, color);
    // Packs the colour as alpha, red, green and blue from the highest byte down, with full alpha.
    // Red 255, green 128 and blue 0 give 0xFFFF8000.
    return 0xFF000000u | DWORD{color.GetRed()} << 16 | DWORD{color.GetGreen()} << 8 |
           DWORD{color.GetBlue()};
}

/// Returns whether the axis has discrete positions that each get a band of the same width. On a
/// zoomed axis, each pixel shows the nearest position instead, so that the picture matches the
/// grid.
bool HasBands(const Controls::IParamViewerConfig& config) {
    // A count of -1 marks an axis without discrete positions.
    return config.GetPositionsCount() != -1 && config.GetZoom() == 1.0;
}

/// Returns the values at equal distances along an axis, from its start to its end.
std::vector<double> GetAxisValues(const Controls::IParamViewerConfig& config, int count) {
    std::vector<double> values(count);
    // Needs a count of at least 2, because it divides by count - 1; Draw makes sure of that. Five
    // values lie at the positions 0, 0.25, 0.5, 0.75 and 1.
    for (int i = 0; i < count; ++i) values[i] = config.ViewPositionToValue(i / (count - 1.0));
    return values;
}

}  // namespace

CGUISurfaceColorMapDrawer::CGUISurfaceColorMapDrawer(Controls::ISurfaceViewer& viewer)
    : viewer_(viewer),
      extraPixels_(*this, viewer.GetXConfig(), viewer.GetYConfig()),
      viewerChanged_(viewer.GetChangedEventProvider(), this,
                     &CGUISurfaceColorMapDrawer::Invalidate) {}

int CGUISurfaceColorMapDrawer::GetSamplesCount(const Controls::IParamViewerConfig& config,
                                               int length) const {
    // With bands, one sample per position is enough, since stretching the bitmap makes the bands
    // equally wide. Otherwise the rate decides: 300 pixels at a rate of 0.5 give 150 samples.
    return HasBands(config) ? config.GetPositionsCount()
                            : Core::LimitToInt(static_cast<float>(length) * sampleRate_);
}

void CGUISurfaceColorMapDrawer::FillImage(int width, int height) {
    image_.SetSize({width, height});
    const std::span<DWORD> pixels = Graphics::GetPixels32(image_.GetHandle());
    if (pixels.empty()) return;
    const Math::IBinaryFunction& surface = viewer_.GetSurface().GetValue();
    const std::vector<double> xValues = GetAxisValues(viewer_.GetXConfig(), width);
    std::size_t next = 0;
    // Rows are written from the bottom of the bitmap upwards, so the start of the y axis comes
    // first and needs no reversal. The x values are the same for each row and are computed just
    // once.
    for (const double y : GetAxisValues(viewer_.GetYConfig(), height)) {
        for (const double x : xValues) {
            const double z = surface.GetValue(x, y);
            pixels[next++] = GetPixel(colors_, viewer_.GetZConfig().ValueToViewPosition(z, true));
        }
    }
}

void CGUISurfaceColorMapDrawer::Draw(Graphics::IDrawSurface& surface,
                                     const Graphics::ISimple2DRegion* /*area*/) {
    constexpr long long kMaxInMap = 1 << 24;
    const int width = GetSamplesCount(viewer_.GetXConfig(), GetSize().GetWidth());
    const int height = GetSamplesCount(viewer_.GetYConfig(), GetSize().GetHeight());
    // Limits each side and also the product, which is computed as long long so that it cannot
    // overflow an int. The limit of 1 << 24 samples equals 4096 by 4096.
    if (std::max(width, height) > kMaxSamples || 1LL * width * height > kMaxInMap) return;
    // With fewer than two samples on an axis, the previous picture is drawn again.
    if (width > 1 && height > 1) FillImage(width, height);
    surface.DrawBitmapStretched(image_, {{}, image_.GetSize()}, GetBounds());
}

CColorScaleGraphics::CColorScaleGraphics(Controls::IParamViewerConfig& config)
    : config_(config),
      configChanged_(config.GetChangedEventProvider(), this, &CColorScaleGraphics::Invalidate) {}

void CColorScaleGraphics::SetLowColor(const Graphics::CColor& color) {
    colors_.SetLowColor(color);
    Invalidate();
}

void CColorScaleGraphics::SetHighColor(const Graphics::CColor& color) {
    colors_.SetHighColor(color);
    Invalidate();
}

void CColorScaleGraphics::SetVertical() { Set(vertical_, true); }

void CColorScaleGraphics::Draw(Graphics::IDrawSurface& surface,
                               const Graphics::ISimple2DRegion* /*area*/) {
    surface.IntersectClip(GetBounds());
    const int length = GetSize()[vertical_];
    const int count = HasBands(config_) ? config_.GetPositionsCount() : length;
    if (length < 1 || length > kMaxSamples || count < 1 || count > kMaxSamples) return;

    // The strip is one pixel thick, and stretching it fills the breadth of the widget. Index 0 is
    // the width and index 1 the height, so `vertical_` selects the side that runs along the axis.
    C2DSize size(1, 1);
    size[vertical_] = length;
    strip_.SetSize(size);
    const std::span<DWORD> pixels = Graphics::GetPixels32(strip_.GetHandle());
    const double min = config_.GetParamInfo().GetMin();
    const double range = config_.GetParamInfo().GetMax() - min;
    for (std::size_t i = 0; i < pixels.size(); ++i) {
        // The bottom row of a bitmap comes first, so a vertical strip also begins with the axis's
        // start.
        const auto band = static_cast<double>(i * count / length);
        // The whole-number division above gives equal bands: with 10 pixels and 4 positions,
        // pixels 0 to 2 get band 0, 3 and 4 band 1, 5 to 7 band 2, and 8 and 9 band 3. These bands
        // lie at the positions 0, 1/3, 2/3 and 1. Without bands, count equals length and each
        // pixel has its own position.
        const double position = count > 1 ? band / (count - 1.0) : 0.0;
        const double offset = config_.ViewPositionToValue(position) - min;
        // In a range from 20 to 120, the value 45 gives 0.25. A single position or an empty range
        // gives 0 instead of a division by zero.
        const double part = count > 1 && range != 0.0 ? offset / range : 0.0;
        pixels[i] = GetPixel(colors_, Controls::ClipPosition(part));
    }
    surface.DrawBitmapStretched(strip_, {{}, size}, GetBounds());
}

}  // namespace Orvel::DataModel::GUIWidgets
