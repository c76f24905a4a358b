/*
 * Records a template and an element definition, writes them to a data object in memory and reads
 * them into fresh objects, which must then behave like the recorded ones. Reading must also report
 * failure when the data is empty or holds fewer items than it announces.
 */
#include "SkinEngine/TemplateParser.h"

#include "SkinEngine/DefineParser.h"
#include "serialization/MemDataObject.h"

#include <gtest/gtest.h>

#include <string>

using namespace Orvel;
using namespace Orvel::SkinEngine;
using Containers::CNamedAttributes;
using Serialization::CMemDataObject;

namespace {

struct CNames : IParserElementHandler {
    bool OpenElement(const char* name, const Containers::IConstNamedAttributes& attributes,
                     const std::string& /*place*/) override {
        const char* const a = attributes.GetValue("a");
        text += std::string(name) + (a ? a : "") + " ";
        // Returning false does not end the playback: the elements after the first one are still
        // expected.
        return false;
    }
    bool CloseElement(const char* name) override {
        text += std::string("/") + name + " ";
        return false;
    }
    std::string text;
};

CNamedAttributes Make(const char* name, const char* value) {
    CNamedAttributes attributes;
    attributes.SetValue(name, value);
    return attributes;
}

}  // namespace

TEST(TemplateParser, StoresTemplatesWithoutTheirPlaceholder) {
    CTemplateParser parser("TEMPLATE", "INNER", nullptr);
    parser.BeginDefinition(Make("id", "T"));
    parser.RecordOpenElement("X", Make("a", "$p$"), "");
    // INNER is the placeholder name given to the parser, yet it comes back as a plain element,
    // passed to the handler like Y.
    for (const char* name : {"INNER", "Y"}) {
        parser.RecordOpenElement(name, CNamedAttributes(), "");
        parser.RecordCloseElement(name);
    }
    parser.RecordCloseElement("X");
    parser.EndDefinition();
    CMemDataObject stream;
    ASSERT_TRUE(parser.GetTemplates().Serialize(stream));

    CTemplatesMap templates;
    ASSERT_TRUE(templates.DeSerialize(stream));
    const std::unique_ptr<IParsedTemplate> content = templates.DetachTemplate("T");
    EXPECT_FALSE(templates.FindTemplate("T"));
    CNames names;
    // The value of p replaces $p$ in the recorded attribute, hence X1.
    EXPECT_FALSE(content->CreateInstance(Make("p", "1"), names));
    EXPECT_EQ(names.text, "X1 INNER /INNER Y /Y /X ");

    EXPECT_FALSE(templates.DeSerialize(CMemDataObject()));
    // One template is stored but two are announced. Reading fails at the second, and the first
    // stays in the map, although T was detached before.
    stream.WriteInt("itemsCount", 2);
    EXPECT_FALSE(templates.DeSerialize(stream));
    EXPECT_TRUE(templates.FindTemplate("T"));
}

TEST(DefineParser, StoresDefinitions) {
    CDefineParser definitions(nullptr);
    CNamedAttributes attributes = Make("base_type", "X");
    attributes.SetValue("a", "1");
    definitions.Define("A", attributes);
    CMemDataObject stream;
    ASSERT_TRUE(definitions.Serialize(stream));

    CDefineParser read(nullptr);
    ASSERT_TRUE(read.DeSerialize(stream));
    CNamedAttributes element;
    // The result is the name of the base element, and the defined attributes are added to the
    // given ones.
    EXPECT_STREQ(read.ExpandDefinition("A", element), "X");
    EXPECT_STREQ(element.GetValue("a"), "1");
    EXPECT_FALSE(read.DeSerialize(CMemDataObject()));
}
