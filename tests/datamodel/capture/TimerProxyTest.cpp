/*
 * Checks proxies that hold back the events of a source until the next tick of a timer, while
 * writes through the proxy reach the source at once. One template runs the same steps for numbers,
 * texts and curves, with CStory turning the events of the proxy into a string that is emptied at
 * each look. The later tests cover what differs: a parameter proxy shows the new value of its
 * source before the tick, while an object proxy serves its own copy.
 */
#include "core/FunctionCommand.h"
#include "datamodel/capture/CaptureObjectTimerProxy.h"
#include "datamodel/capture/CaptureParam.h"
#include "datamodel/capture/CaptureParamTimerProxy.h"

#include "math/Constants.h"
#include "tests/core/system/ManualTimers.h"
#include "tests/datamodel/capture/Destroyer.h"
#include "tests/datamodel/capture/SharedValue.h"
#include "tests/datamodel/objects/ListenerCount.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;

namespace {

using CSharedText = TSharedValue<const char*, IConstStringInfo, CStringInfo>;
using CTextProxy = TCaptureObjectTimerProxy<const char*, IConstStringInfo>;
using CSharedCurve = TSharedValue<const Math::IFunction&, IConstCurveInfo, CCurveInfo>;
using CCurveProxy = TCaptureObjectTimerProxy<const Math::IFunction&, IConstCurveInfo>;

/// Logs the events of a value.
class CStory {
public:
    template <class T>
    explicit CStory(T& value)
        : begun_(value.GetBeginCaptureEventProvider(), this, &CStory::OnBegin),
          changed_(value.GetValueChangedEventProvider(), this, &CStory::OnChange),
          ended_(value.GetEndCaptureEventProvider(), this, &CStory::OnEnd) {}

    /// Returns the events since the last call.
    std::string operator()() { return std::exchange(log_, ""); }

private:
    void OnBegin() { log_ += "begin "; }
    void OnChange() { log_ += "change "; }
    void OnEnd() { log_ += "end "; }

    std::string log_;
    // Declared after log_, so the listeners are destroyed before the text that their handlers
    // write to.
    Core::TListener<CStory> begun_;
    Core::TListener<CStory> changed_;
    Core::TListener<CStory> ended_;
};

struct CParamSource : CCaptureParam {
    CParamSource() { GetInfo().SetMax(10); }
};

/// Checks that a proxy follows its source at each tick of the timer, for any kind of value. `a` and
/// `b` are two different values.
template <class TSource, class TProxy, class T>
void ExpectFollowsByTicks(TSource& source, T a, T b) {
    CManualTimers timers;
    source.BeginCapture();
    // The proxy is made in the middle of a gesture. It takes over that state without an event, so
    // the first tick has nothing to tell.
    auto proxy = std::make_unique<TProxy>(source, timers);
    CStory story(*proxy);
    EXPECT_TRUE(proxy->IsCaptured());
    timers.Tick();
    EXPECT_EQ(story(), "");

    source.SetValue(a);
    source.SetValue(b);
    source.EndCapture();
    EXPECT_TRUE(proxy->IsCaptured());
    EXPECT_EQ(story(), "");
    timers.Tick();
    // Two writes become one change, and it comes before the end, so listeners see the last value
    // while the gesture is still open.
    EXPECT_EQ(story(), "change end ");

    source.BeginCapture();
    source.EndCapture();
    timers.Tick();
    EXPECT_EQ(story(), "") << "too short to be seen";

    proxy->SetPaused(true);
    source.BeginCapture();
    source.SetValue(a);
    timers.Tick();
    EXPECT_EQ(story(), "");
    // The open gesture and the change that came during the pause are not lost, but told at the
    // next tick.
    proxy->SetPaused(false);
    timers.Tick();
    EXPECT_EQ(story(), "begin change ");
    source.EndCapture();
    timers.Tick();
    EXPECT_EQ(story(), "end ");

    proxy->BeginCapture();
    // A second begin is ignored, so the single end below is enough to release the source.
    proxy->BeginCapture();
    proxy->SetValue(b);
    EXPECT_TRUE(source.IsCaptured());
    proxy->EndCapture();
    EXPECT_FALSE(source.IsCaptured());
    EXPECT_EQ(story(), "begin change end ");
    timers.Tick();
    EXPECT_EQ(story(), "");

    EXPECT_EQ(proxy->GetRefreshTime(), 50);
    proxy->SetRefreshTime(200);
    EXPECT_EQ(proxy->GetRefreshTime(), 200);
    proxy->SetRefreshTime(-5);
    EXPECT_EQ(proxy->GetRefreshTime(), 1);
    // Another refresh time restarts the timer, but pausing leaves it running, as the log has no
    // stop for it. The last start stands open because the proxy still lives.
    EXPECT_EQ(timers.log, "start 50, stop, start 200, stop, start 1, ");
}

}  // namespace

TEST(TimerProxies, FollowTheirSourceAtEachTick) {
    CParamSource param;
    ExpectFollowsByTicks<ICaptureParam, CCaptureParamTimerProxy>(param, 1.0, 2.0);
    CSharedText text("");
    ExpectFollowsByTicks<CSharedText, CTextProxy>(text, "a", "b");
    CSharedCurve curve{Math::CConstantFunction(0)};
    // T is named as a reference to pass both functions as their interface. The temporaries live
    // until the call returns.
    ExpectFollowsByTicks<CSharedCurve, CCurveProxy, const Math::IFunction&>(
        curve, Math::CConstantFunction(1), Math::CConstantFunction(2));
}

TEST(TimerProxies, MayBeDestroyedByListeners) {
    DestroyAtEachEvent([](CDestroyer& destroyer) {
        CManualTimers timers;
        CParamSource source;
        auto proxy = std::make_unique<CCaptureParamTimerProxy>(source, timers);
        destroyer.SetVictim(proxy);
        destroyer.ListenToAll(source);
        destroyer.ListenToAll(*proxy);
        proxy->BeginCapture();
        // A listener may have reset proxy in the step before, so the calls after the first are
        // guarded. The source goes on in either case.
        if (proxy) proxy->SetValue(1);
        if (proxy) proxy->EndCapture();
        source.BeginCapture();
        source.SetValue(2);
        timers.Tick();
        source.EndCapture();
        timers.Tick();
        proxy.reset();
    });
}

TEST(CaptureParamTimerProxy, NotifiesOfChanges) {
    CManualTimers timers;
    CParamSource source;
    CCaptureParamTimerProxy proxy(source, timers);
    CListenerCount changes(proxy.GetValueChangedEventProvider());
    EXPECT_EQ(&proxy.GetInfo(), &source.GetInfo());
    proxy.SetValue(0);
    EXPECT_EQ(changes(), 0);
    source.SetValue(3);
    EXPECT_EQ(proxy.GetValue(), 3);
    // The source already holds 3, but its change was not told yet. This write delivers it and
    // leaves nothing for the tick.
    proxy.SetValue(3);
    EXPECT_EQ(changes(), 1) << "the change that waited";
    timers.Tick();
    EXPECT_EQ(changes(), 0);
}

TEST(CaptureObjectTimerProxy, MakesOneCopyForEachTickAfterAChange) {
    CManualTimers timers;
    CSharedText source("old");
    CTextProxy proxy(source, timers);
    EXPECT_STREQ(proxy.GetValue(), "old");
    EXPECT_EQ(source.copies, 1);
    for (int i = 0; i < 10; ++i) source.SetValue("new");
    EXPECT_STREQ(proxy.GetValue(), "old");
    timers.Tick();
    timers.Tick();
    EXPECT_STREQ(proxy.GetValue(), "new");
    // One copy was made with the proxy and one at the first tick after the ten writes. The second
    // tick found nothing new.
    EXPECT_EQ(source.copies, 2);

    CListenerCount changes(proxy.GetValueChangedEventProvider());
    source.SetValue("new");
    timers.Tick();
    EXPECT_EQ(changes(), 1) << "an equal text, too";
    source.SetValue(nullptr);
    timers.Tick();
    EXPECT_EQ(proxy.GetValue(), nullptr);
}

TEST(CaptureObjectTimerProxy, CanWriteItsOwnCopy) {
    CManualTimers timers;
    CSharedCurve source{Math::CConstantFunction(7)};
    CCurveProxy proxy(source, timers);
    // The argument lies in the proxy's own copy, so that copy must not be released before the
    // value is taken over.
    proxy.SetValue(proxy.GetValue());
    EXPECT_EQ(proxy.GetValue().GetValue(0), 7);
    EXPECT_EQ(source.GetValue()->GetValue(0), 7);

    // A listener replaces the written value, and the proxy must get the new value at the next tick.
    Core::CFunctionCommand answer([&] { source.SetValue(Math::CConstantFunction(9)); });
    source.GetValueChangedEventProvider().AddListener(answer);
    proxy.SetValue(Math::CConstantFunction(8));
    EXPECT_EQ(proxy.GetValue().GetValue(0), 8);
    timers.Tick();
    EXPECT_EQ(proxy.GetValue().GetValue(0), 9);
}
