/*
 * Checks the path between the value of a parameter and what a widget shows. A viewer config turns
 * values into positions in the visible part of the range and back, a control writes positions or
 * texts to its parameter, and the limits of the parameter decide which value results and is shown.
 * Gestures take the same path: a control begins and ends them on the parameter it is connected to,
 * and its own gesture must not stay open there when it is reconnected or destroyed.
 */
#include "datamodel/controls/ParamControl.h"

#include "core/FunctionCommand.h"
#include "datamodel/capture/CaptureParam.h"
#include "datamodel/capture/CaptureString.h"
#include "datamodel/controls/ParamTextControl.h"
#include "datamodel/controls/StringViewer.h"
#include "datamodel/objects/EnumToText.h"
#include "math/FunctionsLibrary.h"
#include "math/ResponseCurves.h"
#include "tests/datamodel/capture/Destroyer.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <memory>
#include <string>
#include <vector>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Controls;

namespace {

// The minimum is the default, too. The info is assigned before the value is set, so the value
// meets its final type and range.
std::unique_ptr<Objects::CCaptureParam> MakeParam(int type, double min, double max,
                                                  double value = 0.0) {
    auto param = std::make_unique<Objects::CCaptureParam>();
    param->GetInfo().Assign(Objects::CParamInfo(type, min, max, min, "Gain", "dB", "", nullptr));
    param->SetValue(value);
    return param;
}

/// Counts the events of one provider.
struct CCounter {
    explicit CCounter(Core::IEventProvider& provider) { provider.AddListener(command); }
    int count = 0;
    Core::CFunctionCommand command{[this] { ++count; }};
};

/// Returns how many gestures have begun and ended, such as "2/1".
std::string GetGestures(const CCounter& begun, const CCounter& ended) {
    return std::to_string(begun.count) + "/" + std::to_string(ended.count);
}

}  // namespace

TEST(ParamViewerConfig, ScaleResponseReversalStepsAndZoomWorkTogether) {
    const auto param = MakeParam(Objects::kContinuous, 20.0, 20000.0);
    CParamViewerConfig config(param->GetInfo());
    config.SetLogScale(true);
    config.SetResponseCurve(Math::ParseResponseCurveName("log2"));
    config.SetReversed(true);
    config.SetZoom(4.0);
    config.SetOffset(0.25);
    // `at` returns the value at a position in the whole, reversed range. `find` returns the
    // position of a value.
    const auto at = [](double position) {
        // The steps run in this order: reversal, response curve, log scale. The factor 1000 is
        // 20000 / 20.
        return 20.0 * std::pow(1000.0, Math::FunctionsLibrary::NormLog2(1.0 - position));
    };
    const auto find = [](double value) {
        return 1.0 - Math::FunctionsLibrary::NormExp2(std::log(value / 20.0) / std::log(1000.0));
    };
    // The view shows a quarter of the range, from position 0.25 * (1 - 1 / 4) on.
    constexpr double kStart = 0.1875;
    EXPECT_NEAR(config.ValueToViewPosition(1000.0, false), (find(1000.0) - kStart) * 4.0, 1e-9);
    EXPECT_NEAR(config.ValueToViewPosition(100.0, false), (find(100.0) - kStart) * 4.0, 1e-9);
    // The view ends at 0.1875 + 0.25 = 0.4375, and 100 lies beyond it. The flag limits its
    // position to the edge of the view instead of letting it pass 1.
    EXPECT_EQ(config.ValueToViewPosition(100.0, true), 1.0);
    for (const double position : {0.0, 0.5, 1.0}) {
        EXPECT_NEAR(config.ViewPositionToValue(position), at(kStart + position / 4.0), 1e-6);
    }

    // Eleven positions put a grid of 0.1 on the whole range, not on the view, so 1000 goes to 0.9.
    // The view positions 0.3 and 0.5 lie at 0.2625 and 0.3125, and both go to 0.3.
    config.SetPositionsCount(11);
    EXPECT_NEAR(config.ValueToViewPosition(1000.0, false), (0.9 - kStart) * 4.0, 1e-9);
    EXPECT_NEAR(config.ViewPositionToValue(0.3), at(0.3), 1e-6);
    EXPECT_NEAR(config.ViewPositionToValue(0.5), at(0.3), 1e-6);
    // Now the eleven positions belong to the view, and the whole range has 10 * 4 + 1 = 41. View
    // position 0.5 is 0.3125 * 40 = 12.5 steps and is rounded up to 13.
    config.SetZoomPositions(false);
    EXPECT_EQ(config.GetPositionsCount(), 41);
    EXPECT_EQ(config.GetVisiblePositionsCount(), 11.0);
    EXPECT_NEAR(config.ValueToViewPosition(1000.0, false), (35 / 40.0 - kStart) * 4.0, 1e-9);
    EXPECT_NEAR(config.ViewPositionToValue(0.5), at(13 / 40.0), 1e-6);
}

TEST(ParamViewerConfig, HasAsManyPositionsAsTheParameterAllows) {
    struct CCase {
        int type;
        double max;
        std::vector<std::pair<int, int>> counts;  // the count that is set, and the expected count
    };
    // A negative count means no limit, and 0 becomes 1. An integer parameter from 0 to 10 has 11
    // values, which caps larger counts and also replaces no limit. With 1e12 the number of values
    // no longer fits an int, so the parameter sets no cap.
    const CCase cases[] = {
        {Objects::kContinuous, 10.0, {{-1, -1}, {5, 5}, {0, 1}, {-7, -1}}},
        {Objects::kInteger, 10.0, {{-1, 11}, {20, 11}, {3, 3}, {0, 1}}},
        {Objects::kBoolean, 1.0, {{-1, 2}, {20, 2}}},
        {Objects::kInteger, 1e12, {{-1, -1}, {20, 20}}},
    };
    for (const CCase& test : cases) {
        const auto param = MakeParam(test.type, 0.0, test.max);
        CParamViewerConfig config(param->GetInfo());
        for (const auto& [set, expected] : test.counts) {
            config.SetPositionsCount(set);
            EXPECT_EQ(config.GetPositionsCount(), expected) << test.type << ": " << set;
        }
    }

    const auto param = MakeParam(Objects::kInteger, 0.0, 10.0);
    CParamViewerConfig config(param->GetInfo());
    // The count was 11 from the start. A wider range does not raise it, but a range from 0 to 5
    // has 6 values and lowers it.
    param->GetInfo().SetMax(20.0);
    EXPECT_EQ(config.GetPositionsCount(), 11);
    param->GetInfo().SetMax(5.0);
    EXPECT_EQ(config.GetPositionsCount(), 6);
}

TEST(ParamControl, SetsPositionsAndShowsTheResultingValue) {
    const auto param = MakeParam(Objects::kContinuous, 0.0, 10.0, 2.5);
    CParamControl control(*param);
    const CCounter moved(control.GetPositionChangedEventProvider());
    EXPECT_EQ(control.GetPosition(), 0.25);
    // Positions outside 0 to 1 are limited, and NaN ends at the minimum. The value goes 2.5, 5,
    // 10, 0, 3, 0, so each write moves the position, which makes five events.
    for (const auto& [position, value] :
         std::vector<std::pair<double, double>>{{0.5, 5.0},
                                                {1.7, 10.0},
                                                {-0.2, 0.0},
                                                {0.3, 3.0},
                                                {std::numeric_limits<double>::quiet_NaN(), 0.0}}) {
        control.SetPosition(position);
        EXPECT_EQ(param->GetValue(), value) << position;
    }
    EXPECT_EQ(moved.count, 5);
    control.SetEnabled(false);
    control.SetPosition(1.0);
    EXPECT_EQ(param->GetValue(), 0.0);
    // Disabling stops writes by the control, but it still follows changes that come from
    // elsewhere.
    param->SetValue(10.0);
    EXPECT_EQ(control.GetPosition(), 1.0);
}

TEST(ParamControl, FineModeDividesTheSteps) {
    const auto param = MakeParam(Objects::kContinuous, 0.0, 10.0);
    const auto integer = MakeParam(Objects::kInteger, 0.0, 4.0);
    CParamControl control(*param);
    control.SetPositionsCount(11);
    control.SetZoom(2.0);
    control.SetZoomPositions(false);
    // At zoom 2 a round starts with 21 positions, 11 of them visible. Fine mode splits each step
    // in ten, so the 10 steps become 100 and the count is 101. Going through it three times would
    // reveal a count that drifts with the conversions.
    for (int i = 0; i < 3; ++i) {
        control.SetFineMode(true);
        control.SetZoomPositions(true);
        EXPECT_EQ(control.GetPositionsCount(), 101);
        control.SetFineMode(false);
        EXPECT_EQ(control.GetPositionsCount(), 11);
        control.SetZoomPositions(false);
    }

    control.Connect(*integer);
    // There is nothing between the whole values 0 to 4, so fine mode is refused.
    control.SetFineMode(true);
    EXPECT_FALSE(control.IsFineMode());
    EXPECT_EQ(control.GetVisiblePositionsCount(), 5.0);
}

TEST(ParamControl, AGestureEndsWhereItBegan) {
    const auto first = MakeParam(Objects::kContinuous, 0.0, 1.0);
    const auto second = MakeParam(Objects::kContinuous, 0.0, 1.0);
    const CCounter firstBegun(first->GetBeginCaptureEventProvider());
    const CCounter firstEnded(first->GetEndCaptureEventProvider());
    const CCounter secondBegun(second->GetBeginCaptureEventProvider());
    const CCounter secondEnded(second->GetEndCaptureEventProvider());
    second->BeginCapture();
    {
        CParamControl control(*first);
        control.BeginCapture();
        control.BeginCapture();
        EXPECT_TRUE(control.GetParamCapture().IsCaptured());
        // The open gesture ends on the first parameter and is not carried over to the second. The
        // repeated begin above was not counted, hence 1/1.
        control.Connect(*second);
        EXPECT_EQ(GetGestures(firstBegun, firstEnded), "1/1");
        EXPECT_FALSE(control.IsCaptured());
        EXPECT_TRUE(control.GetParamCapture().IsCaptured());  // by the test, not by `control`
        second->EndCapture();
        EXPECT_FALSE(control.GetParamCapture().IsCaptured());
        // The control is destroyed with this gesture open and has to end it. With the gesture of
        // the test this makes 2/2.
        control.BeginCapture();
    }
    EXPECT_EQ(GetGestures(secondBegun, secondEnded), "2/2");
}

TEST(ParamControl, MayBeReconnectedWhileAGestureBeginsOrEnds) {
    for (const bool begins : {true, false}) {
        const auto first = MakeParam(Objects::kContinuous, 0.0, 1.0);
        const auto second = MakeParam(Objects::kContinuous, 0.0, 1.0);
        CParamControl control(*first);
        // The connection changes in the middle of BeginCapture or EndCapture. Whatever the control
        // still does after the listener returns must not leave either parameter captured.
        Core::CFunctionCommand connect([&] { control.Connect(*second); });
        (begins ? control.GetBeginCaptureEventProvider() : control.GetEndCaptureEventProvider())
            .AddListener(connect);
        control.BeginCapture();
        control.EndCapture();
        EXPECT_FALSE(first->IsCaptured() || second->IsCaptured()) << begins;
    }
}

/// Other code ends a gesture, for example, if a preset is loaded while the user turns a knob.
TEST(ParamControl, RestartsAGestureThatOtherCodeHasEnded) {
    const auto param = MakeParam(Objects::kContinuous, 0.0, 1.0);
    CParamControl control(*param);
    control.BeginCapture();
    SetByGesture(*param, 0.5);
    // The control has not ended its gesture itself, so it has to look at the parameter to notice
    // that a new begin is needed.
    control.BeginCapture();
    EXPECT_TRUE(param->IsCaptured());
    control.EndCapture();
    EXPECT_FALSE(param->IsCaptured());
}

TEST(Controls, MayBeDestroyedByListeners) {
    DestroyAtEachEvent([](CDestroyer& destroyer) {
        const auto first = MakeParam(Objects::kContinuous, 0.0, 1.0);
        const auto second = MakeParam(Objects::kContinuous, 0.0, 2.0);
        auto control = std::make_unique<CParamControl>(*first);
        destroyer.SetVictim(control);
        destroyer.ListenToAll(*first);
        for (Core::IEventProvider* const provider :
             {&control->GetBeginCaptureEventProvider(), &control->GetEndCaptureEventProvider(),
              &control->GetChangedEventProvider(), &control->GetZoomChangedEventProvider()}) {
            destroyer.ListenTo(*provider);
        }
        control->BeginCapture();
        // The control may be gone after any of these steps, so the pointer is tested before the
        // next one.
        if (control) control->SetPosition(0.5);
        if (control) control->SetZoom(2.0);
        if (control) control->SetPositionsCount(11);
        if (control) control->SetFineMode(true);
        if (control) control->Connect(*second);
        control.reset();
        EXPECT_FALSE(first->IsCaptured());
    });
    DestroyAtEachEvent([](CDestroyer& destroyer) {
        const auto param = MakeParam(Objects::kContinuous, 0.0, 1.0);
        auto control = std::make_unique<CParamTextControl>(*param);
        destroyer.SetVictim(control);
        destroyer.ListenToAll(*control);
        control->BeginCapture();
        if (control) control->SetValue("0.5");
        // The gesture is still open here if no listener has destroyed the control, and the
        // destructor has to end it.
        control.reset();
        EXPECT_FALSE(param->IsCaptured());
    });
}

TEST(ParamTextControl, SetsNumbersAndShowsTheResultingValue) {
    const auto param = MakeParam(Objects::kContinuous, 0.0, 10.0, 5.0);
    const auto integer = MakeParam(Objects::kInteger, 0.0, 10.0, 3.0);
    CParamTextControl control(*param);
    const CCounter changes(control.GetValueChangedEventProvider());
    EXPECT_STREQ(control.GetValue(), "5.00 dB");
    // A text that is no number leaves the parameter as it is but still sends change events, so a
    // text field can return to the valid text.
    control.SetValue("abc");
    EXPECT_STREQ(control.GetValue(), "5.00 dB");
    EXPECT_EQ(changes.count, 2);
    control.SetValue("12");
    EXPECT_EQ(param->GetValue(), 10.0);
    EXPECT_STREQ(control.GetValue(), "10.00 dB");
    param->GetInfo().SetUnit("Hz");
    EXPECT_STREQ(control.GetValue(), "10.00 Hz");

    control.BeginCapture();
    control.Connect(*integer);
    EXPECT_FALSE(param->IsCaptured() || integer->IsCaptured());
    EXPECT_STREQ(control.GetValue(), "3 dB");
}

TEST(ParamTextControl, AcceptsThePrefixesThatItShows) {
    // The unit decides what a letter is. In 100ms the m is a prefix if the unit is s, which gives
    // 0.1, but part of the unit if that is ms, which gives 100. With Hz the text fits neither
    // reading, so the letters are ignored. Text right after the value in a template works like a
    // unit: 5m with {value}m is 5.
    const struct {
        const char* unit;
        const char* content;
        const char* text;
        double value;
    } cases[] = {
        {"Hz", "{value} {unit}", "1.6k Hz", 1600.0},
        {"Hz", "{value} {unit}", "1.6 kHz", 1600.0},
        {"Hz", "{value} {unit}", "1.6 khz", 1600.0},
        {"Hz", "{value} {unit}", "1.6k", 1600.0},
        {"Hz", "{value} {unit}", "1.6K", 1600.0},
        {"Hz", "{value} {unit}", "2M", 2e6},
        {"Hz", "{value} {unit}", "100ms", 100.0},
        {"Hz", "Band 2: {value}", "1.6 kHz", 1600.0},
        {nullptr, "{value}", "1.6k", 1600.0},
        {"", "{value}Hz", "1.6kHz", 1600.0},
        {"", "Length of tube: {value}m", "5m", 5.0},
        {"m", "{value}{unit} of {max}{unit}", "5.00m of 10.00Mm", 5.0},
        {"m", "{value} {unit}", "5 m", 5.0},
        {"m", "{value}", "5m", 5.0},
        {"m", "{value} {unit}", "5mm", 0.005},
        {"m", "{value} {unit}", "0.50m m", 0.0005},
        {"ms", "{value} {unit}", "100ms", 100.0},
        {"s", "{value} {unit}", "100ms", 0.1},
        {"min", "{value} {unit}", "5min", 5.0},
    };
    // Prefixes can be enabled in the converter of the parameter or in that of the control, and the
    // texts must be read alike.
    for (const bool byParam : {false, true}) {
        for (const auto& [unit, content, text, value] : cases) {
            const auto param = MakeParam(Objects::kContinuous, 0.0, 1e7);
            param->GetInfo().SetUnit(unit);
            CParamTextControl control(*param);
            control.GetConverter().SetTemplate(content);
            // As long as prefixes are off, the k is ignored and the number is taken as it stands.
            control.SetValue("1.6k");
            EXPECT_EQ(param->GetValue(), 1.6);
            if (byParam) {
                param->GetInfo().SetValueToText(
                    new Objects::CParamValueToText("%.2f", true, "{value}"), Core::kOwned);
            } else {
                control.GetConverter().SetMetricPrefix(true);
            }
            control.SetValue(text);
            EXPECT_DOUBLE_EQ(param->GetValue(), value) << content << ": " << text;
        }
    }

    // The names of choices are not numbers, so they have no prefixes.
    const auto choice = MakeParam(Objects::kInteger, 0.0, 3.0);
    choice->GetInfo().SetValueToText(new Objects::CEnumToText("1k;2k;4k;8k", 0), Core::kOwned);
    CParamTextControl control(*choice);
    control.GetConverter().SetTemplate("{value}");
    control.GetConverter().SetMetricPrefix(true);
    // Taken as a number, this would be 2000 and limited to 3. As a name it is the second, which
    // has the value 1.
    control.SetValue("2k");
    EXPECT_EQ(choice->GetValue(), 1.0);
}

/// Widgets of a skin get their parameter only after the whole skin is loaded, so the type of the
/// parameter can change after the format was set.
TEST(ParamTextViewer, ShowsIntegersWithoutDecimalsUnlessAFormatWasSet) {
    const auto param = MakeParam(Objects::kContinuous, 0.0, 10.0, 5.0);
    const auto integer = MakeParam(Objects::kInteger, 0.0, 2000.0, 3.0);
    CParamTextViewer viewer(*param);
    viewer.GetConverter().SetTemplate("{value}");
    // No format was set, so the number of decimals follows the parameter that is connected at the
    // moment.
    EXPECT_STREQ(viewer.GetValue(), "5.0");
    viewer.Connect(*integer);
    EXPECT_STREQ(viewer.GetValue(), "3");
    viewer.GetConverter().SetMetricPrefix(true);
    integer->SetValue(1500.0);
    // A prefix brings decimals back for an integer, because 1.5 would otherwise be rounded.
    EXPECT_STREQ(viewer.GetValue(), "1.5k");
    integer->SetValue(3.0);
    viewer.Connect(*param);
    EXPECT_STREQ(viewer.GetValue(), "5.0");
    viewer.Connect(*integer);
    viewer.GetConverter().SetFormat("%.1f");
    EXPECT_STREQ(viewer.GetValue(), "3.0");
}

TEST(StringControl, ItsTextCanBeReplaced) {
    Objects::CCaptureString first, same, other;
    first.SetValue("a");
    same.SetValue("a");
    CStringControl control(first);
    const CCounter changes(control.GetValueChangedEventProvider());
    control.BeginCapture();
    // Both strings hold the same text, so what is shown does not change and no event is sent, but
    // the gesture on the first string still ends.
    control.Connect(same);
    EXPECT_FALSE(first.IsCaptured());
    EXPECT_EQ(changes.count, 0);
    control.Connect(other);
    EXPECT_EQ(changes.count, 1);
    control.SetValue("b");
    EXPECT_STREQ(other.GetValue(), "b");
    EXPECT_EQ(changes.count, 2);
}
