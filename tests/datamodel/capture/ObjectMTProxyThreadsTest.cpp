/*
 * Checks proxies that show an object of another thread on the test's own thread. `loop` is the
 * thread of the sources. Their changes are posted to `here`, and the proxies show them only when
 * the test calls `here.Run()`, so a test can look at the state before and after. In the other
 * direction, a write to a proxy has reached the source when the call returns. A test may touch a
 * source directly only while the loop is not working on it.
 */
#include "datamodel/capture/ObjectMTProxy.h"

#include "core/FunctionCommand.h"
#include "core/system/InvocationQueue.h"
#include "core/system/MessageLoop.h"
#include "datamodel/capture/CaptureFunction.h"
#include "datamodel/capture/CaptureParam.h"
#include "datamodel/capture/CaptureParamLink.h"
#include "datamodel/capture/CaptureString.h"
#include "math/Constants.h"
#include "tests/datamodel/objects/ListenerCount.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <memory>
#include <random>
#include <string>
#include <thread>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;

namespace {

using CParamProxy = TObjectMTProxy<double, IConstParamInfo>;
using CStringProxy = TObjectMTProxy<const char*, IConstStringInfo>;
using CCurveProxy = TObjectMTProxy<const Math::IFunction&, IConstCurveInfo>;

/// An invoker for the test's own thread. It runs the posted commands when the test calls `Run`.
class CTestInvoker : public System::IThreadInvoker {
public:
    bool InvokeSync(Core::ICommand*, Core::EOwnership) override { return false; }
    // The loop's thread calls this too, so the count is atomic. The command stays in the queue
    // until `Run`.
    bool InvokeAsync(Core::ICommand* command, Core::EOwnership ownership) override {
        ++posted;
        queue_.Add(command, ownership);
        return true;
    }
    // Continues until the queue is empty, so it also runs commands that are posted meanwhile.
    void Run() {
        while (queue_.RunNext()) {
        }
    }

    std::atomic<int> posted = 0;

private:
    System::CInvocationQueue queue_;
};

struct CParamSource : CCaptureParam {
    CParamSource() { GetInfo().SetMax(10); }
};

void Write(ICaptureParam& source, int value) { source.SetValue(value); }
void Write(ICaptureString& source, int value) { source.SetValue(std::to_string(value).c_str()); }
void Write(ICaptureCurve& source, int value) { source.SetValue(Math::CConstantFunction(value)); }

int Read(IConstCaptureParam& value) { return static_cast<int>(value.GetValue()); }
// `std::stoi` throws on an empty text, so a number must have been written before.
int Read(IConstCaptureString& value) { return std::stoi(value.GetValue()); }
int Read(IConstCaptureCurve& value) { return static_cast<int>(value.GetValue().GetValue(0)); }

struct MTProxies : testing::Test {
    // Runs `action` on the loop's thread and waits for it, so it may refer to locals of the test,
    // and the source is at rest afterwards.
    void AtSource(std::function<void()> action) {
        Core::CFunctionCommand command(std::move(action));
        ASSERT_TRUE(loop.InvokeSync(&command, Core::kBorrowed));
    }

    /// Checks that the proxy has the last value of its source after each burst of changes and
    /// gestures, whichever values it got during the burst. Half of the bursts end with the value
    /// with which they began.
    template <class TProxy, class TSource>
    void ExpectNothingLost(TSource& source, int bursts) {
        Write(source, 0);
        std::atomic<int> begun = 0;
        std::atomic<int> ended = 0;
        Core::CFunctionCommand change([&] {
            std::minstd_rand random;
            // Waits for a random short time, so that the changes meet the other thread at varying
            // moments. `volatile` keeps the loop from being optimized away.
            const auto rest = [&] {
                for (volatile unsigned i = random() % 64; i > 0;) i = i - 1;
            };
            for (int burst = 1, last = 0; burst <= bursts; ++burst) {
                while (begun < burst) std::this_thread::yield();
                const int first = last;
                for (int changes = 2 + random() % 5; changes > 0; --changes) {
                    // The last change of an odd burst goes back to `first`. A proxy that took a
                    // value from the middle must not miss this return. Few different values, 0 to
                    // 3, make repetitions frequent.
                    last = changes == 1 && burst % 2 ? first : random() % 4;
                    Write(source, last);
                    if (random() % 2) {
                        source.BeginCapture();
                    } else {
                        source.EndCapture();
                    }
                    rest();
                }
                ended = burst;
            }
        });
        TProxy proxy(source, here, loop);
        // The command is borrowed and uses locals by reference, so this function must not return
        // before it has finished.
        loop.InvokeAsync(&change, Core::kBorrowed);
        int wrong = 0;
        // Limit the time: on a busy machine, each burst can take long.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        for (int burst = 1; burst <= bursts && std::chrono::steady_clock::now() < end; ++burst) {
            begun = burst;
            while (ended < burst) here.Run();
            // The last update may have been posted after the last `Run` above but before `ended`
            // was read.
            here.Run();
            // The loop's thread now waits for the next `begun`, so the source can be read here.
            wrong += Read(proxy) != Read(source) || proxy.IsCaptured() != source.IsCaptured();
        }
        EXPECT_EQ(wrong, 0);
        // After a timeout, this lets the remaining bursts go on, otherwise the command would wait
        // forever.
        begun = bursts;
        while (ended < bursts) here.Run();
    }

    // Declared before `loop`, so it is destroyed after it and can still take what the loop posts.
    CTestInvoker here;
    System::CMessageLoopThread loop;
};

}  // namespace

TEST_F(MTProxies, ShowTheLastValueOfTheirSource) {
    CParamSource param;
    ExpectNothingLost<CParamProxy>(param, 20000);
    CCaptureString string;
    ExpectNothingLost<CStringProxy>(string, 20000);
    CCaptureCurve curve;
    ExpectNothingLost<CCurveProxy>(curve, 20000);
}

TEST_F(MTProxies, CountABurstAsOneChange) {
    CParamSource param;
    CCaptureCurve curve;
    CParamProxy paramProxy(param, here, loop);
    CCurveProxy curveProxy(curve, here, loop);
    CListenerCount paramChanges(paramProxy.GetValueChangedEventProvider());
    CListenerCount curveChanges(curveProxy.GetValueChangedEventProvider());
    AtSource([&] {
        for (int i = 1; i <= 10; ++i) {
            Write(param, i);
            Write(curve, i);
        }
    });
    // 20 writes, but only one command for each proxy.
    EXPECT_EQ(here.posted, 2);
    EXPECT_EQ(Read(paramProxy), 0);
    here.Run();
    EXPECT_EQ(Read(paramProxy), 10);
    EXPECT_EQ(Read(curveProxy), 10);
    EXPECT_EQ(paramChanges(), 1);
    EXPECT_EQ(curveChanges(), 1);

    AtSource([&] {
        Write(param, 3);
        Write(param, 10);
    });
    here.Run();
    // The value is 10 again when the update runs, so listeners hear nothing.
    EXPECT_EQ(paramChanges(), 0);
}

TEST_F(MTProxies, WriteToTheirSource) {
    CParamSource param;
    CCaptureString string;
    CCaptureCurve curve;
    {
        CParamProxy proxy(param, here, loop);
        CListenerCount changes(proxy.GetValueChangedEventProvider());
        CListenerCount begun(proxy.GetBeginCaptureEventProvider());
        proxy.BeginCapture();
        EXPECT_TRUE(param.IsCaptured());
        proxy.SetValue(10);
        proxy.SetValue(10);
        here.Run();
        EXPECT_EQ(param.GetValue(), 10);
        EXPECT_EQ(changes(), 1);
        EXPECT_EQ(begun(), 1);
        proxy.SetValue(12);
        EXPECT_EQ(proxy.GetValue(), 12);
        here.Run();
        EXPECT_EQ(proxy.GetValue(), 10) << "the source has limited it";
        proxy.EndCapture();
        EXPECT_FALSE(param.IsCaptured());
    }
    {
        CStringProxy proxy(string, here, loop);
        proxy.SetValue("abc");
        // The argument points into the proxy's own text, which must not be overwritten before it
        // has been read.
        proxy.SetValue(proxy.GetValue() + 1);
        EXPECT_STREQ(string.GetValue(), "bc");
        proxy.SetValue(nullptr);
        EXPECT_STREQ(proxy.GetValue(), "");
    }
    {
        CCurveProxy proxy(curve, here, loop);
        CListenerCount changes(proxy.GetValueChangedEventProvider());
        proxy.SetValue(Math::CConstantFunction(5));
        proxy.SetValue(proxy.GetValue());
        EXPECT_EQ(Read(proxy), 5);
        EXPECT_EQ(Read(curve), 5);
        // The values are there at once, but the event waits for `Run`, and two writes make one
        // event.
        EXPECT_EQ(changes(), 0);
        here.Run();
        EXPECT_EQ(changes(), 1);
    }
}

/// Two links keep `number`, on this thread, equal to `param`, on another thread. `param` changes
/// again while its last change is still being copied.
TEST_F(MTProxies, WriteNoOldValuesBack) {
    CParamSource param;
    CParamSource number;
    CParamProxy proxy(param, here, loop);
    Core::CFunctionCommand goOn([&] {
        // This changes the source in the middle of the update to 5. If `back` then returned the 5
        // through `number`, the 6 would be lost.
        if (proxy.GetValue() == 5) AtSource([&] { Write(param, 6); });
    });
    proxy.GetValueChangedEventProvider().AddListener(goOn);
    CCaptureParamLink there(&proxy);
    there.SetTarget(&number);
    there.SetEnabled(true);
    CCaptureParamLink back(&number);
    back.SetTarget(&proxy);
    back.SetEnabled(true);
    AtSource([&] { Write(param, 5); });
    here.Run();
    EXPECT_EQ(param.GetValue(), 6);
    EXPECT_EQ(number.GetValue(), 6);
    number.SetValue(7);
    EXPECT_EQ(param.GetValue(), 7);
}

TEST_F(MTProxies, FollowTheDescriptorOfTheirSource) {
    CParamSource param;
    CParamProxy proxy(param, here, loop);
    EXPECT_EQ(proxy.GetInfo().GetMax(), 10);
    AtSource([&] {
        param.GetInfo().SetMax(20);
        param.GetInfo().SetMin(5);
    });
    EXPECT_EQ(proxy.GetInfo().GetMax(), 10);
    here.Run();
    EXPECT_EQ(proxy.GetInfo().GetMax(), 20);
    EXPECT_EQ(proxy.GetInfo().GetMin(), 5);
}

TEST_F(MTProxies, MayBeDestroyedBeforeAnUpdateAndOutliveTheLoop) {
    CParamSource param;
    param.BeginCapture();
    auto proxy = std::make_unique<CParamProxy>(param, here, loop);
    EXPECT_TRUE(proxy->IsCaptured());
    AtSource([&] {
        Write(param, 1);
        param.EndCapture();
    });
    proxy.reset();
    // The queued update must not touch the proxy, which is gone.
    here.Run();

    // From here on, no thread runs the loop's commands, so the proxy must reach the source without
    // one.
    loop.Stop();
    proxy = std::make_unique<CParamProxy>(param, here, loop);
    EXPECT_EQ(Read(*proxy), 1);
    proxy->SetValue(2);
    EXPECT_EQ(Read(param), 2);
    proxy.reset();
    here.posted = 0;
    Write(param, 3);
    // A destroyed proxy no longer listens to its source.
    EXPECT_EQ(here.posted, 0);
}
