/*
 * Loads small models from XML text and checks how their elements behave once they are running:
 * links between parameters, strings and curves, elements that depend on time, and collections that
 * create and remove items. Each model is parsed from a string, after which its objects are found
 * by name, changed, and read again to see what the links made of the change. Errors are compared
 * as the text of the message log. Many cases are about things that could go on without end or that
 * remove the very object which is being used.
 */
#include "SkinEngine/SkinCollection.h"
#include "core/FunctionCommand.h"
#include "datamodel/capture/Collection.h"
#include "datamodel/objects/Action.h"
#include "math/Function.h"
#include "serialization/MemDataObject.h"
#include "tests/SkinEngine/LoadedModel.h"

#include <gtest/gtest.h>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::SkinEngine;

TEST(ModelLinkElements, CopyValuesAsTheirAttributesSay) {
    // At loading, b becomes 4 * 4 = 16 and low the smaller of 4 and 16. The connection copies from
    // id1 to id2 first, so same gives up its default 3 for 4. The link to c waits for a change
    // because of its trigger condition, so c stays 0.
    CLoadedModel skin(
        "<PARAM id='a' max='10' default='4'/><PARAM id='b' max='100'/><PARAM id='c' max='10'/>"
        "<PARAM id='low' max='10'/><PARAM id='same' max='10' default='3'/>"
        "<PARAM_LINK id='l' from='a' to='b' formula='t*t' variable='t'/>"
        "<PARAM_LINK from='a' to='c' reverse='true' trigger_condition='modify'/>"
        "<PARAM_MULTI_LINK from='a;b' to='low' mux_function='min'/>"
        "<PARAM id='share' max='1'/><PARAM id='most' max='1'/>"
        "<PARAM_MULTI_LINK from='share' to='most' trigger_max='0.7'/>"
        "<PARAM_CONNECTION id1='a' id2='same'/>"
        "<STRING id='s' default='x'/><STRING id='t' default='y'/><STRING id='st'/>"
        "<STRING_MULTI_LINK from='s;t' to='st' separator=', '/>"
        "<STRING id='text'/><PARAM_TO_STRING_LINK from='a' to='text' value_format='.1'/>"
        "<FORMULA_CURVE id='f' formula='x'/><CURVE id='g'/><CURVE id='h'/>"
        "<CURVE_LINK from='f' to='g'/><CURVE_MULTI_LINK from='f;g' to='h' mux_function='*'/>");
    EXPECT_EQ(skin.GetMessages(), "");
    EXPECT_EQ(skin.GetValue("b"), 16);
    EXPECT_EQ(skin.GetValue("c"), 0);
    EXPECT_EQ(skin.GetValue("low"), 4);
    EXPECT_EQ(skin.GetValue("same"), 4);
    EXPECT_STREQ(skin.Find<ICaptureString>("st")->GetValue(), "x, y");
    EXPECT_STREQ(skin.Find<ICaptureString>("text")->GetValue(), "4.0 ");
    // The curve h is the product of f and g, and g is a copy of f, so the value is 3 * 3.
    EXPECT_EQ(skin.Find<ICaptureCurve>("h")->GetValue().GetValue(3), 9);

    // A connection works in both directions, so this changes a as well, and through it b to 3 * 3
    // = 9 and c to 10 - 3 = 7.
    skin.SetValue("same", 3);
    EXPECT_EQ(skin.GetValue("a"), 3);
    EXPECT_EQ(skin.GetValue("b"), 9);
    EXPECT_EQ(skin.GetValue("c"), 7);
    // In this mode the link adds the change of its result instead of replacing the target: the
    // formula goes from 9 to 16, so b goes from 50 to 57.
    skin.SetValue("l.mode", 1);
    skin.SetValue("b", 50);
    skin.SetValue("a", 4);
    EXPECT_EQ(skin.GetValue("b"), 57);
    // The limit itself still triggers the link, but a value above it is ignored, so the target
    // keeps 0.7.
    for (const double value : {0.7, 0.71}) skin.SetValue("share", value);
    EXPECT_EQ(skin.GetValue("most"), 0.7);
}

TEST(ModelLinkElements, MayChangeTheirOwnDirection) {
    // Each link writes to the parameter that reverses the link itself, so every result could call
    // for the opposite one. Loading has to end nevertheless, and without a message.
    CLoadedModel skin(
        "<PARAM id='a' max='1' default='1'/><PARAM_LINK id='l' from='a' to='l.reverse'/>"
        "<PARAM_MULTI_LINK id='m' from='a' to='m.reverse'/>");
    EXPECT_EQ(skin.GetMessages(), "");
}

TEST(ModelLinkElements, EndSoonWithAnyNumberOfPaths) {
    std::string contradictions, formulas, inputs, list;
    for (int i = 0; i < 8; ++i) {
        const std::string name = "p" + std::to_string(i);
        contradictions += "<PARAM id='" + name + "' max='" + std::to_string(i + 1) + "'/>";
        std::string sum = "p0";
        for (int j = 0; j < 8; ++j) {
            const std::string other = std::to_string(j);
            if (j < i) {
                // Each pair of parameters is connected in reverse, which cannot hold for three of
                // them: if p1 is the reverse of p0 and p2 the reverse of p1, then p2 equals p0
                // instead of being its reverse, except in the middle of the range.
                contradictions += "<PARAM_CONNECTION reverse='true' normalized='true' id1='" +
                                  name + "' id2='p" + other + "'/>";
            }
            // Each formula uses the seven others, so a change can travel around on a huge number
            // of paths.
            if (j != i) sum += "+f" + other + "/9";
        }
        formulas += "<FORMULA_PARAM id='f" + std::to_string(i) + "' formula='" + sum + "'/>";
    }
    CLoadedModel skin(contradictions + formulas);
    EXPECT_EQ(skin.GetMessages(), "");

    // A link with 300 sources does not react to each of their changes, but its target gets the
    // right value in the end.
    for (int i = 0; i < 300; ++i) {
        const std::string name = "i" + std::to_string(i);
        inputs += "<PARAM id='" + name + "' max='9'/><PARAM_LINK from='b' to='" + name + "'/>";
        list += (i ? ";" : "") + name;
    }
    // Loading replaces the former model and empties the log. One change of a passes through b to
    // 300 parameters that are all sources of the same link.
    skin.Load("<PARAM id='a' max='9'/><PARAM id='b' max='9'/><PARAM id='mean' max='9'/>" + inputs +
              "<PARAM_MULTI_LINK mux_function='mean' from='" + list +
              "' to='mean'/><PARAM_LINK from='a' to='b'/>");
    skin.SetValue("a", 5);
    EXPECT_EQ(skin.GetValue("mean"), 5);
}

TEST(ModelLinkElements, ReportErrors) {
    // The messages are compared as parts of the log, so other text may surround them. An empty
    // attribute is treated like a missing one, as id1 shows, and the names of functions are
    // case-sensitive: openurl is unknown while OpenUrl is accepted below.
    const struct {
        const char* element;
        const char* message;
    } cases[] = {
        {"<PARAM_LINK from='a'/>", "PARAM_LINK: invalid link, missing to attribute."},
        {"<PARAM_CONNECTION id2='a' id1=''/>",
         "PARAM_CONNECTION: invalid connection, missing id1 attribute."},
        {"<PARAM_LINK from='a' to='a' formula='1+'/>",
         "Cannot create curve for link, invalid formula. '1+' (skin.xml, line 1)"},
        {"<COLLECTION/>", "Cannot create collection, id field is empty."},
        {"<SURFACE_FROM_CURVE_OVER_TIME/>", "Cannot create surface, id field is empty."},
        {"<FOREACH/>", "Cannot create \"foreach\" collection, collection_id field is empty."},
        {"<FUNCTION_INVOKE_ACTION id='x' function='openurl'/>", "openurl: unknown function"},
    };
    CLoadedModel skin;
    for (const auto& [element, message] : cases) {
        EXPECT_FALSE(skin.Load(std::string("<PARAM id='a'/>") + element));
        EXPECT_NE(skin.GetMessages().find(message), std::string::npos) << skin.GetMessages();
    }
}

TEST(ModelTimeElements, WorkWithoutTimers) {
    // The model gets no timers here. An animator with a duration of 0 must therefore set its
    // target at once, and the elements that record over time only have to exist and show their
    // paused state. The action is looked up but not run.
    CLoadedModel skin(
        "<PARAM id='a' max='9' default='2'/><FORMULA_CURVE id='f' formula='x'/>"
        "<CURVE_FROM_PARAM_OVER_TIME id='c' param_id='a' paused='true'/>"
        "<SURFACE_FROM_CURVE_OVER_TIME id='s' curve_id='f'/>"
        "<PARAM_ANIMATOR id='glide' param_id='a' duration_ms='0'/>"
        "<FUNCTION_INVOKE_ACTION id='go' function='OpenUrl' arg_url=\"'www.a.example'\"/>");
    EXPECT_EQ(skin.GetMessages(), "");
    EXPECT_EQ(skin.GetValue("c.paused"), 1);
    EXPECT_EQ(skin.GetValue("s.paused"), 0);
    skin.SetValue("glide", 5);
    EXPECT_EQ(skin.GetValue("a"), 5);
    EXPECT_TRUE(skin.Find<Objects::IConstAction>("go"));
}

TEST(ModelCollections, HaveAsManyItemsAsTheirCount) {
    // The first collection is limited to 3 items by its max_count, and the FOREACH has as many
    // items as its smallest source, here 2. Inside it, $item_id$ names its own item, while
    // $p_item_id$ names the item of p with the same index.
    CLoadedModel skin(
        "<COLLECTION id='p' count='5' max_count='3'><PARAM id='$item_id$.gain' max='9' "
        "default='2'/><PARAM_LINK from='$item_id$.gain' to='last'/></COLLECTION>"
        "<PARAM id='last' max='9'/><COLLECTION id='q' count='2'/>"
        "<FOREACH id='both' collection_id='p;q'><PARAM id='$item_id$.twice' max='99'/>"
        "<PARAM_LINK from='$p_item_id$.gain' to='$item_id$.twice' formula='x*2'/></FOREACH>"
        "<PARAM id='outside' max='9'/><PARAM_LINK from='outside' to='p[2].gain'/>");
    EXPECT_EQ(skin.GetMessages(), "");
    EXPECT_EQ(skin.GetValue("p.count"), 3);
    EXPECT_EQ(skin.GetValue("both.count"), 2);
    skin.SetValue("p[1].gain", 4);
    EXPECT_EQ(skin.GetValue("last"), 4);
    EXPECT_EQ(skin.GetValue("both[1].twice"), 8);
    EXPECT_FALSE(skin.Find<IConstCaptureParam>("both[2].twice"));

    skin.SetValue("q.count", 4);
    // The smaller of 3 and 4. The new item gets 0 because the link from outside has replaced the
    // default 2 of p[2].gain by 0; the default would have given 4.
    EXPECT_EQ(skin.GetValue("both.count"), 3);
    EXPECT_EQ(skin.GetValue("both[2].twice"), 0) << "written by the link from outside";

    // Links no longer write to removed items.
    skin.SetValue("p.count", 1);
    skin.SetValue("outside", 3);
    EXPECT_FALSE(skin.Find<IConstCaptureParam>("p[1].gain"));
    EXPECT_EQ(skin.GetValue("both.count"), 1);
    // The remaining item still has its default gain of 2, doubled by the formula.
    EXPECT_EQ(skin.GetValue("both[0].twice"), 4);
}

TEST(ModelCollections, GiveItemsTheNamesOfAllSourceItems) {
    // With item_name='n' the placeholders become $n$ for the own item and $b_n$ for the item of b.
    // The FOREACH is itself inside a collection, where both kinds of names have to work as well.
    CLoadedModel skin(
        "<COLLECTION id='a' count='3'/>"
        "<COLLECTION id='b' count='2'><PARAM id='$item_id$.v' max='9' default='2'/></COLLECTION>"
        "<COLLECTION id='c' count='1'><FOREACH id='both' item_name='n' collection_id='a;b'>"
        "<PARAM id='$n$.x' max='9'/><PARAM_LINK from='$b_n$.v' to='$n$.x'/></FOREACH>"
        "</COLLECTION>");
    EXPECT_EQ(skin.GetValue("both.count"), 2);
    EXPECT_EQ(skin.GetValue("both[0].x"), 2);
}

TEST(ModelCollections, DefineNamesOnlyForTheirItems) {
    // In both passes of the parser, items neither use nor change the variables and templates around
    // their collection.
    CLoadedModel skin("", {});
    skin.folder.Write("part.xml",
                      "<PART><TEMPLATE id='T'><PARAM id='$id$.g' persistent='true'/></TEMPLATE>"
                      "<T id='$me$'/></PART>");
    const auto makeCollection = [](const std::string& id) {
        // Each item redefines the variable and includes the same file once. Once must be counted
        // separately for each item, or b[0] would lack the template that a[0] has already
        // included.
        return "<COLLECTION id='" + id +
               "' count='1'><VARIABLE id='me' value='$item_id$' override='true'/>"
               "<INCLUDE_ONCE file='part.xml'/></COLLECTION>";
    };
    // The last parameter uses the variable after both collections have overridden it. It must be
    // called p; if the override leaked out, it would carry the name of an item.
    EXPECT_TRUE(skin.Load("<VARIABLE id='me' value='p'/>" + makeCollection("a") +
                              makeCollection("b") + "<PARAM id='$me$' persistent='true'/>",
                          {}));
    EXPECT_EQ(skin.GetMessages(), "");
    for (const char* const name : {"a[0].g", "b[0].g", "p"}) {
        EXPECT_TRUE(skin.Find<IConstCaptureParam>(name)) << name;
    }
}

TEST(ModelCollections, ShareALimitWithNestedCollections) {
    // Without a shared limit, the two counts would multiply to 1'000'000 items. Some inner
    // collections are filled, and later ones stay empty.
    CLoadedModel skin(
        "<COLLECTION id='p' count='1000'><COLLECTION id='$item_id$' item_name='n' count='1000'>"
        "<PARAM id='$n$.x'/></COLLECTION></COLLECTION>");
    EXPECT_TRUE(skin.Find<IConstCaptureParam>("p[1][0].x"));
    EXPECT_FALSE(skin.Find<IConstCaptureParam>("p[99][0].x"));
}

TEST(ModelCollections, AreSavedWithTheirItems) {
    CLoadedModel skin(
        "<COLLECTION id='z' count='1' min_count='1' max_count='2' persistent='true'>"
        "<COLLECTION id='a_$item_id$' item_name='n' persistent='true'>"
        "<PARAM id='$n$.from' max='9' persistent='true'/>"
        "<PARAM id='$n$.a' max='9' persistent='true'/>"
        "<PARAM_LINK from='$n$.from' to='$n$.a' trigger_condition='modify'/>"
        "</COLLECTION></COLLECTION>");
    // The count is kept between min_count and max_count, so 50 becomes 2 here and 0 becomes 1
    // further down.
    skin.SetValue("z.count", 50);
    EXPECT_EQ(skin.GetValue("z.count"), 2);
    skin.SetValue("a_z[1].count", 2);
    // The link copies 7 to the other parameter at once; setting that one to 3 afterwards makes the
    // saved pair differ, so a link that runs during loading would be noticed.
    skin.SetValue("a_z[1][1].from", 7);
    skin.SetValue("a_z[1][1].a", 3);
    Serialization::CMemDataObject state;
    skin.model->Serialize(state);

    // This removes z[1] together with its nested collection, so restoring has to create the items
    // again before their values can be set.
    skin.SetValue("z.count", 0);
    EXPECT_EQ(skin.GetValue("z.count"), 1);
    skin.model->DeSerialize(state);
    EXPECT_EQ(skin.GetValue("a_z[1][1].from"), 7);
    EXPECT_EQ(skin.GetValue("a_z[1][1].a"), 3) << "links rest until all is restored";
    // After restoring, the links work again.
    skin.SetValue("a_z[1][1].from", 8);
    EXPECT_EQ(skin.GetValue("a_z[1][1].a"), 8);
}

namespace {

// Keeps only the number of items and creates no objects, so a collection can be tested by its
// count alone. The difference is negative when items are removed.
class CNoItems : public virtual ISkinCollectionItemFactory {
public:
    int GetCount() const override { return count_; }
    void PrepareItems(int difference) override { count_ += difference; }
    void CreateItem(int, const Containers::IConstNamedAttributes&) override {}
    void DeleteItem(int) override {}
    void FinishItems(int) override {}
    IDisconnectAndPause* GetItem(int) override { return nullptr; }

private:
    int count_ = 0;
};

}  // namespace

TEST(ModelCollections, StopWhenTheirCountChangesWithoutEnd) {
    const CDynamicObjectsDictionary objects;
    CSkinCollection collection(objects, "p", nullptr);
    collection.SetItemFactory(std::make_unique<CNoItems>());
    // Each change of the count causes the opposite change, from 1 to 0 and back to 1. The
    // collection has to break this off by itself, and either value is accepted as the result.
    Core::CFunctionCommand flip([&] { collection.SetCount(1 - collection.GetCount()); });
    collection.GetCountChangedEventProvider().AddListener(flip);
    collection.SetCount(1);
    EXPECT_LE(collection.GetCount(), 1);
}

TEST(ModelCollections, MayLoseItemsWhenTheirLinksResume) {
    CLoadedModel skin(
        "<COLLECTION id='p' count='3'><PARAM id='$item_id$.stop' max='9' default='3'/>"
        "<PARAM_LINK from='$item_id$.stop' to='p.count'/></COLLECTION>");
    // While the model is disabled, the change of p[1].stop does not reach the count. Once it is
    // enabled again, the link of item 1 sets the count to 1 and thereby removes items 1 and 2
    // while links are being resumed. The link of item 2, whose value is 3, must not bring them
    // back.
    skin.model->SetEnabled(false);
    skin.SetValue("p[1].stop", 1);
    EXPECT_EQ(skin.GetValue("p.count"), 3);
    skin.model->SetEnabled(true);
    EXPECT_EQ(skin.GetValue("p.count"), 1);
}

TEST(ModelCollections, MayLoseItemsWhileTheyAreConnected) {
    CLoadedModel skin(
        "<COLLECTION id='p' count='2'><PARAM id='$item_id$.x' max='1'/></COLLECTION>"
        "<COLLECTION id='q'><PARAM_CONNECTION id1='p.count' id2='p[1].x'/></COLLECTION>");
    // The pointer is fetched now because the object can no longer be found by its name once its
    // item is removed.
    auto* const removed = skin.Find<ICaptureParam>("p[1].x");
    // The connection copies the count 2 to a parameter with a maximum of 1, and the limited value
    // comes back as the new count. This removes the item at the other end of the connection while
    // it is still being set up.
    skin.SetValue("q.count", 1);
    EXPECT_EQ(skin.GetValue("p.count"), 1);
    removed->SetValue(0);  // still exists, since there is no thread invoker to destroy it
    // The connection must have let go of the removed parameter, or the count would now be 0.
    EXPECT_EQ(skin.GetValue("p.count"), 1);
}

TEST(ModelCollections, ItemsMayChangeTheCountButNotContainTheCollection) {
    // The trigger condition keeps the links quiet during loading; otherwise the initial value 0
    // would empty the collection.
    CLoadedModel skin(
        "<COLLECTION id='p' count='2'><PARAM id='$item_id$.stop' max='9'/>"
        "<PARAM_LINK from='$item_id$.stop' to='p.count' trigger_condition='modify'/></COLLECTION>"
        "<COLLECTION id='empty'/>");
    // The link belongs to the item that it removes, so the item disappears while its own link is
    // at work.
    skin.SetValue("p[1].stop", 1);
    EXPECT_EQ(skin.GetValue("p.count"), 1);
    EXPECT_FALSE(skin.Find<IConstCaptureParam>("p[1].stop"));
    // Without a max_count, a fixed limit of 10'000 items applies.
    skin.SetValue("empty.count", 1e9);
    EXPECT_EQ(skin.GetValue("empty.count"), 10'000);

    // The file includes itself within each item, so every level would need a further one. The
    // folder outlives the loading of a new model, so the file is still there for the next call.
    skin.folder.Write("inner.xml",
                      "<COLLECTION id='$item_id$x' count='1'><INCLUDE file='inner.xml'/>"
                      "</COLLECTION>");
    EXPECT_FALSE(
        skin.Load("<COLLECTION id='r' count='1'><INCLUDE file='inner.xml'/></COLLECTION>"));
    EXPECT_EQ(skin.GetMessages(),
              "error: inner.xml: files are included too deeply in each other; "
              "error: Fatal error: model parsing failed; ");
}
