#include "SkinEngine/SkinParser.h"

#include "tests/SkinEngine/SkinCalls.h"

#include <gtest/gtest.h>

using namespace Orvel;
using namespace Orvel::SkinEngine;

namespace {

constexpr char kSkin[] =
    R"(<MODEL><DEFINE><K2 base_type="K" a="1" b="2"/><K3 base_type="K2" b="3" c="$v$"/></DEFINE>
<VARIABLE id="v" value="9"/>
<TEMPLATE id="T" a="1"><X p="$a$" q="$v$"><TEMPLATE_INNER_CONTENT/></X><Y r="$b$$a$"/></TEMPLATE>
<T b="2"><K3 a="7"/></T>
<REPEAT index_list="u;;w" index_name="i"><Z n="$i$" m="$index$"/></REPEAT></MODEL>)";

}  // namespace

TEST(SkinParser, CallsHandlersInOrder) {
    CSkinCalls skin;
    EXPECT_TRUE(skin.Parse(kSkin));
    EXPECT_EQ(skin.GetMessages(), "");
    EXPECT_EQ(skin.calls,
              "MODEL; X p=1 q=9; K a=7 b=3 base_type=K2 c=9; /K; /X; Y r=21; /Y; "
              "Z m=$index$ n=u; /Z; Z m=$index$ n=; /Z; Z m=$index$ n=w; /Z; /MODEL; ");
}
