/*
 * Tests the parser by its effects: a skin text goes in through `CSkinCalls`, whose handlers write
 * down each call, and `calls` and the log are compared with expected texts. `X p=1; ` stands for
 * an opened element with its attributes, and `/X; ` for its end. Elements that the parser carries
 * out itself, such as `DEFINE`, `TEMPLATE` or `REPEAT`, do not appear there, only what they
 * produce. Several cases feed broken, circular or hugely growing input and check that the parser
 * reports it and then goes on with the next element.
 */
#include "SkinEngine/SkinParser.h"

#include "tests/SkinEngine/SkinCalls.h"

#include <gtest/gtest.h>

#include <cstring>

using namespace Orvel;
using namespace Orvel::SkinEngine;

namespace {

// `$v$` stands in the definition before the variable exists and is replaced only when `K3` is
// used, giving c=9. There `a=7` from the use wins over K2's 1, and `b=3` from K3 over K2's 2. In
// the template, `a` has the default 1 and `b` comes from the use, so `$b$$a$` gives 21. The list
// `u;;w` makes three rounds, the second with an empty value. `index_name` replaces the usual name,
// so `$index$` stays as it is.
constexpr char kSkin[] =
    R"(<MODEL><DEFINE><K2 base_type="K" a="1" b="2"/><K3 base_type="K2" b="3" c="$v$"/></DEFINE>
<VARIABLE id="v" value="9"/>
<TEMPLATE id="T" a="1"><X p="$a$" q="$v$"><TEMPLATE_INNER_CONTENT/></X><Y r="$b$$a$"/></TEMPLATE>
<T b="2"><K3 a="7"/></T>
<REPEAT index_list="u;;w" index_name="i"><Z n="$i$" m="$index$"/></REPEAT></MODEL>)";
// Handlers are called under the name of the basic element, so `K3` arrives as `K`. Attributes are
// listed alphabetically, not as written.
constexpr char kSkinCalls[] =
    "MODEL; X p=1 q=9; K a=7 b=3 base_type=K2 c=9; /K; /X; Y r=21; /Y; "
    "Z m=$index$ n=u; /Z; Z m=$index$ n=; /Z; Z m=$index$ n=w; /Z; /MODEL; ";

}  // namespace

TEST(SkinParser, CallsHandlersInOrder) {
    CSkinCalls skin;
    EXPECT_TRUE(skin.Parse(kSkin));
    EXPECT_EQ(skin.GetMessages(), "");
    EXPECT_EQ(skin.calls, kSkinCalls);
}

TEST(SkinParser, ClosesOnlyOpenElements) {
    // Each case has the content, the expected calls and the messages. A handler that fails still
    // gets its closing call, and the children of the unknown `x` are handled although `x` is not.
    // Reserved elements survive attempts to redefine or undefine them. In the last case the file
    // ends inside a repeat within a template: the open `Y`, `Y` and `X` are closed from the inside
    // out, and then `Z` is read as usual.
    ExpectCalls(
        {
            {"<X fails='1'><Y/></X><x><Y/></x>", "X fails=1; Y; /Y; /X; Y; /Y; ",
             "error: failed; "},
            {"<INCLUDE file='model.xml'/><Z/>", "X; /X; Z; /Z; ",
             "error: Invalid file: 'MODEL' is reserved for root element; "},
            {"<DEFINE><K2 base_type='K'><K3 base_type='K'/></K2><X base_type='K'/></DEFINE>"
             "<UNDEFINE><K2/><X/></UNDEFINE><K2/><K3/><X/>",
             "K base_type=K; /K; X; /X; ",
             "error: X: you cannot redefine reserved elements. Please choose another name for "
             "your definition; "},
            {"<TEMPLATE id='X'><Y><TEMPLATE_INNER_CONTENT/></Y></TEMPLATE>"
             "<DEFINE><X base_type='Z'/></DEFINE><X><Z/></X>",
             "Y; Z; /Z; /Y; ",
             "error: X: you cannot redefine reserved elements. Please choose another name for "
             "your definition; "},
            {"<INCLUDE file='broken.xml'/><Z/>", "X; Y; K; /K; Y; /Y; /Y; /X; Z; /Z; ",
             "error: Fatal error line 3: unexpected end of input (broken.xml); "},
        },
        {{"model.xml", "<MODEL><X/></MODEL>"},
         {"broken.xml",
          "<PART><X><TEMPLATE id='T'><Y><K/><TEMPLATE_INNER_CONTENT/></Y>"
          "</TEMPLATE>\n<T><REPEAT count='1'>\n<Y><BAD"}});
}

TEST(SkinParser, ChecksTheRootOnlyWhenItHasAName) {
    CSkinCalls skin;
    // The wrong root makes the call fail and gets no handler call, but its children are still
    // handled.
    EXPECT_FALSE(skin.Parse("<X><Y/></X>"));
    EXPECT_EQ(skin.calls, "Y; /Y; ");
    EXPECT_EQ(skin.GetMessages(), "error: Invalid file: root element must be 'MODEL'; ");

    // With an empty root name each root is accepted and handled like other elements, and `MODEL`
    // is not reserved.
    CSkinCalls free("");
    EXPECT_TRUE(free.Parse("<X><MODEL/><X/></X>"));
    EXPECT_EQ(free.calls, "X; MODEL; /MODEL; X; /X; /X; ");
}

TEST(SkinParser, IncludesFilesOfTheRootFolder) {
    // In the first case each `INCLUDE` gives one `X`, and the two `INCLUDE_ONCE` give one
    // together: `/a.xml` is the same file as `a.xml`, and the earlier plain `INCLUDE` does not
    // count. In the last case `n` goes from 2 to 1 to 0, and a repeat of 0 ends the recursion.
    ExpectCalls(
        {
            {"<INCLUDE file='a.xml'/><INCLUDE_ONCE file='a.xml'/><INCLUDE_ONCE file='/a.xml'/>"
             "<VARIABLE id='n' value='a'/><INCLUDE file='$n$.xml'/>",
             "X; /X; X; /X; X; /X; ", ""},
            {"<INCLUDE/><INCLUDE file='c.xml'/><INCLUDE file=''/><X/>", "X; /X; ",
             "error: : file does not exist; error: c.xml: file does not exist; "
             "error: Fatal error line 0: unable to open primary document entity '' (); "},
            // A file may include itself if the recursion ends.
            {"<VARIABLE id='n' value='2'/><INCLUDE file='count.xml'/>", "X n=2; /X; X n=1; /X; ",
             ""},
        },
        {{"a.xml", "<PART><INCLUDE file='b.xml'/></PART>"},
         {"b.xml", "<X/>"},
         {"count.xml",
          "<PART><X n='$n$'/><VARIABLE id='n' formula='$n$-1' override='true'/>"
          "<REPEAT count='$n$'><INCLUDE file='count.xml'/></REPEAT></PART>"}});
}

TEST(SkinParser, StopsAtCircularReferences) {
    CSkinCalls skin;
    // Content with a part of the message it must cause. Templates that use themselves twice would
    // double the work at each level, so stopping only the innermost use is not enough.
    const std::pair<std::string, const char*> cases[] = {
        {"<INCLUDE file='skin.xml'/><INCLUDE file='skin.xml'/>", "skin.xml: files are included"},
        {"<DEFINE><A base_type='B'/><B base_type='A'/></DEFINE><A/><B/>", "A: this element is def"},
        {"<TEMPLATE id='T'><T/><T/></TEMPLATE><T/>", "Recursion detected: 'T' has been recurs"},
        {"<TEMPLATE id='T'><K><TEMPLATE_INNER_CONTENT/></K><T/><T/></TEMPLATE><T/>",
         "'T' has been"},
        {"<TEMPLATE id='T'><T><TEMPLATE_INNER_CONTENT/></T><T/></TEMPLATE><T/>", "'T' has been"},
        {"<TEMPLATE id='A'><A/><B/></TEMPLATE><TEMPLATE id='B'><B/><C/></TEMPLATE>"
         "<TEMPLATE id='C'><C/><C/></TEMPLATE><A/>",
         "'A' has"},
        {"<TEMPLATE id='A'><B/><B/></TEMPLATE><TEMPLATE id='B'><A/><A/></TEMPLATE><A/>", "'A' has"},
    };
    for (const auto& [content, message] : cases) {
        EXPECT_FALSE(skin.Parse("<PART>" + content + "<X/></PART>"));
        EXPECT_NE(skin.GetMessages().find(message), std::string::npos) << skin.GetMessages();
        // Fails if the parser goes on with the remaining branches and reports each one.
        EXPECT_LT(skin.log.GetMessagesCount(), 10000) << content;
        EXPECT_TRUE(skin.calls.ends_with("X; /X; ")) << content;
    }
}

TEST(SkinParser, ReadsEntitiesFromLocalFilesOnly) {
    CSkinCalls skin;
    skin.folder.Write("part.ent", "<X a='&n;'/>");
    // The entity `n` is declared here but used in `part.ent`, and the attribute list gives `Y` its
    // default a=1. Both show that the file was really read.
    skin.folder.Write("skin.dtd", "<!ENTITY n 'é'><!ATTLIST Y a CDATA '1'>");
    EXPECT_TRUE(
        skin.Parse("<!DOCTYPE MODEL SYSTEM 'skin.dtd' [<!ENTITY part SYSTEM 'part.ent'>]>"
                   "<MODEL>&part;<Y/></MODEL>"));
    EXPECT_EQ(skin.calls, "MODEL; X a=é; /X; Y a=1; /Y; /MODEL; ");
    EXPECT_EQ(skin.GetMessages(), "");

    for (const char* address : {"http://127.0.0.1/skin.dtd", "ftp://127.0.0.1/a", "//host/a.dtd"}) {
        EXPECT_TRUE(skin.Parse(std::string("<!DOCTYPE MODEL SYSTEM '") + address +
                               "' [<!ENTITY part SYSTEM '" + address +
                               "'>]><MODEL>&part;</MODEL>"));
        const std::string warning =
            std::string("warning: ") + address + ": only local files can be included; ";
        // One warning for the document type and one for the entity. A refused address does not
        // make the parsing fail.
        EXPECT_EQ(skin.GetMessages(), warning + warning);
    }
    // A schema location is only a hint in XML, so a schema that cannot be opened gives a warning
    // and the skin is still accepted.
    EXPECT_TRUE(
        skin.Parse("<MODEL xmlns:xsi='http://www.w3.org/2001/XMLSchema-instance' "
                   "xsi:noNamespaceSchemaLocation='http://127.0.0.1/skin.xsd'/>"));
    EXPECT_EQ(skin.GetMessages(),
              "warning: 0: unable to open primary document entity 'http://127.0.0.1/skin.xsd' "
              "(skin.xml); ");
}

TEST(SkinParser, StartsCleanAfterABrokenFile) {
    const std::string text = std::string(kSkin, std::strlen(kSkin) - std::strlen("</MODEL>")) +
                             "<COLLECTION><LOCAL_VARIABLE id='v' value='1'/></COLLECTION></MODEL>";
    CSkinCalls skin;
    // Cuts the text after each possible character, from the empty text to the one that lacks only
    // the last `>`.
    for (std::size_t length = 0; length < text.size(); ++length) {
        EXPECT_FALSE(skin.Parse(text.substr(0, length))) << length;
    }
    // The same parser has now seen all the broken texts. Variables, definitions or templates left
    // over from them would show up as messages or other calls.
    EXPECT_TRUE(skin.Parse(text));
    EXPECT_EQ(skin.GetMessages(), "");
    // The 8 characters cut off are `/MODEL; `, which has to follow the collection here.
    EXPECT_EQ(skin.calls, std::string(kSkinCalls, std::strlen(kSkinCalls) - 8) +
                              "COLLECTION; /COLLECTION; /MODEL; ");
}

TEST(SkinParser, IgnoresElementsThatAreNestedTooDeeply) {
    CSkinCalls skin;
    // `X` is passed to a handler and `TEMPLATE` is only recorded, so the limit has to work in both
    // ways of reading.
    for (const char* element : {"X", "TEMPLATE"}) {
        std::string text = "<MODEL>";
        for (int i = 0; i < 3000; ++i) text += std::string("<") + element + " id='a'>";
        for (int i = 0; i < 3000; ++i) text += std::string("</") + element + ">";
        EXPECT_FALSE(skin.Parse(text + "<Z/></MODEL>"));
        // Just one error, although many of the 3000 elements lie beyond the limit.
        EXPECT_EQ(skin.GetMessages(),
                  std::string("error: '") + element + "': elements are nested too deeply.; ");
        // `Z` is handled inside `MODEL` again only if the ends of the ignored elements are ignored
        // along with their starts.
        EXPECT_TRUE(skin.calls.ends_with("Z; /Z; /MODEL; "));
    }
}

TEST(SkinParser, RefusesSmallFilesThatExpandTooMuch) {
    const auto repeat = [](const std::string& text, int times) {
        std::string all;
        for (int i = 0; i < times; ++i) all += text;
        return all;
    };
    std::string templates = "<TEMPLATE id='T0'><X/></TEMPLATE>";
    // Each template uses the one before it twice, so `T21` would give 2^21 = 2,097,152 elements
    // from 22 short templates.
    for (int i = 1; i < 22; ++i) {
        const std::string used = "<T" + std::to_string(i - 1) + "/>";
        templates += "<TEMPLATE id='T" + std::to_string(i) + "'>" + used + used + "</TEMPLATE>";
    }
    const std::string entity = "<!DOCTYPE MODEL [<!ENTITY e '" + repeat("x", 100'000) + "'>]>";
    // 27,000 characters that would grow to 9,000 * 100,000 = 900 million.
    const std::string uses = repeat("&e;", 9'000);
    // The first case has an empty message, since it must succeed: a variable may double its own
    // text 27 times.
    const struct {
        std::string text;
        const char* message;
    } cases[] = {
        {"<MODEL>" + repeat("<VARIABLE id='v' value='$v$$v$' override='true'/>", 27) + "</MODEL>",
         ""},
        {"<MODEL>" + templates + "<T21/></MODEL>", "error: The skin has too many elements"},
        {"<MODEL><REPEAT count='2000000000'/></MODEL>", "error: The skin has too many elements"},
        {entity + "<MODEL a='" + uses + "'/>", "error: Out of memory"},
        {entity + "<MODEL>" + uses + "</MODEL>", "error: There is too much text"},
        {entity + "<MODEL>" + repeat("<X a='&e;'/>", 9'000) + "</MODEL>", "too much text"},
        {"<MODEL>" + repeat("<INCLUDE file='text.xml'/>", 100) + "</MODEL>", "too much text"},
    };
    for (const auto& [text, message] : cases) {
        CSkinCalls skin;
        // 90 * 100,000 = 9 million characters in each inclusion. The last case includes the file
        // 100 times, so the limit must count the text of all inclusions together.
        skin.folder.Write("text.xml", entity + "<X>" + repeat("&e;", 90) + "</X>");
        // True is expected only for the empty message, which the search below finds in each text.
        EXPECT_EQ(skin.Parse(text), !*message) << text.substr(0, 200);
        EXPECT_NE(skin.GetMessages().find(message), std::string::npos) << skin.GetMessages();
        // Once a limit is reached, the rest of the skin must not add further errors.
        EXPECT_LE(skin.log.GetMessagesCount(Core::IMessageLog::kError), 1);
    }
}

TEST(SkinParser, RecordsTheContentOfCollections) {
    CSkinCalls skin;
    skin.folder.Write("part.xml", "<PART><X a='$me$'/></PART>");
    EXPECT_TRUE(skin.Parse(
        "<MODEL><VARIABLE id='v' value='1'/><DEFINE><K2 base_type='K' v='$v$'/></DEFINE>"
        "<TEMPLATE id='T'><Z><TEMPLATE_INNER_CONTENT/></Z></TEMPLATE>"
        "<COLLECTION id='$v$'><VARIABLE id='me' value='$item_id$' override='true'/>"
        "<INCLUDE file='part.xml'/><T><K2 i='$item_id$' w='$v$'/></T><COLLECTION/></COLLECTION>"
        "<Y/></MODEL>"));
    // The content of the collection has only been recorded: neither `X`, `Z` nor `K` was called,
    // and the inner collection does not appear either.
    EXPECT_EQ(skin.calls, "MODEL; COLLECTION id=1; /COLLECTION; Y; /Y; /MODEL; ");

    // A second parser gets the state of the first one, and creates the items of the collection
    // without parsing a file.
    CSkinCalls item;
    item.RegisterHandlers();
    // The recorded content still needs the variable `v`, the definition `K2` and the template `T`,
    // which the second parser knows only from this state.
    EXPECT_TRUE(item.parser.GetPublicState().DeSerialize(skin.state));
    EXPECT_TRUE(item.parser.GetCurrentFile() == skin.folder.GetPath("skin.xml"));
    for (const char* id : {"p[0]", "p[1]"}) {
        Containers::CNamedAttributes attributes;
        attributes.SetValue("item_id", id);
        // The result is false although the calls are complete and the log stays empty, so it does
        // not signal an error here.
        EXPECT_FALSE(skin.content->CreateInstance(attributes, item.parser));
    }
    // `me` was set from `$item_id$` inside the collection and is worked out anew for each item,
    // even for the included file. The second item shows that creating the first has not changed
    // the recorded content.
    EXPECT_EQ(item.calls,
              "X a=p[0]; /X; Z; K base_type=K i=p[0] v=1 w=1; /K; /Z; COLLECTION; /COLLECTION; "
              "X a=p[1]; /X; Z; K base_type=K i=p[1] v=1 w=1; /K; /Z; COLLECTION; /COLLECTION; ");
    EXPECT_EQ(item.GetMessages(), "");
}
