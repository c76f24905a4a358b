/*
 * Exercises links that combine several sources into several targets: numbers, texts and curves.
 * The tests read a target right after they change a source, since a link writes during the call
 * that changes its source. An object may be both source and target, and links may form rings, so
 * many checks are about writes that must not happen. Others watch gestures, which have to end
 * wherever the link began them.
 */
#include "core/FunctionCommand.h"
#include "datamodel/capture/CaptureCurveLink.h"
#include "datamodel/capture/CaptureFunction.h"
#include "datamodel/capture/CaptureParamLink.h"
#include "datamodel/capture/CaptureString.h"
#include "datamodel/capture/MultipleCaptureCurveLink.h"
#include "datamodel/capture/MultipleCaptureParamLink.h"
#include "datamodel/capture/MultipleCaptureStringLink.h"

#include "math/Constants.h"
#include "math/FunctionsLibrary.h"
#include "tests/datamodel/capture/BalancedGestures.h"

#include <cmath>
#include <cstring>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;

TEST(MuxFunctions, CombineNumbers) {
    // Each row is one call with its expected result. A leading minus negates the result, so `-max`
    // of 1 and 7 is -7. `<` rejects 1, 1, 3, while `<=` accepts it, and a single number passes
    // `=`. Without a name, 1 and 3 give their mean. Without values, the result is 0.
    const struct {
        const char* name;
        std::vector<double> values;
        double result;
    } cases[] = {
        {"max", {1, 7, 3}, 7}, {"max", {1, NAN}, 1}, {"min", {4, 1, 3}, 1}, {"min", {1, NAN, 3}, 3},
        {"mean", {1, 3}, 2},   {nullptr, {1, 3}, 2}, {"other", {}, 0},      {"max", {}, 0},
        {"-max", {1, 7}, -7},  {"-min", {1, 7}, -1}, {"-mean", {1, 3}, -2}, {"<", {1, 2, 3}, 1},
        {"<", {1, 1, 3}, 0},   {"<=", {1, 1, 3}, 1}, {">", {3, 2, 2}, 0},   {">=", {3, 2, 2}, 1},
        {"=", {2, 2, 2}, 1},   {"=", {2, 2, 3}, 0},  {"=", {2}, 1},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(FindMuxFunction(c.name)(c.values), c.result) << (c.name ? c.name : "none");
    }
}

TEST(MultipleCaptureParamLink, WritesAllTargetsButTheOneThatChanged) {
    CTestParam a(0, 10, 1);
    CTestParam b(0, 10, 7);
    CTestParam target(0, 10, 0);
    CMultipleCaptureParamLink link;
    link.AddSource(&a);
    link.AddSource(&b);
    link.AddTarget(&a);
    link.AddTarget(&target);
    EXPECT_EQ(target.GetValue(), 0);
    link.SetEnabled(true);
    EXPECT_EQ(a.GetValue(), 7);
    EXPECT_EQ(target.GetValue(), 7);
    b.SetValue(2);
    EXPECT_EQ(a.GetValue(), 7);
    a.SetValue(1);
    // `a` is the one that changed, so it keeps its 1, and only `target` gets the maximum of 1 and
    // 2.
    EXPECT_EQ(a.GetValue(), 1);
    EXPECT_EQ(target.GetValue(), 2);

    link.SetMuxFunction(FindMuxFunction("min"));
    EXPECT_EQ(target.GetValue(), 1);
    link.SetReversed(true);
    // Reversal mirrors the minimum within the range of the target: 0 + 10 - 1 = 9.
    EXPECT_EQ(target.GetValue(), 9);
    link.Pause(true);
    b.SetValue(0);
    EXPECT_EQ(target.GetValue(), 9);
    link.Pause(false);
    // The end of the pause makes up for the missed change: the minimum is now 0, which is reversed
    // to 10.
    EXPECT_EQ(target.GetValue(), 10);
    link.Disconnect();
    b.SetValue(5);
    EXPECT_EQ(target.GetValue(), 10);
}

TEST(MultipleCaptureParamLink, FollowsNumbersThatFollowEachOther) {
    constexpr int kSquare = 8;
    CTestParam a(0, 10, 2.5);
    CTestParam b(100, 200, 100);
    CTestParam c(-1, 1, 0);
    CCaptureParamLink single(&a);
    single.SetTarget(&b);
    single.SetNormalized(true);
    single.SetReversed(true);
    single.SetResponseCurve(kSquare);
    single.SetEnabled(true);
    CMultipleCaptureParamLink link;
    link.AddSource(&a);
    link.AddSource(&b);
    link.AddTarget(&c);
    link.SetMuxFunction(FindMuxFunction("mean"));
    link.SetNormalized(true);
    link.SetEnabled(true);
    // The curve comes before the reversal: 2.5 of 10 is 0.25, its square is 0.0625, and 1 - 0.0625
    // = 0.9375 of the range from 100 to 200 is 193.75.
    EXPECT_DOUBLE_EQ(b.GetValue(), 193.75);
    EXPECT_DOUBLE_EQ(c.GetValue(), 0.1875);
    // This changes both sources of `link`, `a` directly and `b` through `single`. The final value
    // must contain both: the mean of 0.8 and 0.36 is 0.58, thus 0.16.
    a.SetValue(8);
    EXPECT_DOUBLE_EQ(b.GetValue(), 136);
    EXPECT_NEAR(c.GetValue(), 0.16, 1e-12);
}

TEST(MultipleCaptureParamLink, UsesItsTriggerRange) {
    CTestParam source(0, 10, 0);
    CTestParam low(0, 10, 2);
    CTestParam high(0, 10, 8);
    CMultipleCaptureParamLink link;
    link.SetNormalized(true);
    link.SetTriggerRange(0.5, 0.9);
    link.AddSource(&source);
    link.AddTarget(&low);
    link.AddTarget(&high);
    // No source triggers this transfer. Then targets inside the trigger range keep their values.
    link.SetEnabled(true);
    EXPECT_EQ(low.GetValue(), 0);
    EXPECT_EQ(high.GetValue(), 8);
    // 4 and 10 lie outside the range from 5 to 9, so `high` keeps its last value, which lies
    // inside. 9 is written, so the upper bound belongs to the range.
    for (const auto& [value, expected] : {std::pair(4, 8), {6, 6}, {10, 6}, {9, 9}}) {
        source.SetValue(value);
        EXPECT_EQ(high.GetValue(), expected) << value;
    }
}

TEST(MultipleCaptureParamLink, EndsEachGestureThatItBegan) {
    // The steps below get only the link, so the lambda that makes it stores its two numbers here.
    CTestParam* linked[2];
    ExpectBalancedGestures<CMultipleCaptureParamLink>(
        [&](CTestParam& source, CTestParam& target) {
            linked[0] = &source;
            linked[1] = &target;
            auto link = std::make_unique<CMultipleCaptureParamLink>();
            link->AddSource(&source);
            link->AddTarget(&source);
            link->AddTarget(&target);
            return link;
        },
        {{"no sources", [](auto& link) { link->RemoveAllSources(); }, true},
         {"a source less", [&](auto& link) { link->RemoveSource(linked[0]); }, true},
         {"a target less", [&](auto& link) { link->RemoveTarget(linked[1]); }, true}});
}

/// Each number controls all others, like those of linked channels.
TEST(MultipleCaptureParamLink, ForwardsGesturesAmongLinkedNumbers) {
    CTestParam params[] = {{0, 10, 0}, {0, 10, 0}, {0, 10, 0}};
    CMultipleCaptureParamLink link;
    for (CTestParam& param : params) {
        link.AddSource(&param);
        link.AddTarget(&param);
    }
    link.SetEnabled(true);
    SetByGesture(params[1], 4.0);
    params[0].BeginCapture();
    for (CTestParam& param : params) {
        EXPECT_EQ(param.GetValue(), 4);
        EXPECT_TRUE(param.IsCaptured());
    }
    params[2].EndCapture();
    EXPECT_FALSE(params[1].IsCaptured());
}

TEST(MultipleCaptureParamLink, MayBeDestroyedByAListenerToItsTarget) {
    CTestParam source(0, 10, 0);
    CTestParam targets[] = {{0, 10, 0}, {0, 10, 0}};
    for (Core::IEventProvider* event :
         {&targets[0].GetBeginCaptureEventProvider(), &targets[0].GetValueChangedEventProvider(),
          &targets[0].GetEndCaptureEventProvider()}) {
        auto link = std::make_unique<CMultipleCaptureParamLink>();
        link->AddSource(&source);
        for (CTestParam& target : targets) link->AddTarget(&target);
        // The listener is added only after this, so that the gesture below destroys the link, not
        // the first transfer.
        link->SetEnabled(true);
        Core::CFunctionCommand destroy([&] { link.reset(); });
        event->AddListener(destroy);
        SetByGesture(source, source.GetValue() + 1);
        // `destroy` dies with this pass, but the target and its event live on.
        event->RemoveListener(&destroy);
        EXPECT_FALSE(link);
        for (CTestParam& target : targets) EXPECT_FALSE(target.IsCaptured());
    }
}

TEST(MultipleCaptureStringLink, JoinsAllTexts) {
    CCaptureString sources[3];
    CCaptureString target;
    CMultipleCaptureStringLink link;
    for (CCaptureString& source : sources) link.AddSource(&source);
    link.AddTarget(&target);
    sources[0].SetValue("x");
    sources[2].SetValue("z");
    link.SetEnabled(true);
    EXPECT_STREQ(target.GetValue(), "xz");
    link.SetSeparator("-");
    EXPECT_STREQ(target.GetValue(), "x--z");
    link.AddTarget(&sources[1]);
    sources[1].SetValue("y");
    EXPECT_STREQ(target.GetValue(), "x-y-z");
    // Unlike a number, a text that is both source and target is overwritten even when it is the
    // one that changed.
    EXPECT_STREQ(sources[1].GetValue(), "x-y-z");

    // `sources[1]` is also a target, so each change makes its text longer, up to a limit.
    for (int i = 0; i < 50; ++i) {
        link.AddSource(&sources[1]);
        sources[0].SetValue(std::to_string(i).c_str());
    }
    EXPECT_LE(std::strlen(sources[1].GetValue()), 1'000'000u);
}

namespace {

/// Stands for a curve that contains a copy of another one, as formulas do.
class CDependentCurve : public CCaptureCurve, public virtual IDependent {
public:
    // The value is not computed from `source`: only `GetSources` tells of the dependency, and a
    // test calls `SetValue` to change the curve. `source` must not be null and must outlive this
    // object.
    explicit CDependentCurve(ICaptureCurve* source) : source_(*source) {}
    CSources GetSources() const override { return {&source_}; }

private:
    ICaptureCurve& source_;
};

}  // namespace

TEST(MultipleCaptureCurveLink, CombinesCopies) {
    CCaptureCurve target;
    {
        CCaptureCurve x;
        CCaptureCurve square;
        square.SetValue(*Math::FunctionsLibrary::GetSquareFunction());
        CMultipleCaptureCurveLink link;
        link.AddSource(&square);
        link.AddSource(&x);
        link.AddTarget(&target);
        link.SetEnabled(true);
        EXPECT_EQ(target.GetValue().GetValue(3), 12);
        link.SetMuxFunction(Math::TFunctionsOperation<&Math::FunctionsLibrary::Difference>());
    }
    // 9 - 3, in the order in which the sources were added. The sources and the link are gone by
    // now, so the target must not refer to them.
    EXPECT_EQ(target.GetValue().GetValue(3), 6);
}

TEST(CurveLinks, DoNotWriteWhatTheirSourcesDependOn) {
    CCaptureCurve curve;
    CCaptureCurve other;
    CDependentCurve formula(&curve);
    CDependentCurve formulaOfFormula(&formula);
    CListenerCount changes(curve.GetValueChangedEventProvider());

    CMultipleCaptureCurveLink multipleLink;
    multipleLink.AddSource(&other);
    multipleLink.AddSource(&formulaOfFormula);
    // `formulaOfFormula` depends on `curve` only through `formula`, so the check must follow the
    // whole chain.
    multipleLink.AddTarget(&curve);
    multipleLink.AddTarget(&formulaOfFormula);
    multipleLink.SetEnabled(true);
    CCaptureCurveLink link;
    link.SetSource(&formula);
    link.SetTarget(&curve);
    link.SetEnabled(true);
    EXPECT_EQ(changes(), 0);
    link.SetSource(&other);
    EXPECT_EQ(changes(), 1);

    // A link that would close a cycle writes nothing.
    CListenerCount otherChanges(other.GetValueChangedEventProvider());
    CCaptureCurveLink toOther;
    toOther.SetSource(&formula);
    // The cycle here runs partly through a link: `link` writes `other` to `curve`, on which
    // `formula` depends.
    toOther.SetTarget(&other);
    toOther.SetEnabled(true);
    EXPECT_EQ(otherChanges(), 0);
    link.SetTarget(nullptr);
    formula.SetValue(curve.GetValue());
    EXPECT_EQ(otherChanges(), 1);
}

TEST(CurveLinks, KeepTwoCurvesInStep) {
    CCaptureCurve curves[2];
    CCaptureCurveLink links[2];
    for (const int i : {0, 1}) {
        links[i].SetSource(&curves[i]);
        // Each link writes the source of the other one, so a change comes back to where it began
        // and must stop there.
        links[i].SetTarget(&curves[1 - i]);
        links[i].SetEnabled(true);
    }
    curves[0].SetValue(Math::CConstantFunction(1));
    EXPECT_EQ(curves[1].GetValue().GetValue(0), 1);
    curves[1].SetValue(Math::CConstantFunction(2));
    EXPECT_EQ(curves[0].GetValue().GetValue(0), 2);
}
