/*
 * Checks two ways in which a parameter gets its text: a link that keeps a string filled with the
 * formatted value of its source, and a builder that gives names to the values of a parameter. The
 * link is watched through its target while format, template and source change.
 */
#include "datamodel/capture/CaptureParamToStringLink.h"
#include "datamodel/capture/CaptureString.h"
#include "datamodel/capture/ParamTextEnumValueBuilderString.h"

#include "tests/datamodel/capture/TestParam.h"
#include "tests/datamodel/objects/ListenerCount.h"

#include <gtest/gtest.h>

#include <memory>

using namespace Orvel;
using namespace Orvel::DataModel::Objects;

TEST(CaptureParamToStringLink, ShowsItsSource) {
    CTestParam gain(-100, 100, 2.5);
    CTestParam time(-1000, 1000, -187.5);
    time.GetInfo().SetUnit("ms");
    CCaptureString text;
    CCaptureParamToStringLink link;
    link.SetTarget(&text);
    link.SetEnabled(true);
    link.SetSource(&time);
    const std::string shown = text.GetValue();
    EXPECT_TRUE(shown.starts_with("-187.5") && shown.ends_with(" ms")) << shown;
    link.GetConverter().SetFormat("%.2f");
    link.GetConverter().SetTemplate("{value}");
    EXPECT_STREQ(text.GetValue(), "-187.50");
    time.SetValue(-72);
    EXPECT_STREQ(text.GetValue(), "-72.00");
    link.SetSource(&gain);
    EXPECT_STREQ(text.GetValue(), "2.50");
    // The target keeps its last text when the link lets go, so the later change of gain to 1
    // leaves 2.50 in place.
    link.Disconnect();
    gain.SetValue(1);
    EXPECT_STREQ(text.GetValue(), "2.50");
    EXPECT_EQ(link.GetConverter().GetInfo().GetMin(), 0);
}

TEST(ParamTextEnumValueBuilderString, NamesTheValuesOfItsParameter) {
    // The first name belongs to the first whole value in the range. With a minimum of -1, 0 is one
    // step up and is called two, but with -0.7, 0 is itself the first and is called one.
    const struct {
        double min, value;
        const char* name;
    } cases[] = {{0, 1, "two"}, {1, 1, "one"}, {-1, -1, "one"}, {-1, 0, "two"}, {-0.7, 0, "one"}};
    for (const auto& c : cases) {
        CTestParam param(c.min, 5, c.value);
        auto names = std::make_unique<CParamTextEnumValueBuilderString>(param.GetInfo());
        CListenerCount infoChanges(param.GetInfo().GetInfoChangedEventProvider());
        names->SetValue("one;two");
        // Equal names are not reported again, so both calls together count as one event.
        names->SetValue("one;two");
        EXPECT_EQ(infoChanges(), 1);
        names.reset();  // the parameter keeps them
        Core::CCharString text;
        param.GetInfo().GetValueToText()->ValueToText(c.value, text);
        EXPECT_STREQ(text.GetString(), c.name) << c.min;
    }
}
