/*
 * Checks how descriptors of parameters, curves, surfaces, texts and products notify, copy and
 * assign, and how an action runs its command. Typically a test attaches a CListenerCount to an
 * info's provider, changes the info and compares the count, which starts again at zero after a
 * read. Copying from the concrete type and copying through the const interface can give different
 * results, so the casts in these tests matter.
 */
#include "core/FunctionCommand.h"
#include "datamodel/objects/Action.h"
#include "datamodel/objects/CurveInfo.h"
#include "datamodel/objects/CustomPropertyInfo.h"
#include "datamodel/objects/ParamInfo.h"
#include "datamodel/objects/ProductInfo.h"
#include "datamodel/objects/StringInfo.h"
#include "datamodel/objects/SurfaceInfo.h"

#include "core/Collection.h"
#include "core/Listener.h"
#include "runtime/InterfaceIds.h"
#include "runtime/ObjectsFactory.h"
#include "tests/datamodel/objects/ListenerCount.h"

#include <gtest/gtest.h>

#include <cmath>
#include <memory>

using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;
using enum Orvel::Core::EOwnership;

namespace {

CParamInfo MakeParam(double defaultValue) {
    return CParamInfo(kContinuous, -100, 100, defaultValue, "Level", "dB", "How loud", nullptr);
}

}  // namespace

TEST(ObjectInfo, NeverReturnsNullAndAlwaysNotifiesTexts) {
    CObjectInfo info(nullptr);
    CListenerCount changes(info.GetInfoChangedEventProvider());
    info.SetComment(nullptr);
    EXPECT_STREQ(info.GetName(), "");
    EXPECT_STREQ(info.GetComment(), "");
    info.SetName("a");
    // The argument points into the info's own text, so the setter must not release that text
    // before it has copied it.
    info.SetName(info.GetName());
    EXPECT_STREQ(info.GetName(), "a");
    // The null comment and the repeated name count too: three setter calls give three
    // notifications.
    EXPECT_EQ(changes(), 3);
    info = info;
    EXPECT_EQ(changes(), 1);
}

TEST(ParamInfo, NotifiesOncePerChange) {
    CParamInfo info = MakeParam(0);
    CListenerCount changes(info.GetInfoChangedEventProvider());
    // None of these four calls changes anything: -100 is already the minimum, NaN is refused as a
    // maximum, -0.0 equals the default 0, and the type is the same.
    info.SetMin(-100);
    info.SetMax(std::nan(""));
    info.SetDefault(-0.0);
    info.SetType(kContinuous);
    EXPECT_EQ(changes(), 0);
    EXPECT_EQ(info.GetMax(), 100);

    info.SetMin(0);
    info.SetUnit(info.GetUnit());
    // The converter goes back to the info that already holds it, now marked as owned, so the
    // setter must not delete it while replacing it. Unlike an equal minimum, an equal unit or
    // converter still notifies, which makes three with SetMin.
    info.SetValueToText(info.GetValueToText(), kOwned);
    EXPECT_EQ(changes(), 3);
    EXPECT_STREQ(info.GetUnit(), "dB");
    // The mapper follows the new range of 0 to 100, so 50 lies at 0.5.
    EXPECT_EQ(info.GetPositionMapper()->ValueToPosition(50), 0.5);

    // Assign replaces the whole set of fields with a single notification. A null name stays null
    // here, while CObjectInfo turns it into an empty text.
    info.Assign(CParamInfo(kInteger, 1, 2, 2, nullptr, "", "x", nullptr));
    EXPECT_EQ(changes(), 1);
    EXPECT_EQ(info.GetName(), nullptr);
    EXPECT_STREQ(info.GetUnit(), "");
}

TEST(ParamInfo, CopiesKeepTheirOwnParts) {
    const CParamInfo source = MakeParam(0);
    CParamInfo copy(source);
    EXPECT_NE(copy.GetValueToText(), source.GetValueToText());
    copy.SetMin(0);
    // The copied mapper keeps the range it was copied with: in -100 to 100, the value 0 lies at
    // 0.5. A mapper that followed the copy's new minimum would return 0.
    EXPECT_EQ(copy.GetPositionMapper()->ValueToPosition(0), 0.5);

    // Assigning a descriptor to itself changes nothing: its mapper still follows its range.
    CParamInfo info = MakeParam(0);
    CParamInfo fresh(kContinuous, 0, 1, 0, "", "", "", nullptr);
    fresh.Assign(fresh);
    fresh.SetMax(2);
    // With the range now 0 to 2, the value 1 lies at 0.5; a mapper stuck at 0 to 1 would return 1.
    EXPECT_EQ(fresh.GetPositionMapper()->ValueToPosition(1), 0.5);

    Orvel::CoreUtilities::TDynamicCollection<CParamInfo, IConstParamInfo,
                                             Orvel::Containers::IConstVector<IConstParamInfo>>
        list(2);
    list.GetStorage()[1] = info;
    // Growing must carry the filled element 1 over and leave the new elements as usable
    // descriptors.
    list.SetSize(20, true);
    EXPECT_STREQ(list.GetAt(1).GetName(), "Level");
    EXPECT_EQ(list.GetAt(19).GetType(), kContinuous);
}

TEST(CurveInfo, FollowsItsAxes) {
    CCurveInfo info;
    CListenerCount changes(info.GetInfoChangedEventProvider());
    EXPECT_EQ(info.GetDefaultCurve().GetValue(1), 0);
    // The default curve is constant at the default of the Y axis, and a change in an axis is also
    // reported by the curve info that holds it.
    info.GetYInfo().SetDefault(-60);
    EXPECT_EQ(changes(), 1);
    EXPECT_EQ(info.GetDefaultCurve().GetValue(1), -60);
    EXPECT_EQ(&info.GetDefaultCurve(), &info.GetDefaultCurve());
    info.GetYInfo().SetDefault(-60);
    EXPECT_EQ(changes(), 0);

    // A copy made through the interface keeps its default curve when the default of its axis
    // changes.
    CCurveInfo copy(static_cast<const IConstCurveInfo&>(info));
    copy.GetYInfo().SetDefault(1);
    EXPECT_EQ(copy.GetDefaultCurve().GetValue(1), -60);
    // The default of a plain copy still follows its axis.
    CCurveInfo twin(info);
    twin.GetYInfo().SetDefault(1);
    EXPECT_EQ(twin.GetDefaultCurve().GetValue(1), 1);

    info.Assign(CCurveInfo("Peak", MakeParam(1), MakeParam(2)));
    EXPECT_EQ(changes(), 1);
    EXPECT_STREQ(info.GetName(), "Peak");
    // The curve takes the default of Y, which is 2, and not that of X, which is 1.
    EXPECT_EQ(info.GetDefaultCurve().GetValue(0), 2);
    // The info receives a reference to its own curve and is then assigned to itself. Both must
    // keep the value 2, and together they notify once.
    info.SetDefaultCurve(info.GetDefaultCurve());
    info = info;
    EXPECT_EQ(info.GetDefaultCurve().GetValue(0), 2);
    EXPECT_EQ(changes(), 1);
    info.GetXInfo().SetMax(7);
    EXPECT_EQ(changes(), 1);
}

// The change in a makes one copier assign a to b, and b's notification makes the other assign b
// back to a. By then both are equal, so that last Assign stays silent and the chain ends after one
// copy each way.
TEST(CurveInfo, TwoThatCopyEachOtherStopNotifying) {
    struct CCopier {
        CCopier(CCurveInfo& from, CCurveInfo& to)
            : from(from),
              to(to),
              changed(from.GetInfoChangedEventProvider(), this, &CCopier::Copy) {}
        void Copy() {
            // The limit turns an endless recursion into a failed expectation.
            if (++copies < 10) to.Assign(from);
        }
        CCurveInfo& from;
        CCurveInfo& to;
        int copies = 0;
        // Declared last, the listener is constructed after the references and the counter that
        // Copy uses, and destroyed before them.
        Orvel::Core::TListener<CCopier> changed;
    };
    CCurveInfo a, b;
    CCopier there(a, b), back(b, a);
    a.GetYInfo().SetDefault(-60);
    EXPECT_EQ(there.copies, 1);
    EXPECT_EQ(back.copies, 1);
    EXPECT_EQ(b.GetDefaultCurve().GetValue(0), -60);
}

TEST(SurfaceInfo, CopiesTheDefaultSurface) {
    CSurfaceInfo source;
    source.GetXInfo().SetDefault(1);
    source.GetZInfo().SetDefault(3);
    CSurfaceInfo info;
    // Reading the surface first checks that Assign also replaces one that has already been handed
    // out. The new value 3 is the default of Z, not the 1 of X.
    EXPECT_EQ(info.GetDefaultSurface().GetValue(0, 0), 0);
    CListenerCount changes(info.GetInfoChangedEventProvider());
    info.Assign(source);
    EXPECT_EQ(changes(), 1);
    EXPECT_EQ(info.GetDefaultSurface().GetValue(0, 0), 3);
}

TEST(StringInfo, CopiesTheDefaultTextOnlyFromItsOwnKind) {
    CStringInfo source;
    source.SetDefaultText("abc");
    // Through the interface the copy loses the default text; only a copy from the concrete type
    // keeps it.
    EXPECT_STREQ(CStringInfo(static_cast<const IConstStringInfo&>(source)).GetDefaultText(), "");
    EXPECT_STREQ(CStringInfo(source).GetDefaultText(), "abc");

    CStringInfo info;
    CListenerCount changes(info.GetInfoChangedEventProvider());
    info = source;
    EXPECT_STREQ(info.GetDefaultText(), "abc");
    // A plain object info has no default text to give, so the name changes and "abc" stays.
    info.Assign(CObjectInfo("name"));
    EXPECT_STREQ(info.GetName(), "name");
    EXPECT_STREQ(info.GetDefaultText(), "abc");
    EXPECT_EQ(changes(), 2);
}

TEST(CustomPropertyInfo, AlwaysHasAValue) {
    CCustomPropertyInfo info;
    info = info;
    info = CCustomPropertyInfo(info);
    EXPECT_STREQ(info.GetDefaultValue().GetClassId(), CDefaultDynamicPropertyValue::kClassId);

    // The class id of the default value must be known to the factory, so that an object of that
    // class can be created from it.
    EXPECT_TRUE(
        Orvel::Runtime::CreateObject<IDynamicPropertyValue>(info.GetDefaultValue().GetClassId()));
}

TEST(Action, RunsWhileEnabled) {
    int runs = 0;
    CAction action(new Orvel::Core::CFunctionCommand([&runs] { ++runs; }), kOwned);
    CListenerCount changes(action.GetEnableChangedEventProvider());
    // The action starts enabled, so this call is silent and only the later SetEnabled(false)
    // counts. Unlike the action wrappers, a disabled action ignores Execute.
    action.SetEnabled(true);
    action.Execute();
    action.SetEnabled(false);
    action.Execute();
    EXPECT_EQ(runs, 1);
    EXPECT_EQ(changes(), 1);
    CAction(nullptr, kBorrowed).Execute();
}

TEST(ProductInfo, ShowsItsNameWhenItHasNoShortOne) {
    CProductInfo source;
    source.SetName("Long name");
    // The source has only a long name, so its display name falls back to it. The copy stores that
    // text as its own display name, which is why renaming the copy leaves it unchanged.
    CProductInfo info(static_cast<const IConstProductInfo&>(source));
    EXPECT_STREQ(info.GetDisplayName(), "Long name");
    info.SetName("Other");
    EXPECT_STREQ(info.GetDisplayName(), "Long name");

    CListenerCount changes(info.GetInfoChangedEventProvider());
    source.SetDisplayName("Short");
    info.Assign(source);
    // Assign does not merge its notifications here: listeners are called six times, and still five
    // times when the same source is assigned again.
    EXPECT_EQ(changes(), 6);
    info.Assign(source);
    EXPECT_EQ(changes(), 5);
}
