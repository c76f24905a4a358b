/*
 * Checks links that write one number to another, either at once or as a glide over time. Such a
 * link also passes on the gesture of its source, and each gesture that it begins must end,
 * whatever happens in between: a new source or target, a pause, or destruction by a listener. The
 * tests of glides use a manual clock and manual timers, so time passes only when the test says so.
 * One fixture computes the source of a glide from its own target, so each step comes back to the
 * link as a possible change of its source.
 */
#include "core/FunctionCommand.h"
#include "datamodel/capture/CaptureFunction.h"
#include "datamodel/capture/CaptureParamConnection.h"
#include "datamodel/capture/CaptureParamLink.h"
#include "datamodel/capture/CaptureParamTimeLink.h"
#include "datamodel/capture/FunctionValueParam.h"

#include "math/FunctionsLibrary.h"
#include "tests/core/system/ManualTimers.h"
#include "tests/datamodel/capture/BalancedGestures.h"
#include "tests/datamodel/capture/Destroyer.h"
#include "tests/datamodel/capture/TestParam.h"
#include "tests/datamodel/objects/ListenerCount.h"
#include "tests/platform/ManualClock.h"

#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <memory>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;

TEST(CaptureParamLink, MapsItsSource) {
    constexpr int kLinear = 6;
    constexpr int kSquare = 8;
    const struct {
        double source, sourceMax;
        bool normalized, reversed;
        int curve;
        double targetMin, targetMax, target;
    } cases[] = {
        {0.25, 1, false, false, kLinear, 0, 1, 0.25},
        {0.25, 1, false, true, kLinear, 0, 1, 0.75},
        {8, 10, false, false, kLinear, 0, 5, 5},
        {2, 10, true, false, kLinear, 100, 200, 120},
        {2, 10, true, true, kLinear, 100, 200, 180},
        {2, 10, false, true, kSquare, 1, 20, 17},
        {2.5, 10, true, true, kSquare, 100, 200, 193.75},
    };
    // If the numbers are not normalized, the value itself is mapped and then limited: 8 becomes 5
    // in a target up to 5, and 2 squared and reversed becomes 1 + 20 - 4 = 17. If they are, the
    // share of the range is mapped: 2 of 10 becomes 120, reversed 180.
    for (const auto& c : cases) {
        CTestParam source(0, c.sourceMax, 0);
        CTestParam target(c.targetMin, c.targetMax, 0);
        CCaptureParamLink link(&source);
        link.SetTarget(&target);
        link.SetNormalized(c.normalized);
        link.SetReversed(c.reversed);
        link.SetResponseCurve(c.curve);
        link.SetEnabled(true);
        source.SetValue(c.source);
        EXPECT_DOUBLE_EQ(target.GetValue(), c.target) << c.source << " of " << c.sourceMax;
    }
}

TEST(CaptureParamLink, FollowsOnlyWhileItIsEnabledAndNotPaused) {
    CTestParam source(0, 10, 1);
    CTestParam target(0, 10, 0);
    CCaptureParamLink link(&source);
    link.SetTarget(&target);
    CListenerCount enableChanges(link.GetEnableChangedEventProvider());
    source.SetValue(2);
    EXPECT_EQ(target.GetValue(), 0);
    link.SetEnabled(true);
    EXPECT_EQ(target.GetValue(), 2);
    link.Pause(true);
    source.SetValue(3);
    link.SetEnabled(false);
    link.SetEnabled(true);
    EXPECT_EQ(target.GetValue(), 2);
    // Three calls of `SetEnabled` are counted, but not the pause. Reading the count also resets
    // it, as the 0 below shows.
    EXPECT_EQ(enableChanges(), 3);
    link.Pause(false);
    EXPECT_EQ(target.GetValue(), 3);
    EXPECT_EQ(enableChanges(), 0);
    // The number of reactions is limited for each change, not for all changes together.
    for (int i = 0; i < 500; ++i) source.SetValue(i % 10);
    EXPECT_EQ(target.GetValue(), 9);

    CTestParam other(0, 10, 7);
    link.SetSource(&other);
    EXPECT_EQ(target.GetValue(), 7);
    EXPECT_EQ(enableChanges(), 2);
    source.SetValue(4);
    EXPECT_EQ(target.GetValue(), 7);
    link.Disconnect();
    other.SetValue(8);
    EXPECT_EQ(target.GetValue(), 7);
    EXPECT_TRUE(link.IsEnabled());
}

TEST(CaptureParamLink, SupportsTransferOnModifyOnlyAndDiffMode) {
    CTestParam source(0, 10, 3);
    CTestParam target(0, 100, 10);
    CCaptureParamLink link(&source);
    link.SetTransferOnModifyOnly(true);
    link.SetTarget(&target);
    link.SetEnabled(true);
    link.SetReversed(true);
    link.SetReversed(false);
    // Neither enabling nor the two reversals may transfer the 3, since the source has not changed.
    EXPECT_EQ(target.GetValue(), 10);
    source.SetValue(4);
    EXPECT_EQ(target.GetValue(), 4);

    link.SetTransferOnModifyOnly(false);
    link.SetEnabled(false);
    link.SetDiffMode(true);
    target.SetValue(10);
    link.SetEnabled(true);
    // Enabling only takes 4 as the value to compare with. The next change to 6 adds 2 to the 10.
    EXPECT_EQ(target.GetValue(), 10);
    source.SetValue(6);
    EXPECT_EQ(target.GetValue(), 12);
    link.SetDiffMode(false);
    EXPECT_EQ(target.GetValue(), 6);
}

/// Two sources change the same target, like two knobs that move the same widget.
TEST(CaptureParamLink, AddsUpSmallStepsOfAWholeNumberInDiffMode) {
    CTestParam sources[] = {{0, 10, 0}, {0, 10, 0}};
    CTruncatingParam target(-5, 8, 0);
    CCaptureParamLink links[2];
    for (int i = 0; i < 2; ++i) {
        links[i].SetDiffMode(true);
        links[i].SetSource(&sources[i]);
        links[i].SetTarget(&target);
        links[i].SetEnabled(true);
    }
    // Moves both sources in turn. If the target dropped the fraction of each step of 0.25, it
    // would stay at 0.
    const auto move = [&](double from, double step, int count) {
        for (int i = 1; i <= count; ++i) {
            for (CTestParam& source : sources) source.SetValue(from + i * step);
        }
        return target.GetValue();
    };
    EXPECT_EQ(move(0, 0.25, 12), 6);
    // The sources stop at 0 after 12 of the 20 steps, so the target loses 6, not 10.
    EXPECT_EQ(move(3, -0.25, 20), 0);
    // The range of the target limits the sum.
    EXPECT_EQ(move(0, 0.75, 8), 8);
    // What exceeded the limit is not kept: 12 was cut to 8, so two steps back by both sources lead
    // to 4.
    EXPECT_EQ(move(6, -1, 2), 4);
    // The steps that were added up do not change the value that a preset restores.
    EXPECT_EQ(move(4, -0.25, 9), 0);
    // At this point the exact sum is 4 - 4.5 = -0.5. If that rest survived the pause, the 5 would
    // not stay.
    for (CCaptureParamLink& link : links) link.Pause(true);
    target.SetValue(5);
    for (CCaptureParamLink& link : links) link.Pause(false);
    EXPECT_EQ(target.GetValue(), 5);
}

TEST(CaptureParamLink, MayBeDestroyedByListeners) {
    DestroyAtEachEvent([](CDestroyer& destroyer) {
        CTestParam source(0, 10, 0);
        CTestParam targets[] = {{0, 10, 0}, {0, 10, 0}};
        auto link = std::make_unique<CCaptureParamLink>(&source);
        destroyer.SetVictim(link);
        destroyer.ListenTo(link->GetEnableChangedEventProvider());
        destroyer.ListenTo(link->GetReversedChangedEventProvider());
        for (CTestParam& target : targets) destroyer.ListenToAll(target);
        link->SetTarget(&targets[0]);
        source.BeginCapture();
        link->SetEnabled(true);
        source.SetValue(1);
        // Each call can destroy the link, so it has to be checked again before the next one.
        if (link) link->SetReversed(true);
        if (link) link->SetTarget(&targets[1]);
        if (link) link->SetSource(&source);
        if (link) link->Disconnect();
        source.EndCapture();
        link.reset();
        for (const CTestParam& target : targets) EXPECT_FALSE(target.IsCaptured());
    });
}

TEST(CaptureParamLink, MayGetItsNextTargetFromAListener) {
    CTestParam source(0, 10, 3);
    CTestParam targets[] = {{0, 10, 0}, {0, 10, 0}, {0, 10, 0}};
    CCaptureParamLink link(&source);
    link.SetTarget(&targets[0]);
    link.SetEnabled(true);
    Core::CFunctionCommand setNext([&] { link.SetTarget(&targets[2]); });
    targets[0].GetEndCaptureEventProvider().AddListener(setNext);
    source.BeginCapture();
    // Ends the gesture on `targets[0]`, whose listener sets `targets[2]` while this call is still
    // running. The inner call is the later decision and must win.
    link.SetTarget(&targets[1]);
    EXPECT_EQ(targets[2].GetValue(), 3);
    EXPECT_TRUE(targets[2].IsCaptured());
    source.EndCapture();
    for (const CTestParam& target : targets) EXPECT_FALSE(target.IsCaptured());
}

/// Another widget may have ended the gesture on the same target.
TEST(CaptureParamLink, BeginsAGestureAgainIfOthersHaveEndedIt) {
    CTestParam source(0, 10, 0);
    CTestParam target(0, 10, 0);
    CCaptureParamLink link(&source);
    link.SetTarget(&target);
    link.SetEnabled(true);
    source.BeginCapture();
    // Begins and ends a gesture on the target, which closes the one that the link began.
    SetByGesture(target, 5);
    source.SetValue(1);
    EXPECT_TRUE(target.IsCaptured());
    source.EndCapture();
    EXPECT_FALSE(target.IsCaptured());
}

/// A listener to the target writes the source while the link is being destroyed.
TEST(CaptureParamLink, WritesNothingWhileItIsDestroyed) {
    CTestParam source(0, 10, 0);
    CTestParam target(0, 10, 0);
    auto link = std::make_unique<CCaptureParamLink>(&source);
    link->SetTarget(&target);
    link->SetEnabled(true);
    source.BeginCapture();
    Core::CFunctionCommand write([&] { source.SetValue(5); });
    target.GetEndCaptureEventProvider().AddListener(write);
    link.reset();
    EXPECT_EQ(source.GetValue(), 5);
    EXPECT_EQ(target.GetValue(), 0);
}

namespace {

// `makeLink` creates the unconnected link, because the constructors differ: the gliding link needs
// timers. A target that is set during a gesture must join it at once, and must be out of it when
// all is over.
template <class TLink>
void ExpectBalancedGesturesOfSingleLink(std::function<std::unique_ptr<TLink>()> makeLink) {
    CTestParam newSource(0, 10, 0);
    CTestParam newTarget(0, 10, 0);
    ExpectBalancedGestures<TLink>(
        [&](CTestParam& source, CTestParam& target) {
            std::unique_ptr<TLink> link = makeLink();
            link->SetSource(&source);
            link->SetTarget(&target);
            return link;
        },
        {
            {"new source", [&](auto& link) { link->SetSource(&newSource); }, true},
            {"new target",
             [&](auto& link) {
                 link->SetTarget(&newTarget);
                 EXPECT_TRUE(newTarget.IsCaptured());
             },
             true},
        });
    EXPECT_FALSE(newTarget.IsCaptured());
}

}  // namespace

TEST(CaptureParamLink, EndsEachGestureThatItBegan) {
    ExpectBalancedGesturesOfSingleLink<CCaptureParamLink>(
        [] { return std::make_unique<CCaptureParamLink>(); });
}

namespace {

class CaptureParamTimeLink : public testing::Test {
protected:
    // The clock has to advance first, because the step of a glide depends on the time that has
    // passed when its timer runs.
    void Tick(int ms) {
        clock.Advance(ms);
        timers.Tick();
    }

    // The link is declared after all that it uses, so it is destroyed before the clock, the timers
    // and the numbers.
    CManualClock clock;
    CManualTimers timers;
    CTestParam source{0, 20, 0};
    CTestParam target{0, 10, 0};
    CCaptureParamTimeLink link{&timers};
};

/// The link moves a parameter gradually to the nearest whole number, which is computed from the
/// parameter itself.
class CaptureParamTimeLinkToSteps : public CaptureParamTimeLink {
protected:
    CaptureParamTimeLinkToSteps() {
        rounding.SetValue(*Math::FunctionsLibrary::GetRoundFunction());
        Connect(link);
    }
    // `steps` and `rounding` are destroyed before `link`, which belongs to the base class, so the
    // link must let go of them here.
    ~CaptureParamTimeLinkToSteps() override { link.Disconnect(); }

    void Connect(CCaptureParamTimeLink& glide) {
        glide.SetSource(&steps);
        glide.SetTarget(&target);
        glide.SetEnabled(true);
    }

private:
    CCaptureCurve rounding;
    CCaptureCurveValueParam steps{&rounding, &target};
};

}  // namespace

TEST_F(CaptureParamTimeLink, EndsEachGestureThatItBegan) {
    ExpectBalancedGesturesOfSingleLink<CCaptureParamTimeLink>(
        [&] { return std::make_unique<CCaptureParamTimeLink>(&timers); });
}

TEST_F(CaptureParamTimeLink, GlidesByElapsedTimeAndKeepsTheGestureOpen) {
    EXPECT_EQ(timers.log, "start 50, ");
    link.SetSource(&source);
    link.SetTarget(&target);
    link.SetEnabled(true);
    SetByGesture(source, 12.0);
    // The target limits the 12 to 10, and a glide takes 250 ms, so 50 ms are a fifth of the way:
    // 2.
    for (const double value : {2.0, 4.0}) {
        Tick(50);
        EXPECT_DOUBLE_EQ(target.GetValue(), value);
    }
    Tick(100);
    EXPECT_DOUBLE_EQ(target.GetValue(), 8.0);
    // Disabling does not stop a glide that is under way. It goes on to its end and then ends the
    // gesture.
    link.SetEnabled(false);
    EXPECT_TRUE(target.IsCaptured());
    Tick(500);
    EXPECT_EQ(target.GetValue(), 10.0);
    EXPECT_FALSE(target.IsCaptured());
}

TEST_F(CaptureParamTimeLink, EndsTheGestureIfTheTargetIsAlreadyThere) {
    link.SetSource(&source);
    link.SetTarget(&target);
    link.SetEnabled(true);
    SetByGesture(source, 10.0);
    Tick(50);
    ASSERT_TRUE(target.IsCaptured());
    // The glide has come to 2. With the same value as its new goal, nothing is left to do, so the
    // gesture must end without another tick.
    source.SetValue(target.GetValue());
    EXPECT_FALSE(target.IsCaptured());
    Tick(50);
    EXPECT_EQ(target.GetValue(), 2.0);
}

TEST_F(CaptureParamTimeLink, MayBeDestroyedDuringAGlide) {
    DestroyAtEachEvent([&](CDestroyer& destroyer) {
        CTestParam from(0, 10, 0);
        CTestParam to(0, 10, 0);
        auto glide = std::make_unique<CCaptureParamTimeLink>(&timers);
        destroyer.SetVictim(glide);
        destroyer.ListenToAll(to);
        glide->SetSource(&from);
        glide->SetTarget(&to);
        glide->SetEnabled(true);
        SetByGesture(from, 5);
        Tick(50);
        if (glide) glide->FinishGlides();
        glide.reset();
        EXPECT_FALSE(to.IsCaptured());
        // This state does not belong to a single link, so it must be reset even if the link dies
        // during a step.
        EXPECT_FALSE(CCaptureParamTimeLink::IsGlidingInGesture());
    });
}

/// Two links gradually move the same parameter to the nearest whole number.
TEST_F(CaptureParamTimeLinkToSteps, EndsTheGestureAfterAGlideBackToItsOrigin) {
    CCaptureParamTimeLink other(&timers);
    Connect(other);
    SetByGesture(target, 2.4);
    target.SetValue(3.4);  // by the host
    Tick(50);
    EXPECT_TRUE(target.IsCaptured());
    Tick(250);
    EXPECT_EQ(target.GetValue(), 3.0);
    EXPECT_FALSE(target.IsCaptured());
}

TEST_F(CaptureParamTimeLinkToSteps, ReachesInTimeAStepThatFollowsItsTarget) {
    SetByGesture(target, 2.5);
    for (int i = 0; i < 5; ++i) {
        // From 2.5 to 3 in five ticks are steps of 0.1. Each write makes the link's source compute
        // its value again. If that restarted the glide, it would cover only a fifth of the rest
        // each time and not arrive.
        EXPECT_DOUBLE_EQ(target.GetValue(), 2.5 + 0.1 * i);
        Tick(50);
    }
    EXPECT_EQ(target.GetValue(), 3.0);
    EXPECT_FALSE(target.IsCaptured());
}

/// The target may be the width of a widget, which follows the level of a sound.
TEST_F(CaptureParamTimeLink, MovesARoundingTargetWhileItsSourceMoves) {
    struct CRoundingParam : CTestParam {
        using CTestParam::CTestParam;
        void SetValue(double value) override { CTestParam::SetValue(std::round(value)); }
    };
    CRoundingParam rounding(0, 10, 0);
    rounding.GetInfo().SetType(kInteger);
    link.SetSource(&source);
    link.SetTarget(&rounding);
    link.SetEnabled(true);
    // In 10 ms, a glide from 0 to 9 advances by 0.36, which the target rounds to 0. If each change
    // of the source started again from the rounded value, the target would never leave 0.
    for (int i = 0; i < 100; ++i) {
        clock.Advance(10);
        source.SetValue(i % 2 ? 9.0 : 8.9);
        timers.Tick();
    }
    EXPECT_EQ(rounding.GetValue(), 9.0);
}

TEST_F(CaptureParamTimeLink, LeavesAloneWhatIsSetDuringAGlide) {
    link.SetSource(&source);
    link.SetTarget(&target);
    link.SetEnabled(true);
    SetByGesture(source, 10.0);
    Tick(100);
    // The target was at 4 here. A value from elsewhere wins over the glide, which then gives up
    // and ends its gesture.
    target.SetValue(7.0);
    Tick(50);
    EXPECT_EQ(target.GetValue(), 7.0);
    EXPECT_FALSE(target.IsCaptured());
    source.SetValue(5.0);
    Tick(250);
    EXPECT_EQ(target.GetValue(), 5.0);
}

/// A knob sets a parameter, which the link then moves gradually to the nearest whole number.
/// Meanwhile, a preset is loaded, which pauses the links.
TEST_F(CaptureParamTimeLinkToSteps, EndsTheGestureAlsoAfterAPause) {
    CCaptureParamConnection connection;
    connection.SetFirst(&source);
    connection.SetSecond(&target);
    connection.SetEnabled(true);
    SetByGesture(source, 8.9);
    Tick(50);
    for (const bool paused : {true, false}) {
        connection.Pause(paused);
        link.Pause(paused);
    }
    for (int i = 0; i < 10; ++i) Tick(50);
    EXPECT_EQ(target.GetValue(), 9.0);
    EXPECT_FALSE(source.IsCaptured() || target.IsCaptured());
}

/// `SetValue` does not round, not even for integer parameters. Here, the link does that.
TEST_F(CaptureParamTimeLinkToSteps, GlidesToTheNumberThatIsNearestToWhatWasSet) {
    target.GetInfo().SetType(kInteger);
    // 8.1 has to become 8 and 8.9 has to become 9, so the goal must come from the number as it was
    // set, with its fraction.
    for (const double value : {8.1, 8.9}) {
        SetByGesture(target, value);
        for (int i = 0; i < 10; ++i) Tick(50);
        EXPECT_EQ(target.GetValue(), std::round(value));
    }
}

/// The target may be the angle of a needle, which follows the level of a sound.
TEST_F(CaptureParamTimeLink, KeepsUpWithASourceThatMovesAllTheTime) {
    link.SetSource(&source);
    link.SetTarget(&target);
    link.SetEnabled(true);
    source.BeginCapture();
    for (int i = 0; i < 100; ++i) {
        clock.Advance(50);
        source.SetValue(8.0 + i % 2);
        timers.Tick();
        // By now, more than 1 s has passed, four times the length of a glide, so the target has
        // caught up. It then stays near the middle of 8 and 9.
        if (i >= 20) {
            EXPECT_NEAR(target.GetValue(), 8.5, 0.2);
        }
    }
    source.EndCapture();
    // The glide outlasts the gesture of its source, and the target's gesture lasts as long as the
    // glide.
    EXPECT_TRUE(target.IsCaptured());
    for (int i = 0; i < 5; ++i) Tick(50);
    EXPECT_EQ(target.GetValue(), 9.0);
    EXPECT_FALSE(target.IsCaptured());
}

TEST_F(CaptureParamTimeLink, ArrivesAtAValueThatGlidesBack) {
    CCaptureParamTimeLink back(&timers);
    link.SetSource(&source);
    link.SetTarget(&target);
    back.SetSource(&target);
    back.SetTarget(&source);
    link.SetEnabled(true);
    // Each step of `link` changes the source of `back`, which could pull `source` from 10 down to
    // the target's value. The first glide must win.
    back.SetEnabled(true);
    SetByGesture(source, 10.0);
    for (int i = 0; i < 10; ++i) Tick(50);
    EXPECT_EQ(target.GetValue(), 10.0);
    EXPECT_FALSE(source.IsCaptured() || target.IsCaptured());
}

TEST_F(CaptureParamTimeLink, JumpsWithoutADuration) {
    link.SetDuration(0);
    link.SetSource(&source);
    link.SetTarget(&target);
    link.SetEnabled(true);
    SetByGesture(source, 5.0);
    EXPECT_EQ(target.GetValue(), 5.0);
    EXPECT_FALSE(target.IsCaptured());
}

TEST_F(CaptureParamTimeLink, StartsTheNextGlideFromTheEndOfTheLast) {
    link.SetSource(&source);
    link.SetTarget(&target);
    link.SetEnabled(true);
    // Changes the source during the last step of the glide. The new glide has to start at 10 and
    // take its own 250 ms.
    Core::CFunctionCommand turnBack([&] {
        if (target.GetValue() == 10.0) source.SetValue(5.0);
    });
    target.GetValueChangedEventProvider().AddListener(turnBack);
    source.SetValue(10.0);
    Tick(250);
    EXPECT_EQ(target.GetValue(), 10.0);
    Tick(250);
    EXPECT_EQ(target.GetValue(), 5.0);
}

TEST_F(CaptureParamTimeLink, EndsItsGlideWhenItGetsAnotherTarget) {
    CTestParam other(0, 10, 3);
    link.SetSource(&source);
    link.SetTarget(&target);
    link.SetEnabled(true);
    SetByGesture(source, 10.0);
    link.SetEnabled(false);
    // The disabled link still glides. A new target ends this at once and must not inherit the rest
    // of the glide.
    link.SetTarget(&other);
    EXPECT_FALSE(target.IsCaptured());
    Tick(50);
    EXPECT_EQ(other.GetValue(), 3.0);
}
