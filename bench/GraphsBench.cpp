/*
 * Times the drawing of a complete graph with the program's own widgets, and of the same lines with
 * Cairo. `MakeSpectrum` fills the curves, `DrawGraph` builds a grid, two rulers and a viewer for
 * each curve, and `Compare` then draws them all again in each run. The number of points per pixel
 * is a parameter, so that full detail and one point for each column can be compared.
 */
#include "bench/Compare.h"
#include "datamodel/capture/CaptureFunction.h"
#include "datamodel/widgets/CurveGraphics.h"
#include "datamodel/widgets/GridGraphics.h"
#include "datamodel/widgets/RulerGraphics.h"
#include "graphics/DrawSurface.h"
#include "graphics/GdiBitmap.h"
#include "math/LUTFunction.h"

#include <cmath>
#include <memory>
#include <random>
#include <vector>

#include <cairo.h>

namespace {

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::GUIWidgets;

using CCurve = Math::TLUTFunction<Core::TSplineTable<double>>;  // as in the analyser

constexpr int kWidth = 800;
constexpr int kHeight = 400;
constexpr int kCurvesCount = 8;

/// The number of points in the analyser's curves at the highest resolution.
constexpr int kPointsCount = 8174;

void SetAxis(Objects::IParamInfo& info, double min, double max) {
    info.SetMin(min);
    info.SetMax(max);
    info.SetDefault(min);
}

/// Returns a spectrum with peaks and noise.
CCurve MakeSpectrum(int number) {
    // The number serves as seed and shifts the peaks, so the eight curves differ but are the same
    // in each run.
    std::mt19937 random(number);
    CCurve spectrum;
    auto& table = spectrum.GetTable();
    table.SetCount(kPointsCount);
    table.SetMax(20'000.0);
    for (int i = 0; i < kPointsCount; ++i) {
        const double peaks = std::pow(std::abs(std::sin(i / 250.0 + number)), 40) * 60.0;
        // The peaks reach up to 60 and the noise adds 0 to 9, so values lie between -90 and -21,
        // within the axis from -100 to 0.
        table.SetValue(i, peaks + random() % 10 - 90.0);
    }
    return spectrum;
}

/// Draws eight spectra, a grid and its rulers. Cairo draws the same lines, but no labels.
void DrawGraph(benchmark::State& state, float sampleRate) {
    // Declared before the widgets, so that the curves are destroyed after the widgets made from
    // them.
    Objects::CCaptureCurve curves[kCurvesCount];
    std::vector<std::unique_ptr<GUI::ILightWidget>> widgets;
    const auto add = [&]<class TWidget>(std::unique_ptr<TWidget> widget) {
        widget->SetSize({kWidth, kHeight});
        // The reference is taken before the move empties `widget`. It stays valid when the vector
        // grows, since only the pointers move and not the widgets.
        TWidget& added = *widget;
        widgets.push_back(std::move(widget));
        return &added;
    };
    for (int i = 0; i < kCurvesCount; ++i) {
        SetAxis(curves[i].GetInfo().GetXInfo(), 0.0, 20'000.0);
        SetAxis(curves[i].GetInfo().GetYInfo(), -100.0, 0.0);
        curves[i].SetValue(MakeSpectrum(i));
    }
    const auto setSteps = [](Controls::ICurveViewer& viewer) {
        // The 21 positions leave 20 gaps of 40 pixels across the width, and the 11 below leave 10
        // gaps of 40 pixels down the height. The Cairo side repeats both numbers, and must change
        // with them.
        viewer.GetXConfig().SetPositionsCount(21);
        viewer.GetYConfig().SetPositionsCount(11);
    };
    setSteps(add(std::make_unique<CGUICurveGridViewer>(curves[0]))->GetControl());
    setSteps(add(std::make_unique<CGUIXCurveRuler>(curves[0]))->GetControl());
    setSteps(add(std::make_unique<CGUIYCurveRuler>(curves[0]))->GetControl());
    // The viewers are added last and the widgets are drawn in order, so the curves cover the grid.
    for (Objects::CCaptureCurve& curve : curves) {
        CCurveGraphics& graphics = *add(std::make_unique<CGUICurveViewer>(curve))->GetGraphics();
        graphics.SetColor({255, 255, 255});
        graphics.SetAntiAliased(true);
        graphics.SetSampleRate(sampleRate);
    }
    const Graphics::CDIBBitmap bitmap({kWidth, kHeight}, 32);
    const auto target = bitmap.CreateSurface(nullptr);

    cairo_surface_t* const surface =
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, kWidth, kHeight);
    cairo_t* const cairo = cairo_create(surface);
    cairo_set_source_rgb(cairo, 1, 1, 1);
    cairo_set_line_width(cairo, 1);
    // The sample rate counts points for each pixel of width, so 800 * 10.2175 gives 8174 points,
    // as many as the table holds, and a rate of 1 gives 800.
    const auto samplesCount = static_cast<int>(kWidth * sampleRate);

    Compare(
        state,
        [&] {
            for (const auto& widget : widgets) widget->GetGraphics()->Draw(*target, nullptr);
        },
        [&] {
            for (int i = 0; i < 21; ++i) {
                cairo_move_to(cairo, i * 0.05 * kWidth, 0);
                cairo_line_to(cairo, i * 0.05 * kWidth, kHeight);
            }
            for (int i = 0; i < 11; ++i) {
                cairo_move_to(cairo, 0, i * 0.1 * kHeight);
                cairo_line_to(cairo, kWidth, i * 0.1 * kHeight);
            }
            cairo_stroke(cairo);
            for (const Objects::CCaptureCurve& curve : curves) {
                for (int i = 0; i < samplesCount; ++i) {
                    // Dividing by one less than the count puts the last point exactly at the right
                    // edge, where the frequency is 20,000.
                    const double share = i / (samplesCount - 1.0);
                    const double value = curve.GetValue().GetValue(share * 20'000.0);
                    // A value of 0 is at the top and -100 at the bottom: -25 gives y = 100.
                    cairo_line_to(cairo, share * kWidth, value * -0.01 * kHeight);
                }
                cairo_stroke(cairo);
            }
        });
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
}
// Both cases draw the same curves. The first visits each point of the table, and the second takes
// one point for each column of pixels.
BENCHMARK_CAPTURE(DrawGraph, EachPoint, 10.2175F)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawGraph, EachPixel, 1.0F)->Unit(benchmark::kMillisecond);

}  // namespace
