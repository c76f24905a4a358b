#include "core/FunctionCommand.h"
#include "datamodel/capture/CaptureFunction.h"
#include "datamodel/capture/CaptureParamAnimation.h"
#include "datamodel/capture/FunctionValueParam.h"

#include "math/Constants.h"
#include "tests/core/system/ManualTimers.h"
#include "tests/datamodel/capture/TestParam.h"
#include "tests/datamodel/objects/ListenerCount.h"
#include "tests/platform/ManualClock.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;

TEST(FunctionValueParams, ReadTheFunctionAtTheirVariables) {
    CTestParam x(0, 10, 3);
    CTestParam y(0, 10, 5);
    CCaptureCurve curve;      // x
    CCaptureSurface surface;  // the mean of x and y
    curve.GetInfo().GetYInfo().SetDefault(7);
    surface.GetInfo().GetZInfo().SetDefault(8);
    CCaptureCurveValueParam onCurve(&curve);
    CCaptureSurfaceValueParam onSurface(&surface, &x);
    EXPECT_EQ(onCurve.GetValue(), 7);
    EXPECT_EQ(onSurface.GetValue(), 8);
    onCurve.SetXParam(&x);
    onSurface.SetYParam(&y);
    EXPECT_EQ(onCurve.GetValue(), 3);
    EXPECT_EQ(onSurface.GetValue(), 4);

    CListenerCount changes(onCurve.GetValueChangedEventProvider());
    CListenerCount infoChanges(onCurve.GetInfo().GetInfoChangedEventProvider());
    x.SetValue(4);
    curve.SetValue(Math::CConstantFunction(2));
    EXPECT_EQ(changes(), 2);
    EXPECT_EQ(onCurve.GetValue(), 2);
    curve.GetInfo().GetYInfo().SetName("gain");
    EXPECT_STREQ(onCurve.GetInfo().GetName(), "gain");
    EXPECT_EQ(infoChanges(), 1);
    EXPECT_EQ(changes(), 0);

    onCurve.Disconnect();
    x.SetValue(5);
    curve.GetInfo().GetYInfo().SetName("other");
    EXPECT_EQ(changes() + infoChanges(), 0);
    EXPECT_EQ(onCurve.GetValue(), 7);
}

TEST(FunctionValueParams, MayDependOnThemselves) {
    CCaptureCurve curve;
    curve.GetInfo().GetYInfo().SetDefault(7);
    CCaptureCurveValueParam first(&curve);
    CCaptureCurveValueParam second(&curve, &first);
    first.SetXParam(&second);
    EXPECT_EQ(first.GetValue(), 7);
    EXPECT_EQ(second.GetValue(), 7);
    curve.SetValue(curve.GetValue());
    curve.BeginCapture();
    EXPECT_TRUE(first.IsCaptured() && second.IsCaptured());
    curve.EndCapture();
    EXPECT_FALSE(first.IsCaptured() || second.IsCaptured());
    first.SetXParam(&first);
    EXPECT_EQ(first.GetValue(), 7);
}

TEST(FunctionValueParams, ShareTheGesturesOfTheirSources) {
    CTestParam x(0, 10, 0);
    CTestParam otherX(0, 10, 0);
    CCaptureCurve curve;
    CCaptureCurveValueParam param(&curve, &x);
    CListenerCount begun(param.GetBeginCaptureEventProvider());
    CListenerCount ended(param.GetEndCaptureEventProvider());
    x.BeginCapture();
    curve.BeginCapture();
    x.EndCapture();
    EXPECT_TRUE(param.IsCaptured());
    EXPECT_EQ(ended(), 0);
    curve.EndCapture();
    EXPECT_FALSE(param.IsCaptured());
    EXPECT_EQ(begun(), 1);
    EXPECT_EQ(ended(), 1);

    // Replacing a source ends the gesture that `param` shares with it. If the new source is already
    // in a gesture, `param` begins one, too.
    x.BeginCapture();
    param.SetXParam(&otherX);
    EXPECT_EQ(ended(), 1);
    x.EndCapture();
    EXPECT_EQ(ended(), 0);
    x.BeginCapture();
    begun();
    param.SetXParam(&x);
    EXPECT_EQ(begun(), 1);
    param.Disconnect();
    EXPECT_EQ(ended(), 1);
}

TEST(FunctionValueParams, MayGetAnotherSourceFromAListener) {
    CTestParam x(0, 10, 0);
    CTestParam otherX(0, 10, 0);
    CCaptureCurve curve;
    CCaptureCurveValueParam param(&curve, &x);
    Core::CFunctionCommand connect([&] { param.SetXParam(&otherX); });
    param.GetEndCaptureEventProvider().AddListener(connect);
    x.BeginCapture();
    param.SetXParam(nullptr);
    otherX.BeginCapture();
    EXPECT_TRUE(param.IsCaptured());
    otherX.EndCapture();
    EXPECT_FALSE(param.IsCaptured());
}

namespace {

struct ParamAnimation : testing::Test {
    ParamAnimation() { animation.Connect(target); }

    CManualClock clock;
    CManualTimers timers;
    CTestParam target{0, 10, 0};
    CCaptureParamAnimation animation{&timers};
};

}  // namespace

TEST_F(ParamAnimation, GlidesToEachWrittenValue) {
    CListenerCount changes(animation.GetValueChangedEventProvider());
    animation.SetValue(8);
    for (const double value : {1.6, 3.2, 4.8, 6.4, 8.0}) {
        clock.Advance(50);
        timers.Tick();
        EXPECT_DOUBLE_EQ(target.GetValue(), value);
        EXPECT_EQ(animation.GetValue(), 8);
    }
    EXPECT_EQ(changes(), 1);

    target.SetValue(0);
    EXPECT_EQ(animation.GetValue(), 0);
    animation.SetValue(8);
    clock.Advance(100);
    timers.Tick();
    clock.Advance(20);
    target.SetValue(3);
    for (int i = 0; i < 6; ++i) {
        clock.Advance(50);
        timers.Tick();
        EXPECT_EQ(target.GetValue(), 3);
        EXPECT_EQ(animation.GetValue(), 3);
    }
}

TEST_F(ParamAnimation, JumpsWhileItIsDisabled) {
    animation.SetEnabled(false);
    animation.SetDuration(100);
    animation.SetValue(12);
    EXPECT_EQ(animation.GetValue(), 10);
    EXPECT_EQ(target.GetValue(), 10);
    animation.SetEnabled(true);
    animation.SetValue(NAN);
    animation.SetValue(0);
    clock.Advance(50);
    timers.Tick();
    EXPECT_EQ(target.GetValue(), 5);
}

TEST_F(ParamAnimation, DisconnectsFromItsTarget) {
    target.GetInfo().SetMax(20);
    EXPECT_EQ(animation.GetInfo().GetMax(), 20);
    animation.BeginCapture();
    EXPECT_TRUE(target.IsCaptured());
    animation.Disconnect();
    EXPECT_FALSE(target.IsCaptured());
    animation.SetValue(5);
    clock.Advance(300);
    timers.Tick();
    EXPECT_EQ(target.GetValue(), 0);
    target.SetValue(6);
    EXPECT_EQ(animation.GetValue(), 5);
}
