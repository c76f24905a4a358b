#include "core/FunctionCommand.h"
#include "datamodel/capture/CaptureFunction.h"
#include "datamodel/capture/CaptureParam.h"
#include "datamodel/capture/CaptureString.h"
#include "datamodel/capture/CaptureText.h"

#include "math/FunctionsLibrary.h"
#include "tests/datamodel/objects/ListenerCount.h"

#include <gtest/gtest.h>

#include <cmath>
#include <memory>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;

namespace {

void SetRange(CCaptureParam& param, double min, double max) {
    param.GetInfo().SetMin(min);
    param.GetInfo().SetMax(max);
}

/// Checks that all interfaces of an object lead to the same object with the same events.
template <class T, class Info>
void ExpectOneObject(TICaptureObject<T, Info>& object) {
    TIConstCaptureObject<T, Info>& source = object;
    TICaptureValue<T>& value = object;
    Core::ICapture& capture = object;
    EXPECT_EQ(static_cast<Core::IConstCapture*>(&source),
              static_cast<Core::IConstCapture*>(&value));
    EXPECT_EQ(&object.GetInfo(), &source.GetInfo());

    CListenerCount begun(source.GetBeginCaptureEventProvider());
    CListenerCount ended(source.GetEndCaptureEventProvider());
    capture.EndCapture();
    EXPECT_EQ(ended(), 0);
    capture.BeginCapture();
    value.BeginCapture();
    EXPECT_TRUE(source.IsCaptured());
    EXPECT_EQ(begun(), 1);
    value.EndCapture();
    EXPECT_FALSE(source.IsCaptured());
    EXPECT_EQ(ended(), 1);
}

}  // namespace

TEST(CaptureObjects, AreOneObjectThroughAllInterfaces) {
    CCaptureParam param;
    CCaptureString string;
    CCaptureCurve curve;
    CCaptureSurface surface;
    ExpectOneObject(param);
    ExpectOneObject(string);
    ExpectOneObject(curve);
    ExpectOneObject(surface);
    std::unique_ptr<Core::IConstCapture>(new CCaptureSurface);  // deletes the whole object
}

TEST(CaptureParam, KeepsItsValueInRange) {
    CCaptureParam param;
    CListenerCount changes(param.GetValueChangedEventProvider());
    CListenerCount writes(param.GetValueSetEventProvider());
    param.SetValue(5);
    EXPECT_EQ(param.GetValue(), 0) << "a new descriptor has no range";
    EXPECT_EQ(changes(), 0);
    EXPECT_EQ(writes(), 1);

    const struct {
        double min, max, written, read;
        int changes;
    } steps[] = {{0, 10, 12, 10, 1},   {0, 10, 10, 10, 0}, {0, 10, -3, 0, 1}, {2, 10, NAN, 2, 1},
                 {2, 10, 2.5, 2.5, 1}, {9, 4, 7, 4, 1},    {9, 4, 99, 4, 0}};
    for (const auto& step : steps) {
        SetRange(param, step.min, step.max);
        param.SetValue(step.written);
        EXPECT_EQ(param.GetValue(), step.read) << step.written;
        EXPECT_EQ(changes(), step.changes) << step.written;
        EXPECT_EQ(writes(), 1);
    }
}

TEST(CaptureParam, MayBeDestroyedByAListener) {
    auto param = std::make_unique<CCaptureParam>();
    SetRange(*param, 0, 1);
    Core::CFunctionCommand destroy([&] { param.reset(); });
    param->GetValueChangedEventProvider().AddListener(destroy);
    param->SetValue(1);
    EXPECT_FALSE(param);
}

TEST(CaptureString, NotifiesOtherTextsOnly) {
    CCaptureString string;
    CListenerCount changes(string.GetValueChangedEventProvider());
    string.SetValue(nullptr);
    EXPECT_STREQ(string.GetValue(), "");
    EXPECT_EQ(changes(), 0);
    char text[] = "abc";
    string.SetValue(text);
    text[0] = 'x';
    string.SetValue("abc");
    EXPECT_STREQ(string.GetValue(), "abc");
    EXPECT_EQ(changes(), 1);
    string.SetValue(string.GetValue() + 1);
    EXPECT_STREQ(string.GetValue(), "bc");
    string.SetValue(nullptr);
    EXPECT_STREQ(string.GetValue(), "");
    EXPECT_EQ(changes(), 2);
}

TEST(CaptureText, NotifiesEveryWrite) {
    CCaptureText text(nullptr);
    CListenerCount changes(text.GetValueChangedEventProvider());
    text.SetValue("");
    EXPECT_STREQ(text.GetValue(), "");
    EXPECT_EQ(changes(), 1);
}

TEST(CaptureFunctions, KeepCopies) {
    CCaptureCurve curve;
    CCaptureSurface surface;
    EXPECT_EQ(curve.GetValue().GetValue(3), 3);
    EXPECT_EQ(surface.GetValue().GetValue(3, 5), 4);

    CListenerCount changes(curve.GetValueChangedEventProvider());
    curve.SetValue(Math::TFunction<&Math::FunctionsLibrary::Square>());
    EXPECT_EQ(curve.GetValue().GetValue(3), 9);
    curve.SetValue(curve.GetValue());
    EXPECT_EQ(curve.GetValue().GetValue(3), 9);
    EXPECT_EQ(changes(), 2);

    const Math::IFunction& shared = *Math::FunctionsLibrary::GetNegateFunction();
    EXPECT_EQ(&CConstCaptureCurve(&shared, Core::kBorrowed).GetValue(), &shared);
    EXPECT_EQ(CConstCaptureCurve(shared.Clone().release(), Core::kOwned).GetValue().GetValue(1),
              -1);
}
