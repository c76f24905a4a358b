/*
 * Loads small skins and checks the objects that their parameter, curve, surface and string
 * elements create. The tests go from ranges and displayed texts, through objects computed by
 * formulas, to the errors that make loading fail. Objects are looked up by id through the
 * interface a caller would use, and the log is compared as a whole, so an additional message also
 * fails a test.
 */
#include "datamodel/capture/CaptureObject.h"
#include "datamodel/objects/CurveInfo.h"
#include "datamodel/objects/StringInfo.h"
#include "tests/SkinEngine/LoadedModel.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;
using namespace Orvel::SkinEngine;

namespace {

std::string GetText(const IConstParamInfo& info, double value) {
    Core::CCharString text;
    info.GetValueToText()->ValueToText(value, text);
    return text.GetString();
}

}  // namespace

TEST(ModelObjectElements, DescribeParameters) {
    // Enumeration texts are counted from the minimum: 'a;b;c' with min 1 gives the range 1 to 3
    // and shows "a" for 1, while without a min the range is 0 to 2 and 1 shows "b". If max
    // contradicts the list, the length of the list wins and a warning is logged. Numbers that
    // cannot be used, such as 'many' or 'inf', become 0 without a message.
    const struct {
        const char* attributes;
        double min, max, value;
        const char* text;  // shown for the value 1
        // Stays empty for cases that must load without any warning.
        const char* messages = "";
    } cases[] = {
        {"max='10' default='3' unit='dB'", 0, 10, 3, "1.0"},
        {"type='boolean'", 0, 1, 0, "1.0"},
        {"type='boolean' max='5'", 0, 5, 0, "1.0"},
        {"type='enumeration' max='1'", 0, 1, 0, "1.0"},
        {"type='enumeration' enum_values='a;b;c' min='1'", 1, 3, 1, "a"},
        {"type='enumeration' enum_values='a;b;c' max='5'", 0, 2, 0, "b",
         "warning: the number of values in the enumeration list is different from specified "
         "min/max range; "},
        {"max='1e3' min='many' default='inf'", 0, 1000, 0, "1.0"},
        {"max='9' value_format='.2' content='{value} s'", 0, 9, 0, "1.00 s"},
        {"max='9' value_format=''", 0, 9, 0, "1.0",
         "warning: skin.xml, '' : Invalid value format. Using default.; "},
        {"max='9' value_format='d'", 0, 9, 0, "1.0",
         "warning: skin.xml, 'd' : Invalid value format. Using default.; "},
        {"max='9' value_format='1f %s %'", 0, 9, 0, "1.0",
         "warning: skin.xml, '1f %s %' : Invalid value format. Using default.; "},
        {"max='9' value_format='.1f%n'", 0, 9, 0, "1.0",
         "warning: skin.xml, '.1f%n' : Invalid value format. Using default.; "},
    };
    CLoadedModel skin;
    for (const auto& [attributes, min, max, value, text, messages] : cases) {
        SCOPED_TRACE(attributes);
        // All cases use the same skin object and the same id, so neither the parameter nor the
        // messages of the previous case may remain after a load.
        EXPECT_TRUE(skin.Load(std::string("<PARAM id='a' ") + attributes + "/>"));
        EXPECT_EQ(skin.GetMessages(), messages);
        const auto* const param = skin.Find<ICaptureParam>("a");
        // Ends the test if the parameter is missing, because the lines below dereference it.
        ASSERT_TRUE(param);
        EXPECT_EQ(param->GetInfo().GetMin(), min);
        EXPECT_EQ(param->GetInfo().GetMax(), max);
        EXPECT_EQ(param->GetValue(), value);
        EXPECT_EQ(GetText(param->GetInfo(), 1), text);
    }
}

TEST(ModelObjectElements, CreateCurvesAndTexts) {
    CLoadedModel skin(
        "<CURVE id='c' x_max='9' y_type='enumeration' y_enum_values='a;b' y_default='1'/>"
        "<STRING id='s' name='Title' default='Hello'/>");
    EXPECT_EQ(skin.GetMessages(), "");
    const auto* const curve = skin.Find<ICaptureCurve>("c");
    ASSERT_TRUE(curve);
    // A curve without points has its y default everywhere, here 1 at x = 5.
    EXPECT_EQ(curve->GetValue().GetValue(5), 1);
    EXPECT_EQ(curve->GetInfo().GetXInfo().GetMax(), 9);
    // The list of y texts is itself a string object of the model. Changing it takes effect at
    // once: the text for 1 was "b" and becomes "y".
    skin.Find<ICaptureString>("cy_.enum_values")->SetValue("x;y");
    EXPECT_EQ(GetText(curve->GetInfo().GetYInfo(), 1), "y");
    EXPECT_STREQ(skin.Find<ICaptureString>("s")->GetValue(), "Hello");
    EXPECT_STREQ(skin.Find<IConstCaptureString>("s")->GetInfo().GetName(), "Title");
}

// The formulas name objects that are declared after them, so identifiers can only be resolved once
// the whole skin has been read.
TEST(ModelObjectElements, FollowTheirFormulas) {
    CLoadedModel skin(
        "<FORMULA_PARAM id='sum' formula='a*2+f(3)' max='99'/>"
        "<FORMULA_CURVE id='f' formula='t*x' variable='t'/>"
        "<FORMULA_SURFACE id='s' formula='u-f(v)' x_variable='u' y_variable='v' z_max='5'/>"
        "<CURVE_VALUE_PARAM id='onCurve' curve_id='f' x_param_id='a'/>"
        "<SURFACE_VALUE_PARAM id='onSurface' surface_id='s' x_param_id='a' y_param_id='x'/>"
        "<PARAM id='a' max='9' default='1'/><PARAM id='x' max='9' default='2'/>",
        {"sum", "onCurve", "onSurface"});
    EXPECT_EQ(skin.GetMessages(), "");
    // With a = 1 and x = 2, f(3) is 3*2 = 6, so the sum is 1*2+6 = 8.
    EXPECT_EQ(skin.GetValue("sum"), 8);
    EXPECT_EQ(skin.GetValue("onCurve"), 2);
    // The surface is evaluated at u = a and v = x, and calls the curve f with v, which multiplies
    // by x once more.
    EXPECT_EQ(skin.GetValue("onSurface"), 1 - 2 * 2);
    skin.SetValue("x", 4);
    // Only x has changed, and the sum does not mention it. The change arrives through the curve:
    // 1*2+3*4 = 14.
    EXPECT_EQ(skin.GetValue("sum"), 14);
    EXPECT_EQ(skin.GetValue("onSurface"), 1 - 4 * 4);

    const auto* const sum = skin.Find<IConstCaptureParam>("sum");
    // Capturing takes the same way as values: the sum counts as captured while a parameter that it
    // depends on, even through a curve, is captured.
    skin.Find<ICaptureParam>("x")->BeginCapture();
    EXPECT_TRUE(sum->IsCaptured());
    skin.Find<ICaptureParam>("x")->EndCapture();
    EXPECT_FALSE(sum->IsCaptured());
}

// The first six cases fail at an element, and their messages give its line. The last three fail on
// a reference to another object, which may be missing, of the wrong type or part of a cycle, and
// their messages name the identifier instead.
TEST(ModelObjectElements, ReportErrors) {
    const struct {
        const char* elements;
        const char* messages;
    } cases[] = {
        {"<PARAM/>", "error: Cannot create parameter, id field is empty. (skin.xml, line 1); "},
        {"<CURVE id=''/>", "error: Cannot create curve, id field is empty. (skin.xml, line 1); "},
        {"<STRING/>", "error: Cannot create string, id field is empty. (skin.xml, line 1); "},
        {"<FORMULA_SURFACE/>",
         "error: Cannot create surface, id field is empty. (skin.xml, line 1); "},
        {"<FORMULA_PARAM id='a' formula='1+'/>",
         "error: Cannot create param, invalid formula. a: '1+' (skin.xml, line 1); "},
        {"<CURVE_VALUE_PARAM id='a' curve_id='c'/><CURVE id='c'/>",
         "error: Cannot create curve, an id field is missing. (skin.xml, line 1); "},
        {"<FORMULA_PARAM id='a' formula='b+1'/>",
         "error: b: Unknown identifier (object does not exist).; "},
        {"<FORMULA_PARAM id='a' formula='b(1)'/><PARAM id='b'/>",
         "error: b: Unknown read only curve identifier (wrong object type).; "},
        {"<FORMULA_CURVE id='a' formula='b(x)*0.9'/><FORMULA_CURVE id='b' formula='a(x)'/>",
         "error: a: this object is made of the one that would use it, or too slow for it.; "},
    };
    CLoadedModel skin;
    for (const auto& [elements, messages] : cases) {
        EXPECT_FALSE(skin.Load(elements));
        // Each failure ends with the same fatal error, which is therefore not repeated in the
        // table.
        EXPECT_EQ(skin.GetMessages(),
                  std::string(messages) + "error: Fatal error: model parsing failed; ");
    }
}
