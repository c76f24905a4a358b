/*
 * Checks parameters, curves and surfaces whose values come from a formula and follow other live
 * objects. Connecting a name binds the source's current value and listens for its changes, which
 * are passed on to the object's own listeners. The cases cover what such a network must withstand:
 * sources that are replaced or released in the middle of a gesture, cycles, listeners that rebind
 * during a notification, and chains whose cost doubles with each step. The last case runs formulas
 * together with ordinary links.
 */
#include "datamodel/capture/ParametrizedCaptureObject.h"

#include "SkinEngine/Formula/ParametrizedFormula.h"
#include "core/FunctionCommand.h"
#include "datamodel/capture/CaptureParamLink.h"
#include "datamodel/capture/CaptureParamToStringLink.h"
#include "datamodel/capture/CaptureString.h"
#include "datamodel/capture/CaptureSurfaceFromCurveOverTime.h"
#include "datamodel/capture/FunctionValueParam.h"
#include "datamodel/capture/MultipleCaptureParamLink.h"
#include "math/Constants.h"
#include "tests/core/system/ManualTimers.h"
#include "tests/datamodel/capture/TestParam.h"
#include "tests/datamodel/objects/ListenerCount.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <utility>
#include <vector>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;
using namespace Orvel::SkinEngine;

TEST(FormulaObjects, FollowTheObjectsTheyAreBoundTo) {
    CTestParam a(0, 10, 3.5);
    CTestParam other(0, 10, 1);
    CCaptureCurve g;
    CCaptureSurface h;
    CFormulaParam param(BuildParametrizedConstant("a * 2"));
    CFormulaCurve curve(BuildParametrizedFunction("g(x) + a + a", "x"));
    CFormulaSurface surface(BuildParametrizedBinaryFunction("h(x, y) * a", "x", "y"));
    CListenerCount changes(curve.GetValueChangedEventProvider());
    EXPECT_TRUE(param.ConnectConstantParameter("a", a));
    EXPECT_TRUE(curve.ConnectConstantParameter("a", a));
    EXPECT_TRUE(curve.ConnectFunctionParameter("g", g));
    EXPECT_TRUE(surface.ConnectConstantParameter("a", a));
    EXPECT_TRUE(surface.ConnectBinaryFunctionParameter("h", h));
    // Reading the counter also resets it: the two connections of the curve are reported here, and
    // the next reading starts from zero.
    EXPECT_EQ(changes(), 2);
    // An unknown name is accepted but has no effect, so no change is reported.
    EXPECT_TRUE(curve.ConnectConstantParameter("unknown", other));
    EXPECT_EQ(changes(), 0);
    // The sources not set yet have neutral values: g returns its argument and h the mean, so the
    // results are 3.5 * 2 = 7, 1 + 3.5 + 3.5 = 8 and (1 + 3) / 2 * 3.5 = 7.
    EXPECT_EQ(param.GetValue(), 7);
    EXPECT_EQ(curve.GetValue().GetValue(1), 8);
    EXPECT_EQ(surface.GetValue().GetValue(1, 3), 7);

    // The curve updates its function in place, so a pointer to it stays usable when a source
    // changes.
    const Math::IFunction* const function = &curve.GetValue();
    g.SetValue(Math::CConstantFunction(10));
    EXPECT_EQ(curve.GetValue().GetValue(1), 17);
    EXPECT_EQ(&curve.GetValue(), function);

    // Connecting a name again replaces its source: 10 + 1 + 1 = 12. From then on, changes of the
    // former source must not be reported.
    curve.ConnectConstantParameter("a", other);
    EXPECT_EQ(curve.GetValue().GetValue(1), 12);
    changes();
    a.SetValue(5);
    EXPECT_EQ(changes(), 0);
    // Disconnecting stops the updates but keeps the last values.
    curve.Disconnect();
    other.SetValue(5);
    EXPECT_EQ(changes(), 0);
    EXPECT_EQ(curve.GetValue().GetValue(1), 12);
}

TEST(FormulaObjects, KeepGesturesBalanced) {
    using TFormula = std::unique_ptr<CFormulaParam>;
    CTestParam other(0, 10, 0);
    // The last member is the number of end events expected right after the interruption, while a
    // is still captured. Rebinding a or destroying the formula takes away the last captured
    // source, so the gesture has to end at once; disconnecting raises no end event at that point.
    const struct {
        const char* name;
        std::function<void(TFormula&)> interrupt;
        int ends;
    } interruptions[] = {
        {"nothing", [](TFormula&) {}, 0},
        {"rebind", [&](TFormula& formula) { formula->ConnectConstantParameter("a", other); }, 1},
        {"disconnect", [](TFormula& formula) { formula->Disconnect(); }, 0},
        {"destroy", [](TFormula& formula) { formula.reset(); }, 1},
    };
    for (const auto& interruption : interruptions) {
        SCOPED_TRACE(interruption.name);
        CTestParam a(0, 10, 0);
        CTestParam b(0, 10, 0);
        int begins = 0;
        int ends = 0;
        // These commands, like the parameters above, are declared before the formula and so
        // outlive it. This is needed because destroying a captured formula raises the end event.
        Core::CFunctionCommand begin([&] { ++begins; });
        Core::CFunctionCommand end([&] { ++ends; });
        auto formula = std::make_unique<CFormulaParam>(BuildParametrizedConstant("a + b"));
        formula->GetBeginCaptureEventProvider().AddListener(begin);
        formula->GetEndCaptureEventProvider().AddListener(end);
        // The gesture starts before the formula is connected, so connecting has to take over a
        // capture that is already running.
        a.BeginCapture();
        formula->ConnectConstantParameter("a", a);
        formula->ConnectConstantParameter("b", b);
        b.BeginCapture();
        b.EndCapture();
        // The gesture on b lies within the one on a, so together they count as one gesture with
        // one begin and no end yet.
        EXPECT_EQ(begins, 1);
        EXPECT_EQ(ends, 0);
        interruption.interrupt(formula);
        EXPECT_EQ(ends, interruption.ends);
        a.EndCapture();
        EXPECT_FALSE(formula && formula->IsCaptured());
    }
}

TEST(FormulaObjects, CannotDependOnThemselves) {
    CFormulaCurve g(BuildParametrizedFunction("f(x) + a", "x"));
    CFormulaCurve f(BuildParametrizedFunction("g(x)", "x"));
    EXPECT_FALSE(f.ConnectFunctionParameter("g", f));
    EXPECT_TRUE(f.ConnectFunctionParameter("g", g));
    // Here g would use f, which already uses g.
    EXPECT_FALSE(g.ConnectFunctionParameter("f", f));

    CManualTimers timers;
    CCaptureSurfaceFromCurveOverTime record(f, &timers);
    CFormulaSurface surface(BuildParametrizedBinaryFunction("r(x, y)", "x", "y"));
    EXPECT_TRUE(surface.ConnectBinaryFunctionParameter("r", record));
    CFormulaCurve h(BuildParametrizedFunction("s(x, x)", "x"));
    EXPECT_TRUE(h.ConnectBinaryFunctionParameter("s", surface));
    // The cycle is closed over objects of other kinds: g would use h, which uses the surface,
    // which uses the record, which uses f, which uses g. Setting h as the source of the record
    // closes a shorter cycle of the same sort.
    EXPECT_FALSE(g.ConnectFunctionParameter("f", h));
    EXPECT_FALSE(record.SetSource(h));

    // Unlike a curve, a parameter may use itself: it stores a number, not copies of its sources.
    CTestParam b(0, 10, 1);
    CFormulaParam a(BuildParametrizedConstant("a / 2 + b"));
    EXPECT_TRUE(a.ConnectConstantParameter("b", b));
    EXPECT_TRUE(a.ConnectConstantParameter("a", a));
    // The parameter listens to itself, so its own capture must not count as a source that holds
    // it; otherwise it would stay captured after b is released.
    b.BeginCapture();
    b.EndCapture();
    EXPECT_FALSE(a.IsCaptured());
}

TEST(FormulaObjects, MayBeReboundByListeners) {
    CCaptureCurve first;
    CCaptureCurve second;
    second.SetValue(Math::CConstantFunction(3));
    CFormulaCurve curve(BuildParametrizedFunction("g(x) + 1", "x"));
    bool isBound = false;
    // The flag is set before the nested connection is made, since that connection raises the same
    // event again.
    Core::CFunctionCommand bind([&] {
        if (!std::exchange(isBound, true)) curve.ConnectFunctionParameter("g", second);
    });
    curve.GetValueChangedEventProvider().AddListener(bind);
    EXPECT_TRUE(curve.ConnectFunctionParameter("g", first));
    // The connection made by the listener is the later one and must survive the rest of the outer
    // call: 3 + 1 = 4, whereas the first curve would give 1 + 1 = 2.
    EXPECT_EQ(curve.GetValue().GetValue(1), 4);
    // The command is declared after the curve and is destroyed before it, so it has to be removed
    // first.
    curve.GetValueChangedEventProvider().RemoveListener(&bind);
}

TEST(FormulaObjects, RefuseSourcesThatAreTooSlow) {
    for (const bool fromTheEnd : {false, true}) {
        // Each curve calls the one before it twice, so the work doubles with each curve.
        std::vector<std::unique_ptr<CFormulaCurve>> curves;
        for (int i = 0; i < 40; ++i) {
            auto formula = BuildParametrizedFunction("g(x) + g(x)", "x");
            curves.push_back(std::make_unique<CFormulaCurve>(std::move(formula)));
        }
        int refused = 0;
        for (int i = 1; i < 40; ++i) {
            // Going up, each source is already expensive when it is connected, so at some point
            // connections are refused. Going down, from 39 to 1, each source is still unconnected
            // and cheap, so nothing is refused and the cost grows only through later updates,
            // which must be limited too.
            const int k = fromTheEnd ? 40 - i : i;
            refused += !curves[k]->ConnectFunctionParameter("g", *curves[k - 1]);
        }
        // An unbound g returns its argument, so the curve at index 0 doubles its argument and the
        // one at index 5 multiplies it by 2^6 = 64.
        EXPECT_EQ(curves[5]->GetValue().GetValue(1), 64);
        EXPECT_EQ(refused > 0, !fromTheEnd);
        EXPECT_TRUE(Math::IsAffordable(curves.back()->GetValue()));
        // A vector does not promise the order in which its elements are destroyed, so the curves
        // let go of each other first.
        for (const auto& curve : curves) curve->Disconnect();
    }
}

TEST(FormulaObjects, WorkInAChainWithLinks) {
    CTestParam a(0, 10, 2.5);
    CTestParam b(100, 200, 100);
    CTestParam c(-1, 1, 0);
    CCaptureParamLink aToB(&a);
    aToB.SetTarget(&b);
    aToB.SetNormalized(true);
    aToB.SetReversed(true);
    aToB.SetResponseCurve(8);  // x * x
    CMultipleCaptureParamLink bothToC;
    bothToC.AddSource(&a);
    bothToC.AddSource(&b);
    bothToC.AddTarget(&c);
    bothToC.SetMuxFunction(FindMuxFunction("mean"));
    bothToC.SetNormalized(true);
    CFormulaCurve f(BuildParametrizedFunction("x * x - b", "x"));
    f.ConnectConstantParameter("b", b);
    CCaptureCurveValueParam p(&f, &a);
    CCaptureString s;
    CCaptureParamToStringLink pToS;
    pToS.SetSource(&p);
    pToS.SetTarget(&s);
    pToS.GetConverter().SetFormat("%.2f");
    pToS.GetConverter().SetTemplate("{value}");
    // The links are enabled after all of them are set up, and enabling alone already has to bring
    // the targets up to date, as the first check below shows.
    aToB.SetEnabled(true);
    bothToC.SetEnabled(true);
    pToS.SetEnabled(true);

    const auto expect = [&](double bValue, double cValue, double pValue, const char* sValue) {
        EXPECT_NEAR(b.GetValue(), bValue, 1e-12);
        EXPECT_NEAR(c.GetValue(), cValue, 1e-12);
        EXPECT_NEAR(p.GetValue(), pValue, 1e-12);
        EXPECT_STREQ(s.GetValue(), sValue);
    };
    // The response curve comes before the reversal: a is 0.25 of its range, squared 0.0625,
    // reversed 0.9375, so b is 193.75. The mean of 0.25 and 0.9375 is 0.59375, which is 0.1875 in
    // the range from -1 to 1. The curve gives 2.5 * 2.5 - 193.75 = -187.5.
    expect(193.75, 0.1875, -187.5, "-187.50");
    a.SetValue(8);
    // By the same steps, 0.8 becomes 0.64 and then 0.36, so b is 136; the mean 0.58 gives 0.16,
    // and 64 - 136 = -72.
    expect(136, 0.16, -72, "-72.00");
}
