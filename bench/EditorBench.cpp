/*
 * Times one refresh of the plug-in's editor against drawing four of its output curves with Cairo.
 * Before each measured pair, the plug-in processes 50 ms of noise and the new curves are fetched,
 * so neither side pays for the analysis. The measured tick then moves a simulated clock forward
 * and handles the messages that have become due. Everything runs on that clock, so no real time
 * has to pass between ticks.
 */
#include "bench/Compare.h"
#include "dsp/analyser/StereoSpectrel.h"
#include "math/Function.h"
#include "plugin/gui/AudioPluginSkinGUI.h"
#include "tests/SpectrumPicture.h"
#include "tests/gui/TestWidgets.h"
#include "tests/plugin/PluginDriver.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <random>
#include <string>
#include <vector>

#include <cairo.h>

using namespace Orvel;

namespace {

constexpr int kTickMs = 50;
constexpr int kSampleRate = 44100;

// The simulated clock, with 10,000 units for each millisecond. It is global because the function
// that reads it captures nothing.
LONGLONG ticks = 0;

/// Draws a curve of the default skin with Cairo, for comparison. It has fewer points than in the
/// editor, since Cairo strokes each of them.
void DrawCurve(cairo_t* cairo, const Math::IFunction& curve) {
    constexpr int kWidth = kGraph.right - kGraph.left;
    constexpr int kHeight = kGraph.bottom - kGraph.top;
    constexpr int kPointsCount = 4 * kWidth;
    for (int i = 0; i < kPointsCount; ++i) {
        const double share = i / (kPointsCount - 1.0);
        // The horizontal axis is logarithmic, from 10 at the left to 22,000 at the right; the
        // middle is at about 469. Vertically, a level of 0 is at the top and -100 at the bottom,
        // where lower levels are held.
        const double level = curve.GetValue(10 * std::pow(2200, share));
        cairo_line_to(cairo, share * kWidth, std::min(level * -0.01, 1.0) * kHeight);
    }
    // Stroking also clears the path, so the next curve is not joined to this one.
    cairo_stroke(cairo);
}

/// Measures one timer tick of the editor with the default skin, while all curves change.
void RefreshEditor(benchmark::State& state) {
    Platform::SetScreenSize(kSkinWidth, kSkinHeight);
    Platform::SetCounterForTest([] { return ticks; });
    Audio::Plugin::CPluginDriver plugin(std::make_unique<PluginsFilters::CStereoSpectrel>(),
                                        std::make_unique<Audio::Plugin::CAudioPluginSkinGUI>());
    const auto& connections = plugin.internals.GetGUIConnections();
    std::string skin = "C:" DATA_FOLDER "/Skins/default.xml";
    std::ranges::replace(skin, '/', '\\');
    connections.GetDefaultSettings()->SetSkinFile(skin.c_str());
    const CHostWindow host({0, 0, kSkinWidth, kSkinHeight});
    Audio::Plugin::IPluginGUI& editor = *plugin.internals.GetGUI();
    editor.Open(host.GetHandle(), nullptr);
    editor.Show(true);
    // Handles the messages from opening the window now, so that the first measured tick does not
    // include them.
    HandleMessages();
    plugin.Start(kSampleRate);

    cairo_surface_t* const surface =
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, kSkinWidth, kSkinHeight);
    cairo_t* const cairo = cairo_create(surface);
    cairo_set_source_rgb(cairo, 1, 1, 1);
    cairo_set_line_width(cairo, 1);

    std::mt19937 random(1);
    std::vector<std::unique_ptr<const Math::IFunction>> curves;
    Compare(
        state,
        [] {
            ticks += kTickMs * 10'000;
            HandleMessages();
        },
        [&] {
            for (const auto& curve : curves) DrawCurve(cairo, *curve);
        },
        [&] {
            // One tick needs 44100 * 50 / 1000 = 2205 samples. The noise lies between -0.5 and
            // about 0.57.
            plugin.Process(kSampleRate * kTickMs / 1000,
                           [&random](int, int) { return random() / 4e9F - 0.5F; });
            curves.clear();
            for (const int shown : {0, 2, 4, 7}) {
                curves.emplace_back(connections.GetOutputCurves()->GetAt(shown).GetValue());
            }
        });
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    // The editor closes while its host window still exists, since `host` is destroyed only at the
    // end of the function.
    editor.Close();
    Platform::SetCounterForTest(nullptr);
}
BENCHMARK(RefreshEditor)->Unit(benchmark::kMillisecond);

}  // namespace
