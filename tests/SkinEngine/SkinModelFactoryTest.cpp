/*
 * Tests how declared elements turn into objects of a model. Some cases run whole texts through
 * `ParseModel`; others make the calls themselves, in the order `OnModelOpen`, then elements or
 * `ConnectLater`, then `LinkObjects`. References are stored by id and looked up only in that last
 * step, so declarations may come in any order. The results are read back from the model's
 * dictionaries, its values and the log.
 */
#include "datamodel/capture/CaptureObject.h"
#include "datamodel/capture/CaptureParamLink.h"
#include "SkinEngine/ModelAttributes.h"
#include "tests/SkinEngine/LoadedModel.h"
#include "tests/datamodel/capture/TestParam.h"

#include <gtest/gtest.h>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;
using namespace Orvel::SkinEngine;

TEST(SkinModelFactory, CreatesOnlyUsedObjects) {
    // `sum` is exposed and its formula reads `read`, `saved` is persistent, and `listed` is named
    // by both lists. Only `unused` has nothing that needs it, so it must be missing below.
    const char* const content =
        "<FORMULA_PARAM id='sum' formula='read' exposed='true'/>"
        "<PARAM id='saved' persistent='true'/><PARAM id='read'/><PARAM id='unused'/>"
        "<PERSISTENT_PARAMS param_ids='listed;;saved'/><PARAM id='listed'/>"
        "<EXPOSED_OBJECTS object_ids='listed'/>";
    CLoadedModel skin;
    EXPECT_TRUE(skin.Load(content, {}));
    // The list `listed;;saved` has an empty middle entry, which gives the first warning. `saved`
    // is persistent already through its own attribute, which gives the second. Neither makes
    // `Load` fail.
    EXPECT_EQ(skin.GetMessages(),
              "warning: : cannot make object persistent (already persistent or unknown object).; "
              "warning: saved: cannot make object persistent (already persistent or unknown "
              "object).; ");
    const auto join = [](const std::vector<std::string>& names) {
        std::string text;
        for (const std::string& name : names) text += name + " ";
        return text;
    };
    EXPECT_EQ(join(skin.model->GetObjectsDictionary().GetNames()), "listed read saved sum ");
    EXPECT_EQ(join(skin.model->GetPersistentObjectsDictionary().GetNames()), "listed saved ");
    EXPECT_EQ(join(skin.model->GetExposedObjectsDictionary().GetNames()), "listed sum ");
    EXPECT_TRUE(skin.model->IsEnabled());

    // After a separate call of `PreParseModel`, all objects count as used, so all are created.
    skin.model.emplace(nullptr, nullptr, nullptr);
    // Has to be created after `emplace`, which destroys the model that was loaded above.
    CSkinModelFactory factory(nullptr, skin.parser, *skin.model);
    // Set before both passes, so `max='$x$'` becomes 5.
    factory.GetPredefinedVariables().SetValue("x", "5");
    const std::string path =
        skin.folder.Write("skin.xml", "<MODEL><PARAM id='a' max='$x$'/></MODEL>");
    EXPECT_TRUE(factory.PreParseModel(path.c_str()));
    EXPECT_TRUE(factory.ParseModel(path.c_str()));
    EXPECT_EQ(skin.GetValue("a.max"), 5);
}

TEST(SkinModelFactory, SetsUpTheModel) {
    using CTimerProxy = TIConstCaptureObjectTimerProxy<IConstCaptureParam>;
    // Starts at 50, a value that no file below sets, so an untouched timer can be recognized.
    struct CTimedParam : CTestParam, virtual CTimerProxy {
        CTimedParam() : CTestParam(0, 1, 0) {}
        void UpdateValue() override {}
        void SetRefreshTime(int time) override { this->time = time; }
        int GetRefreshTime() const override { return time; }
        int time = 50;
    } fast, slow;
    CLoadedModel skin("", {});
    // No file here declares `alive`, so its use is recorded by hand. Its value follows whether the
    // model is enabled.
    skin.model->GetExposure().Record("alive");
    skin.model->AddParam("fast", &fast, kRegisterObject, Core::kBorrowed);
    skin.model->AddParam("slow", &slow, kRegisterObject, Core::kBorrowed);
    CSkinModelFactory factory(&skin.log, skin.parser, *skin.model);
    const auto parse = [&](const char* text) {
        return factory.ParseModel(skin.folder.Write("skin.xml", text).c_str());
    };
    EXPECT_TRUE(parse("<MODEL id='m' fast_refresh_time='5'/>"));
    EXPECT_STREQ(skin.model->GetModelString(), "m");
    EXPECT_EQ(fast.time, 5);
    EXPECT_EQ(slow.time, 50);
    EXPECT_EQ(skin.GetValue("alive"), 1);
    skin.model->SetEnabled(false);
    EXPECT_EQ(skin.GetValue("alive"), 0);
    EXPECT_EQ(skin.GetMessages(), "");
    // With -1 there is no separate fast time, so `fast` takes the general 20 as well.
    parse("<MODEL refresh_time_ms='20' fast_refresh_time='-1'/>");
    EXPECT_EQ(fast.time, 20);
    EXPECT_EQ(slow.time, 20);
}

TEST(SkinModelFactory, LinksObjectsThatAreDeclaredLater) {
    CLoadedModel skin;
    CSkinModelFactory factory(&skin.log, skin.parser, *skin.model);
    auto* const link = new CCaptureParamLink;
    skin.model->AddLink(link, Core::kOwned);
    Containers::CNamedAttributes attributes;
    attributes.SetValue("id", "link");
    attributes.SetValue("enabled", "false");
    // Besides switching the link off, this provides `link.enabled`, which is set further down.
    EXPECT_TRUE(ReadEnabledAttribute(factory, *link, attributes));
    // The null id is the one reference that cannot be resolved. It makes `LinkObjects` return
    // false with one error, but the two references after it are still connected.
    factory.ConnectLater(nullptr, link, &CCaptureParamLink::SetTarget);
    factory.ConnectLater("from", link, &CCaptureParamLink::SetSource);
    factory.ConnectLater("to", link, &CCaptureParamLink::SetTarget);
    CTestParam from(0, 9, 3), to(0, 9, 0);
    skin.model->AddParam("from", &from, kRegisterObject, Core::kBorrowed);
    skin.model->AddParam("to", &to, kRegisterObject, Core::kBorrowed);
    EXPECT_FALSE(factory.LinkObjects());
    EXPECT_EQ(skin.GetMessages(),
              "error: MODEL (skin.xml, line 1): Unknown identifier (object does not exist).; ");

    // The link is connected but disabled, so the 3 in `from` arrives only once `link.enabled` is
    // set.
    EXPECT_EQ(to.GetValue(), 0);
    skin.SetValue("link.enabled", 1);
    EXPECT_EQ(to.GetValue(), 3);
    skin.model->RemoveObject("to");
    from.SetValue(4);
    EXPECT_EQ(to.GetValue(), 3);
    // `from` and `to` are borrowed and are destroyed before `skin`, so the model has to let go of
    // them here.
    skin.model->ClearAll();
}

TEST(SkinModelFactory, AddsTheObjectsOfAnItemToTheModelAroundIt) {
    CLoadedModel skin("<PARAM id='a' max='9' default='2'/>");
    skin.Find<ICaptureParam>("a")->BeginCapture();

    CSkinModel item(nullptr, nullptr, nullptr);
    CSkinParser parser(&skin.log);
    // The last argument is the surrounding model. `item[0]` is then found and persistent there,
    // not just in `item`.
    CSkinModelFactory factory(&skin.log, parser, item, &*skin.model);
    Containers::CNamedAttributes attributes;
    // No file is parsed, so the opening of the root element is announced by hand.
    factory.OnModelOpen(attributes);
    attributes.SetValue("id", "item[0]");
    attributes.SetValue("formula", "a*3");
    attributes.SetValue("persistent", "true");
    parser.OpenElement("FORMULA_PARAM", attributes, "");
    parser.CloseElement("FORMULA_PARAM");
    EXPECT_TRUE(factory.LinkObjects());
    EXPECT_EQ(skin.GetMessages(), "");
    EXPECT_EQ(skin.GetValue("item[0]"), 6);
    EXPECT_TRUE(skin.model->GetPersistentObjectsDictionary().FindObject("item[0]"));

    // The object was created during a gesture of its source "a". Both gestures end together.
    const auto* const param = skin.Find<IConstCaptureParam>("item[0]");
    EXPECT_TRUE(param->IsCaptured());
    skin.Find<ICaptureParam>("a")->EndCapture();
    EXPECT_FALSE(param->IsCaptured());
    skin.model->RemoveObject("item[0]");
    item.DisconnectAll();
}
