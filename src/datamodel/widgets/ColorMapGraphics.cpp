#include "datamodel/widgets/ColorMapGraphics.h"

#include "core/Numbers.h"
#include "datamodel/objects/ParamInfo.h"
#include "datamodel/widgets/GraphPixels.h"
#include "graphics/Pixels32.h"

namespace Orvel::DataModel::GUIWidgets {

using Core::C2DSize;

namespace {

DWORD GetPixel(const Graphics::CHSVColorScale& colors, double position) {
    Graphics::CColor color;
    colors.GetColorAt(position, color);
    return 0xFF000000u | DWORD{color.GetRed()} << 16 | DWORD{color.GetGreen()} << 8 |
           DWORD{color.GetBlue()};
}

}  // namespace

CGUISurfaceColorMapDrawer::CGUISurfaceColorMapDrawer(Controls::ISurfaceViewer& viewer)
    : viewer_(viewer),
      extraPixels_(*this, viewer.GetXConfig(), viewer.GetYConfig()),
      viewerChanged_(viewer.GetChangedEventProvider(), this,
                     &CGUISurfaceColorMapDrawer::Invalidate) {}

int CGUISurfaceColorMapDrawer::GetSamplesCount(const Controls::IParamViewerConfig& config,
                                               int length) const {
    const double count = config.GetVisiblePositionsCount();
    return count == -1.0 ? Core::LimitToInt(static_cast<float>(length) * sampleRate_)
                         : Core::LimitToInt(count + 0.5);
}

void CGUISurfaceColorMapDrawer::FillImage(int width, int height) {
    image_.SetSize({width, height});
    const std::span<DWORD> pixels = Graphics::GetPixels32(image_.GetHandle());
    if (pixels.empty()) return;
    std::size_t next = 0;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const double z = viewer_.GetZPosition(x / (width - 1.0), y / (height - 1.0), true);
            pixels[next++] = GetPixel(colors_, z);
        }
    }
}

void CGUISurfaceColorMapDrawer::Draw(Graphics::IDrawSurface& surface,
                                     const Graphics::ISimple2DRegion* /*area*/) {
    constexpr long long kMostInMap = 1 << 24;
    const int width = GetSamplesCount(viewer_.GetXConfig(), GetSize().GetWidth());
    const int height = GetSamplesCount(viewer_.GetYConfig(), GetSize().GetHeight());
    if (std::max(width, height) > kMostSamples || 1LL * width * height > kMostInMap) return;
    // With fewer samples the last picture stays.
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
    const int count = config_.GetPositionsCount() == -1 ? length : config_.GetPositionsCount();
    if (length < 1 || length > kMostSamples || count < 1 || count > kMostSamples) return;

    C2DSize size(1, 1);
    size[vertical_] = length;
    strip_.SetSize(size);
    const std::span<DWORD> pixels = Graphics::GetPixels32(strip_.GetHandle());
    const double min = config_.GetParamInfo().GetMin();
    const double range = config_.GetParamInfo().GetMax() - min;
    for (std::size_t i = 0; i < pixels.size(); ++i) {
        // The last row comes first, so that an upright strip also begins with the start.
        const auto band = static_cast<double>(i * count / length);
        const double position = count > 1 ? band / (count - 1.0) : 0.0;
        const double offset = config_.ViewPositionToValue(position) - min;
        const double part = count > 1 && range != 0.0 ? offset / range : 0.0;
        pixels[i] = GetPixel(colors_, Controls::ClipPosition(part));
    }
    surface.DrawBitmapStretched(strip_, {{}, size}, GetBounds());
}

}  // namespace Orvel::DataModel::GUIWidgets
