/*
 * Plays short skins through the parser and compares the elements it opens and closes, written as
 * one flat string, with the expected ones. A case holds the skin, the expected calls and, if
 * something is logged, the expected messages. Attributes appear in the order of their names,
 * whatever their order in the skin. Variables, repeats, templates and definitions are resolved
 * before the calls are recorded, so their own elements do not show up in the result.
 */
#include "tests/SkinEngine/SkinCalls.h"

#include <gtest/gtest.h>

using namespace Orvel;
using namespace Orvel::SkinEngine;

// An unknown name stays as written ($f$), while a variable without value or formula becomes empty
// (c). In binary, 100*0.29 is slightly less than 29, yet the text must be 29. A formula that fails
// leaves the earlier value in place, so a is still 3 after 'x+'.
TEST(SkinPreprocessor, ComputesVariables) {
    ExpectCalls({
        {"<VARIABLE id='a' formula='1+1'/><VARIABLE id='b' formula='1/3'/><VARIABLE id='c'/>"
         "<VARIABLE id='d' formula='1/0'/><VARIABLE id='e' formula='1000000*1000000'/>"
         "<X a='$a$' b='$b$' c='$c$' d='$d$' e='$e$' f='$f$'/>",
         "X a=2 b=0.33333333333333331483 c= d=inf e=1000000000000 f=$f$; /X; "},
        // Formulas cannot read numbers like 1e-05, so the results are written without an exponent.
        {"<VARIABLE id='a' formula='-1/100000'/><VARIABLE id='b' formula='$a$*2'/>"
         "<VARIABLE id='c' formula='10^21'/><VARIABLE id='d' formula='$c$/10^21'/>"
         "<X a='$a$' b='$b$' c='$c$' d='$d$'/>",
         "X a=-0.00001 b=-0.00002 c=1000000000000000000000 d=1; /X; "},
        {"<VARIABLE id='a' formula='100*0.29'/><VARIABLE id='b' formula='1/10^12'/>"
         "<VARIABLE id='c' formula='$b$*10^12'/><X a='$a$' c='$c$'/>",
         "X a=29 c=1; /X; "},
        {"<VARIABLE id='a' value='1'/><VARIABLE id='a' value='2'/>"
         "<VARIABLE id='a' value='3' override='true'/><VARIABLE id='a' formula='x+'/><X a='$a$'/>",
         "X a=3; /X; ",
         "warning: a variable already in use. New definition will overwrite previous one.; "
         "warning: a variable already in use. New definition will overwrite previous one.; "
         "error: a:'x+' is an invalid formula.; "},
        {"<VARIABLE value='1'/><VARIABLE id='' value='1'/><SCRIPT/><SCRIPT src='a.js'/>", "",
         "error: mandatory id for VARIABLE attribute empty or missing; "
         "error: mandatory id for VARIABLE attribute empty or missing; "
         "error: SCRIPT: missing mandatory src attribute.; "
         "warning: SCRIPT: current engine does not support scripts.; "},
    });
}

// A local variable lives from its definition to the end of the enclosing element. In the template,
// b belongs to X, so the Z inside X reads 12 and the Z after it reads 1$b$. Each pass of a repeat
// starts afresh: the second X does not see the value that the first pass gave to a.
TEST(SkinPreprocessor, EndsLocalVariablesWithTheirElement) {
    ExpectCalls({
        {"<X><LOCAL_VARIABLE id='a' value='1'/><Y a='$a$'/></X><Y a='$a$'/>",
         "X; Y a=1; /Y; /X; Y a=$a$; /Y; "},
        // The whole template and its inner content can use its local variables.
        {"<TEMPLATE id='T'><LOCAL_VARIABLE id='a' value='1'/><X><LOCAL_VARIABLE id='b' value='2'/>"
         "<TEMPLATE_INNER_CONTENT/><Z a='$a$$b$'/></X><Z a='$a$$b$'/></TEMPLATE>"
         "<T><Y a='$a$$b$'/></T><Y a='$a$$b$'/>",
         "X; Y a=12; /Y; Z a=12; /Z; /X; Z a=1$b$; /Z; Y a=$a$$b$; /Y; "},
        {"<REPEAT count='2'><X a='$a$'/><LOCAL_VARIABLE id='a' value='$index$'/><Y a='$a$'/>"
         "</REPEAT>",
         "X a=$a$; /X; Y a=0; /Y; X a=$a$; /X; Y a=1; /Y; "},
    });
}

// Fractions of a count are dropped, so 2.9 gives two passes, but 100*0.29-27, which is just below
// 2 in binary, must also give two. An index can go past the largest 32-bit integer. A zero,
// negative or absent count plays nothing silently, while an infinite or unreadable one also logs
// an error.
TEST(SkinPreprocessor, RepeatsByCountOrList) {
    const auto error = [](const char* text) {
        return "error: Line 1:'" + std::string(text) + "' is an invalid formula.; ";
    };
    // The cases hold pointers from c_str(), so these strings must outlive the call.
    const std::string infinite = error("1/0"), word = error("many");
    ExpectCalls({
        {"<REPEAT count='3' start='5'><X i='$index$'/></REPEAT>",
         "X i=5; /X; X i=6; /X; X i=7; /X; "},
        {"<REPEAT count='2.9' start='2147483647'><X i='$index$'/></REPEAT>",
         "X i=2147483647; /X; X i=2147483648; /X; "},
        {"<REPEAT count='100*0.29-27'><X i='$index$'/></REPEAT>", "X i=0; /X; X i=1; /X; "},
        {"<REPEAT count='0'><X/></REPEAT><REPEAT count='-1'><X/></REPEAT><REPEAT><X/></REPEAT>",
         ""},
        {"<REPEAT count='1/0'><X/></REPEAT>", "", infinite.c_str()},
        {"<REPEAT count='many'><X/></REPEAT>", "", word.c_str()},
        {"<REPEAT count='7' index_list='a;b'><REPEAT count='2' index_name='i'>"
         "<X i='$index$$i$'/></REPEAT></REPEAT>",
         "X i=a0; /X; X i=a1; /X; X i=b0; /X; X i=b1; /X; ",
         "warning: REPEAT: index_list attribute overrides count attribute; "},
        {"<TEMPLATE id='T'><REPEAT count='2'><TEMPLATE_INNER_CONTENT/></REPEAT></TEMPLATE>"
         "<T><X i='$index$'/></T>",
         "X i=0; /X; X i=1; /X; "},
    });
}

// Attributes of the TEMPLATE element are defaults that the instance can replace: x is 1 in the
// first T and 0 in the second. The template's own id is not such a default, so $id$ stays
// unresolved until the instance has an id. The first valid definition of a name wins. Playing A
// defines B, therefore the second A logs an error. A template without an id is dropped with
// everything in it, which leaves the name T free.
TEST(SkinPreprocessor, PlaysTemplates) {
    ExpectCalls({
        {"<TEMPLATE id='T' x='0' label='l'><X id='$id$' x='$x$' l='$label$'/></TEMPLATE>"
         "<T x='1'><Y/></T><T id='i'/>",
         "X id=$id$ l=l x=1; /X; Y; /Y; X id=i l=l x=0; /X; "},
        {"<TEMPLATE id='T'><TEMPLATE_INNER_CONTENT/><X/><TEMPLATE_INNER_CONTENT/></TEMPLATE>"
         "<T><Y/></T>",
         "Y; /Y; X; /X; ",
         "warning: TEMPLATE_INNER_CONTENT: cannot be used multiple times within a TEMPLATE; "},
        {"<TEMPLATE id='A'><TEMPLATE id='B'><X><TEMPLATE_INNER_CONTENT/></X></TEMPLATE>"
         "<Y><TEMPLATE_INNER_CONTENT/></Y></TEMPLATE><A><B><Z/></B></A><A/>",
         "Y; X; Z; /Z; /X; /Y; Y; /Y; ", "error: 'B': template already defined.; "},
        {"<TEMPLATE><X/><TEMPLATE id='T'><X/></TEMPLATE></TEMPLATE>"
         "<TEMPLATE id='T'><Y/></TEMPLATE><TEMPLATE id='T'><X/></TEMPLATE><T/>",
         "Y; /Y; ",
         "error: id attribute missing in template definition.; "
         "error: 'T': template already defined.; "},
        // Templates can be used inside themselves, as inner content.
        {"<TEMPLATE id='T'><X a='$a$'><TEMPLATE_INNER_CONTENT/></X></TEMPLATE>"
         "<T a='1'><T a='2'><Y/></T></T>",
         "X a=1; X a=2; Y; /Y; /X; /X; "},
    });
}

// The element's own attributes win over those of the definition, so b is 5 and not 2. A base type
// can also be a template, as for B.
TEST(SkinPreprocessor, DefinesElements) {
    ExpectCalls({
        {"<DEFINE><A base_type='X' a='1' b='2'/></DEFINE><A b='5' c='7'/>"
         "<TEMPLATE id='T'><Y a='$a$'/></TEMPLATE><DEFINE><B base_type='T' a='3'/></DEFINE><B/>",
         "X a=1 b=5 base_type=X c=7; /X; Y a=3; /Y; "},
    });
    // A refused definition logs an error, but parsing succeeds.
    CSkinCalls skin;
    // The last C in the block is reported as invalid but still replaces the one before it, so the
    // C after the block opens nothing.
    EXPECT_TRUE(
        skin.Parse("<MODEL><DEFINE><A/><B base_type='B'/><C base_type='X'/>"
                   "<C base_type='Y'/><C/></DEFINE><C/></MODEL>"));
    EXPECT_EQ(skin.calls, "MODEL; /MODEL; ");
    EXPECT_EQ(skin.GetMessages(),
              "error: A: invalid definition, the mandatory 'base_type' attribute is not defined; "
              "error: B: base_type cannot be the same as the defined element name.; "
              "warning: C: this element has already been defined. The new definition overrides the "
              "previous one.; "
              "error: C: invalid definition, the mandatory 'base_type' attribute is not defined; "
              "warning: C: this element has already been defined. The new definition overrides the "
              "previous one.; ");
}
