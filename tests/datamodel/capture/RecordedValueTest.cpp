/*
 * Records a parameter or a curve at the ticks of a manual timer and checks the result as a
 * function of time in seconds, where 0 is the newest moment and the past is negative. The tests
 * set a source, let the clock and the timers advance together, and read the history through a
 * reference taken once. A record notifies at ticks, not when its source changes.
 */
#include "datamodel/capture/CaptureFunction.h"
#include "datamodel/capture/CaptureParam.h"
#include "datamodel/capture/CaptureSurfaceFromCurveOverTime.h"
#include "datamodel/capture/CurveFromParamOverTime.h"

#include "math/Constants.h"
#include "serialization/MemDataObject.h"
#include "tests/core/system/ManualTimers.h"
#include "tests/datamodel/objects/ListenerCount.h"
#include "tests/platform/ManualClock.h"

#include <gtest/gtest.h>

#include <limits>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;

namespace {

struct RecordedValues : testing::Test {
    RecordedValues() {
        param.GetInfo().SetMax(10);
        param.GetInfo().SetDefault(7);
        param.GetInfo().SetName("level");
        curve.GetInfo().GetXInfo().SetName("frequency");
        curve.GetInfo().GetYInfo().SetDefault(7);
    }
    // The clock moves first, so that a sample taken in the tick gets the new time.
    void Tick(int ms) {
        clock.Advance(ms);
        timers.Tick();
    }

    CManualClock clock;
    CManualTimers timers;
    CCaptureParam param;
    CCaptureCurve curve;
};

}  // namespace

TEST_F(RecordedValues, ShowANumberOverTime) {
    CCurveFromParamOverTime record(param, &timers);
    const Math::IFunction& history = record.GetValue();
    CListenerCount changes(record.GetValueChangedEventProvider());
    EXPECT_STREQ(record.GetInfo().GetXInfo().GetUnit(), "s");
    EXPECT_EQ(record.GetInfo().GetXInfo().GetMin(), -10);
    EXPECT_STREQ(record.GetInfo().GetYInfo().GetName(), "level");
    EXPECT_EQ(history.GetValue(0), 7);

    // The time stamps are still exact after many days.
    clock.Advance(1'000'000'000);
    param.SetValue(3);
    Tick(50);
    Tick(70);
    param.SetValue(5);
    Tick(40);
    EXPECT_EQ(changes(), 3);
    EXPECT_EQ(history.GetValue(0), 5);
    // The samples are 3 at -0.11 s, 3 at -0.04 s and 5 at 0 s. Halfway between the last two lies
    // 4, and -0.2 is older than the first sample, so the default of 7 is returned there.
    EXPECT_NEAR(history.GetValue(-0.02), 4, 1e-6);
    EXPECT_NEAR(history.GetValue(-0.1), 3, 1e-6);
    EXPECT_EQ(history.GetValue(-0.2), 7);

    record.SetPaused(true);
    param.BeginCapture();
    Tick(50);
    record.SetPaused(false);
    record.Disconnect();
    Tick(50);
    EXPECT_FALSE(record.IsCaptured());
    EXPECT_EQ(changes(), 0);
    EXPECT_EQ(history.GetValue(0), 5);
    // Without a source the newest sample stays, but the default is 0 now and no longer 7.
    EXPECT_EQ(history.GetValue(-0.2), 0);

    record.SetRefreshTime(0);
    EXPECT_EQ(record.GetRefreshTime(), 1);
    EXPECT_EQ(history.GetValue(0), 0) << "a new record begins";
}

TEST_F(RecordedValues, ShowACurveOverTime) {
    CCaptureSurfaceFromCurveOverTime record(curve, &timers);
    const Math::IBinaryFunction& history = record.GetValue();
    CListenerCount changes(record.GetValueChangedEventProvider());
    // Time takes the X axis, so the axes of the curve move up: its X becomes Y, and its Y becomes
    // Z.
    EXPECT_STREQ(record.GetInfo().GetYInfo().GetName(), "frequency");
    EXPECT_EQ(record.GetInfo().GetZInfo().GetDefault(), 7);
    curve.SetValue(Math::CConstantFunction(1));
    Tick(100);
    curve.SetValue(Math::CConstantFunction(3));
    Tick(100);
    EXPECT_EQ(changes(), 2);
    EXPECT_EQ(history.GetValue(0, 5), 3);
    EXPECT_NEAR(history.GetValue(-0.05, 5), 2, 1e-6);
    EXPECT_EQ(history.GetValue(-0.2, 5), 7);

    EXPECT_TRUE(record.SetSource(curve));
    EXPECT_EQ(changes(), 1);
    record.SetDuration(1000);
    EXPECT_EQ(changes(), 1);
    EXPECT_EQ(record.GetInfo().GetXInfo().GetMin(), -1);
    EXPECT_EQ(history.GetValue(0, 5), 7);
    record.Disconnect();
    EXPECT_EQ(changes(), 1);
    EXPECT_EQ(history.GetValue(0, 5), 0);
}

TEST_F(RecordedValues, FillTheirDurationWhenATickIsLate) {
    CCurveFromParamOverTime record(param, &timers);
    record.SetRefreshTime(33);
    record.SetDuration(1000);
    param.SetValue(3);
    for (int i = 0; i < 32; ++i) Tick(33);
    for (int i = 0; i < 40; ++i) {
        // One tick is 30 ms late and the next follows after 3 ms. Once the long gap has left the
        // record, 31 intervals cover just 3 + 30 * 33 = 993 ms, so a record with room for no more
        // than these would show the default at -1 s.
        Tick(i == 0 ? 63 : i == 1 ? 3 : 33);
        EXPECT_EQ(record.GetValue().GetValue(-1), 3) << i;
    }
}

TEST_F(RecordedValues, HaveRoomForAnyDuration) {
    CCurveFromParamOverTime paramRecord(param, &timers);
    CCaptureSurfaceFromCurveOverTime curveRecord(curve, &timers);
    const auto expectWorks = [&](auto& record, auto... x) {
        record.SetRefreshTime(1);
        // At 1 ms per tick the largest int would ask for more than two billion samples, and -5
        // counts as a duration of 0, as the range checked below shows.
        for (const int duration : {std::numeric_limits<int>::max(), -5}) {
            record.SetDuration(duration);
            Tick(1);
            Tick(1);
            for (const double time : {-1.0, 0.0, 1.0}) record.GetValue().GetValue(time, x...);
        }
        // The last duration is shorter than the timer's period. Such a record can still be saved
        // and loaded.
        Serialization::CMemDataObject stored;
        // DeSerialize changes its object and the record hands out a const reference, so a copy is
        // used.
        const auto copy = record.GetValue().Clone();
        EXPECT_TRUE(copy->Serialize(stored));
        EXPECT_TRUE(copy->DeSerialize(stored));
        EXPECT_EQ(record.GetInfo().GetXInfo().GetMin(), 0);
        EXPECT_EQ(record.GetInfo().GetXInfo().GetMax(), 0);
    };
    expectWorks(paramRecord);
    expectWorks(curveRecord, 0.0);
}
