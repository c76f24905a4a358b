/*
 * Lets one thread write a text while another writes and ticks through a proxy, and checks that
 * both sides agree in the end. A fresh proxy meets the same source in each of 500 rounds, which
 * gives rare interleavings a chance to occur.
 */
#include "datamodel/capture/CaptureObjectTimerProxy.h"

#include "tests/core/system/ManualTimers.h"
#include "tests/datamodel/capture/SharedValue.h"

#include <gtest/gtest.h>

#include <string>
#include <thread>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;

TEST(CaptureObjectTimerProxy, EndsOnTheLastValueOfAnyThread) {
    CManualTimers timers;
    TSharedValue<const char*, IConstStringInfo, CStringInfo> source("");
    for (int round = 0; round < 500; ++round) {
        TCaptureObjectTimerProxy<const char*, IConstStringInfo> proxy(source, timers);
        std::thread other([&] {
            source.BeginCapture();
            for (int i = 0; i < 20; ++i) source.SetValue(std::to_string(i).c_str());
            source.EndCapture();
        });
        for (int i = 0; i < 10; ++i) {
            proxy.SetValue("mine");
            timers.Tick();
        }
        other.join();
        // No writer is left after the join, so one tick must be enough to bring in the last change
        // and the end of the gesture.
        timers.Tick();
        // Either thread may have written last, so the expected text, 19 or mine, is asked of the
        // source.
        const auto last = source.GetValue();
        ASSERT_STREQ(proxy.GetValue(), last.get());
        ASSERT_FALSE(proxy.IsCaptured());
    }
}
