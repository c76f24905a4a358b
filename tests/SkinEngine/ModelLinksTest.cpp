/*
 * Checks that semicolon-separated `from` and `to` lists tie model parameters together, and that
 * the link goes on working after some of those parameters are removed.
 */
#include "SkinEngine/ModelLinks.h"

#include "datamodel/capture/MultipleCaptureParamLink.h"
#include "tests/SkinEngine/LoadedModel.h"

#include <gtest/gtest.h>

using namespace Orvel;
using namespace Orvel::DataModel::Objects;
using namespace Orvel::SkinEngine;

TEST(ModelLinks, ConnectListsOfObjects) {
    CLoadedModel skin(
        "<PARAM id='a' max='9' default='3'/><PARAM id='b' max='9' default='5'/>"
        "<PARAM id='c' max='9'/><PARAM id='d' max='9'/>");
    CSkinModelFactory factory(&skin.log, skin.parser, *skin.model);
    auto* const link = new CMultipleCaptureParamLink;
    skin.model->AddLink(link, Core::kOwned);
    Containers::CNamedAttributes attributes;
    // The empty entry between the semicolons does not make the connection fail. It is reported
    // later by `LinkObjects`, as the unknown identifier without a name.
    attributes.SetValue("from", "a;;b");
    EXPECT_FALSE(ConnectMultipleLink(factory, attributes, *link));
    attributes.SetValue("to", "c;d");
    EXPECT_TRUE(ConnectMultipleLink(factory, attributes, *link));
    EXPECT_FALSE(factory.LinkObjects());
    EXPECT_EQ(skin.GetMessages(),
              "error: MODEL: invalid link, missing to attribute. (skin.xml, line 1); "
              "error: MODEL (skin.xml, line 1): Unknown identifier (object does not exist).; ");
    // The sources hold 3 and 5, and the last one in the list, b, decides the value.
    EXPECT_EQ(skin.GetValue("c"), 5);

    // Objects that are removed from the model are also removed from the link.
    skin.model->RemoveObject("b");
    skin.model->RemoveObject("d");
    skin.SetValue("a", 4);
    EXPECT_EQ(skin.GetValue("c"), 4);
}
