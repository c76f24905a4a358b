/*
 * Tests the model that holds the objects of a skin: lookup, published limits, ownership,
 * persistence and the restoring of saved values. The earlier cases add test objects by hand and
 * watch events and listeners. The later ones load short skin texts, save them with `Serialize`,
 * change values and call `DeSerialize` on the same or a newly loaded model. Their common question
 * is which value wins when a saved state, a default and a link all concern the same parameter.
 * Borrowed objects are declared before the model that refers to them, so that they outlive it.
 */
#include "SkinEngine/SkinModel.h"

#include "SkinEngine/SkinModelState.h"
#include "core/MemMessageLog.h"
#include "datamodel/capture/CaptureFunction.h"
#include "datamodel/capture/CaptureParamLink.h"
#include "datamodel/capture/CaptureString.h"
#include "datamodel/capture/CaptureValueWrapper.h"
#include "datamodel/capture/Collection.h"
#include "math/Constants.h"
#include "serialization/MemDataObject.h"
#include "tests/SkinEngine/LoadedModel.h"
#include "tests/datamodel/capture/TestParam.h"

#include <gtest/gtest.h>

#include <functional>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;
using namespace Orvel::SkinEngine;

namespace {

// The five lowest flag bits together: 1 + 2 + 4 + 8 + 16. Single parts are taken out with `& ~`,
// as for "b" in `PublishesDescriptorsAndLimits`.
constexpr unsigned kRegisterAll = 31;

/// Records calls of its functions, and its destruction.
class CRecordingParam : public CTestParam, public virtual IDisconnectAndPause {
public:
    // Keeps a reference to `events` and the bare pointer `name`, so both must outlive the object.
    // The destructor still writes to `events`.
    CRecordingParam(std::string& events, const char* name)
        : CTestParam(0, 10, 0), events_(events), name_(name) {}
    ~CRecordingParam() override { Record("dead"); }

    void Disconnect() override { Record("off"); }
    void Pause(bool paused) override { Record(paused ? "paused" : "resumed"); }

private:
    void Record(const char* event) { events_ += std::string(name_) + " " + event + "; "; }

    std::string& events_;
    const char* const name_;
};

// A collection without items that only keeps a count. `SetCount` notifies even if the count stays
// the same, and it does not use `changing_`.
class CTestCollection : public virtual ICollection {
public:
    Core::TArgEventProvider<int>& GetCountChangingEventProvider() override { return changing_; }
    Core::IEventProvider& GetCountChangedEventProvider() override { return changed_; }
    int GetCount() const override { return count_; }
    void SetCount(int count) override {
        // Stored before the notification, so that a listener that calls `GetCount` reads the new
        // count.
        count_ = count;
        changed_.Notify();
    }
    void Disconnect() override {}

private:
    int count_ = 0;
    Core::TArgEventProvider<int> changing_;
    Core::CEventProvider changed_;
};

// Returns null both for an unknown name and for an object of another kind. The model's log tells
// the two apart, with "object does not exist" or "wrong object type".
template <class I>
I* Find(ISkinModel& model, const char* name) {
    return model.GetObjectsDictionary().FindTypedObject<I>(name);
}

// Counts from its construction on, so a test creates it after the setup whose notifications should
// not count. It registers its own address and therefore has to stay where it was created.
struct CCounter : Core::INotify {
    explicit CCounter(Core::IEventProvider& provider) { provider.AddListener(this); }
    void Notify() override { ++count; }
    int count = 0;
};

}  // namespace

TEST(SkinModel, FindsObjectsByNameAndKind) {
    CoreUtilities::CMemMessageLog log;
    CTestParam param(0, 1, 0.5);
    CTestCollection collection;
    CSkinModel model(nullptr, nullptr, &log);
    EXPECT_TRUE(model.AddParam("a", &param, kRegisterObject, Core::kBorrowed));
    // The cast selects the read-only interface. The same parameter is then found as
    // `IConstCaptureParam` under this name, but not as `ICaptureParam`.
    EXPECT_TRUE(model.AddParam("readable", static_cast<IConstCaptureParam*>(&param),
                               kRegisterObject, Core::kBorrowed));
    EXPECT_TRUE(model.AddCollection("all", &collection, Core::kBorrowed));

    EXPECT_EQ(Find<ICaptureParam>(model, "a"), &param);
    EXPECT_EQ(Find<IConstCaptureParam>(model, "readable"), &param);
    EXPECT_EQ(Find<IConstCollection>(model, "all"), &collection);
    EXPECT_EQ(log.GetMessagesCount(), 0);

    // This lookup and the four calls after it fail for one reason each and log one message each,
    // in the order of the expected text. Names are case-sensitive, and a null name is reported as
    // an empty one.
    EXPECT_FALSE(Find<ICaptureParam>(model, "readable"));
    EXPECT_FALSE(Find<IConstParamInfo>(model, "a"));
    EXPECT_FALSE(Find<ICaptureParam>(model, "A"));
    EXPECT_FALSE(Find<ICaptureParam>(model, nullptr));
    EXPECT_FALSE(model.AddParam("a", &param, kRegisterAll, Core::kBorrowed));
    std::string messages;
    for (const auto& message : log.GetMessages())
        messages += message.text.GetString() + std::string("\n");
    EXPECT_EQ(messages,
              "readable: Unknown parameter identifier (wrong object type).\n"
              "a: Unknown parameter info identifier (wrong object type).\n"
              "A: Unknown identifier (object does not exist).\n"
              ": Unknown identifier (object does not exist).\n"
              "'a' : this object identifier already exists, use another identifier.\n");
    // The refused `AddParam` asked for all parts, and the name `a.min` was still free. A refused
    // call must not leave such a part behind.
    EXPECT_FALSE(model.GetObjectsDictionary().FindObject("a.min"));
}

TEST(DynamicObjectsDictionary, NotifiesWhileTheObjectCanBeFound) {
    using CEntry = CDynamicObjectsDictionary::CEntry;
    // Owns the dictionary it listens to, so that `Notify` can look up the entry in the middle of
    // the change. Both events arrive in the same function.
    struct CListener : Core::TIArgNotify<const CEntry&> {
        void Notify(const CEntry& entry) override {
            // Holds for both events only if the dictionary notifies after it has added an entry,
            // but before it takes one out.
            EXPECT_EQ(objects.FindObject(entry.name), entry.object);
            ++count;
        }
        CDynamicObjectsDictionary objects;
        int count = 0;
    } listener;
    listener.objects.GetObjectAddedEventProvider().AddListener(listener);
    listener.objects.GetObjectRemovedEventProvider().AddListener(listener);
    EXPECT_TRUE(listener.objects.AddObject("a", new Runtime::CDynamicObject, Core::kOwned));
    EXPECT_FALSE(listener.objects.AddObject("a", new Runtime::CDynamicObject, Core::kOwned));
    listener.objects.RemoveObject("a");
    listener.objects.RemoveObject("a");
    listener.objects.RemoveObject(nullptr);
    // One addition and one removal. The duplicate, the second removal and the null name notify
    // nobody.
    EXPECT_EQ(listener.count, 2);
    EXPECT_FALSE(listener.objects.FindObject("a"));
}

TEST(SkinModel, PublishesDescriptorsAndLimits) {
    CTestParam param(0, 10, 5);
    CCaptureSurface surface;
    CSkinModel model(nullptr, nullptr, nullptr);
    // A null name counts as empty when the names of the limits are built, hence " Max" with its
    // leading space below.
    param.GetInfo().SetName(nullptr);
    param.GetInfo().SetDefault(4);
    model.AddParam("a", &param, kRegisterAll, Core::kBorrowed);
    // Without `kRegisterObject` the name "b" itself stays unknown, while `b.info`, `b.max` and
    // `b.default` can be found.
    model.AddParam("b", static_cast<IConstCaptureParam*>(&param), kRegisterAll & ~kRegisterObject,
                   Core::kBorrowed);
    EXPECT_FALSE(model.GetObjectsDictionary().FindObject("b"));
    EXPECT_EQ(Find<IConstParamInfo>(model, "b.info"), &param.GetInfo());

    auto* const max = Find<ICaptureParam>(model, "a.max");
    auto* const readableMax = Find<IConstCaptureParam>(model, "b.max");
    ASSERT_TRUE(max && readableMax);
    // The limits of a parameter that was added as read-only are read-only too.
    EXPECT_FALSE(Find<ICaptureParam>(model, "b.max"));
    EXPECT_STREQ(max->GetInfo().GetName(), " Max");
    // The range of `b.max` begins at the present maximum, 10. The range of `b.default` begins at
    // the parameter's minimum, 0, although the default is 4.
    EXPECT_EQ(readableMax->GetInfo().GetMin(), 10);
    EXPECT_EQ(Find<IConstCaptureParam>(model, "b.default")->GetInfo().GetMin(), 0);

    const CCounter changes(readableMax->GetValueChangedEventProvider());
    // `a.max` and `b.max` show the same descriptor. Writing 20 through one changes the parameter's
    // maximum, and the other reports it with a single notification.
    max->SetValue(20);
    EXPECT_EQ(param.GetInfo().GetMax(), 20);
    EXPECT_EQ(readableMax->GetValue(), 20);
    EXPECT_EQ(changes.count, 1);
    EXPECT_EQ(Find<IConstCaptureParam>(model, "a.default")->GetValue(), 4);
    EXPECT_EQ(Find<IConstCaptureParam>(model, "a.min")->GetValue(), 0);
    model.ClearAll();
    param.GetInfo().SetMax(30);  // the model no longer listens

    model.AddSurface("s", static_cast<IConstCaptureSurface*>(&surface), kRegisterInfo,
                     Core::kBorrowed);
    EXPECT_EQ(Find<IConstParamInfo>(model, "s.z_info"), &surface.GetInfo().GetZInfo());
}

TEST(SkinModel, DestroysOwnedObjectsInOrder) {
    std::string events;
    const auto add = [&](CSkinModel& model, const char* id, unsigned flags) {
        return model.AddParam(id, new CRecordingParam(events, id), flags, Core::kOwned);
    };
    {
        CSkinModel model(nullptr, nullptr, nullptr);
        // With no flags nothing is registered. The call still succeeds, and since the model owns
        // the object, it destroys it at once.
        EXPECT_TRUE(add(model, "unused", 0));
        // `std::exchange` hands over the text and empties it, so each check sees only the events
        // since the one before.
        EXPECT_EQ(std::exchange(events, ""), "unused dead; ");
        EXPECT_TRUE(add(model, "a", kRegisterAll));
        // The name is taken, so the call returns false, but the model owns the object all the
        // same. That is why "a" appears twice in the events below.
        EXPECT_FALSE(add(model, "a", kRegisterAll));
        EXPECT_TRUE(add(model, "b", kRegisterInfo));
        // The model is not enabled yet, so a link is paused as soon as it is added.
        model.AddLink(new CRecordingParam(events, "link"), Core::kOwned);
        EXPECT_EQ(std::exchange(events, ""), "link paused; ") << "what was refused lives on";

        model.SetEnabled(true);
        // Repeating the state has no effect: only one "resumed" is expected.
        model.SetEnabled(true);
        // First pauses the links, then disconnects the objects in the order in which they were
        // added, including the refused one.
        model.DisconnectAll();
        EXPECT_EQ(std::exchange(events, ""),
                  "link resumed; link paused; a off; a off; b off; link off; ");
        // Disconnecting does not unregister: the objects can be found until the model is
        // destroyed.
        EXPECT_TRUE(Find<ICaptureParam>(model, "a"));
    }
    // Destruction follows the order of adding as well, and the objects are not disconnected a
    // second time.
    EXPECT_EQ(events, "a dead; a dead; b dead; link dead; ");
}

TEST(SkinModel, NotifiesOfPersistentChanges) {
    CTestParam a(0, 10, 0), b(0, 10, 0);
    CTestCollection collection;
    CSkinModel model(nullptr, nullptr, nullptr);
    model.AddParam("a", &a, kRegisterAll, Core::kBorrowed);
    model.AddParam("b", &b, kRegisterAll, Core::kBorrowed);
    model.AddCollection("c", &collection, Core::kBorrowed);
    EXPECT_TRUE(model.MakePersistent("a", true));
    EXPECT_FALSE(model.MakePersistent("a", true));
    // The second argument decides whether changes also reach `GetNotifiedChangedEventProvider`.
    // With false, "b" is saved but reports only to the general provider, so the counts below are 3
    // and 2.
    EXPECT_TRUE(model.MakePersistent("b", false));
    EXPECT_TRUE(model.MakePersistent("c", true));
    EXPECT_FALSE(model.MakePersistent("nothing", true));
    EXPECT_TRUE(model.Expose("a"));
    EXPECT_FALSE(model.Expose("a"));
    EXPECT_FALSE(model.Expose("nothing"));

    const CCounter all(model.GetPersistentChangedEventProvider());
    const CCounter notified(model.GetNotifiedChangedEventProvider());
    a.SetValue(1);
    b.SetValue(1);
    collection.SetCount(1);
    EXPECT_EQ(all.count, 3);
    EXPECT_EQ(notified.count, 2);

    // Removing an object also ends its persistence and its exposure, so the later change of `a` is
    // not counted. Its parts are objects of their own, and `a.max` stays.
    model.RemoveObject("a");
    model.RemoveObject("nothing");
    a.SetValue(2);
    EXPECT_EQ(all.count, 3);
    EXPECT_FALSE(model.GetExposedObjectsDictionary().FindObject("a"));
    EXPECT_TRUE(model.GetObjectsDictionary().FindObject("a.max"));
}

TEST(SkinModel, EndsConnectionsBeforeAnObjectIsRemoved) {
    CTestParam param(0, 10, 0);
    CSkinModel outer(nullptr, nullptr, nullptr);
    std::string events;
    CSkinModel inner(nullptr, nullptr, nullptr);
    for (const char* const name : {"a", "b"}) {
        outer.AddParam(name, &param, kRegisterObject, Core::kBorrowed);
        // The connection belongs to `inner` but watches a name in `outer`. `name` is captured by
        // value, because the loop variable is gone when the callback runs.
        inner.AddConnection(std::make_unique<CSkinConnection>(
            outer.GetObjectsDictionary(), name, [&events, &outer, name] {
                events += name;
                // The callback must run before the entry is taken out, so that it can still reach
                // the object.
                EXPECT_TRUE(outer.GetObjectsDictionary().FindObject(name));
            }));
    }
    outer.RemoveObject("b");
    EXPECT_EQ(events, "b");
    // Drops the connection to "a", so the removal that follows calls nothing and `events` stays
    // "b".
    inner.DisconnectAll();
    outer.RemoveObject("a");
    EXPECT_EQ(events, "b");
}

TEST(SkinModel, SavesTheValuesOfPersistentObjects) {
    CTestParam a(0, 10, 2), b(0, 10, 1), other(0, 10, 3);
    CCaptureCurve curve;
    CCaptureSurface surface;
    CCaptureString string;
    CTestCollection collection;
    CSkinModel model(nullptr, nullptr, nullptr);
    other.GetInfo().SetDefault(7);
    string.SetValue("text");
    curve.SetValue(Math::CConstantFunction(4));
    surface.SetValue(Math::CConstantBinaryFunction(5));
    collection.SetCount(2);
    model.AddParam("b", &b, kRegisterAll, Core::kBorrowed);
    model.AddParam("a", &a, kRegisterAll, Core::kBorrowed);
    // Can be made persistent, but a value that cannot be written back is not saved. The state
    // therefore has two parameters, `a` and `b`, and not three.
    model.AddParam("read", static_cast<IConstCaptureParam*>(&a), kRegisterObject, Core::kBorrowed);
    model.AddCurve("curve", &curve, kRegisterAll, Core::kBorrowed);
    model.AddSurface("surface", &surface, kRegisterAll, Core::kBorrowed);
    model.AddString("string", &string, kRegisterAll, Core::kBorrowed);
    model.AddCollection("all", &collection, Core::kBorrowed);
    for (const char* const name : {"b", "a", "read", "curve", "surface", "string", "all"}) {
        EXPECT_TRUE(model.MakePersistent(name, true));
    }

    Serialization::CMemDataObject stream;
    EXPECT_TRUE(model.Serialize(stream));
    CSkinModelState state;
    ASSERT_TRUE(stream.ReadObject("state", state));
    ASSERT_EQ(state.params.size(), 2u);
    // The state is sorted by name: "b" was added and made persistent first, yet "a" comes first.
    EXPECT_STREQ(state.params[0].name.GetString(), "a");
    EXPECT_EQ(state.params[0].value, 2);
    ASSERT_EQ(state.collectionCounts.size(), 1u);
    // A collection is saved as the count alone, under the name of its count parameter.
    EXPECT_STREQ(state.collectionCounts[0].name.GetString(), "all.count");

    // Objects that are not in the state get their defaults.
    model.AddParam("other", &other, kRegisterAll, Core::kBorrowed);
    // Made persistent after the state was saved, so the state has no value for it. It goes from 3
    // to its default 7.
    model.MakePersistent("other", true);
    a.SetValue(9);
    string.SetValue("other");
    curve.SetValue(Math::CConstantFunction(0));
    surface.SetValue(Math::CConstantBinaryFunction(0));
    collection.SetCount(0);
    // Also enables the model, which nothing in this test has done before.
    EXPECT_TRUE(model.DeSerialize(stream));
    EXPECT_TRUE(model.IsEnabled());
    EXPECT_EQ(a.GetValue(), 2);
    EXPECT_EQ(other.GetValue(), 7);
    EXPECT_STREQ(string.GetValue(), "text");
    EXPECT_EQ(curve.GetValue().GetValue(0), 4);
    EXPECT_EQ(surface.GetValue().GetValue(0, 0), 5);
    EXPECT_EQ(collection.GetCount(), 2);

    // An object without a state makes the call return false. The model is still enabled, and the
    // values fall back to their defaults instead of keeping the last ones.
    EXPECT_FALSE(model.DeSerialize(Serialization::CMemDataObject()));
    EXPECT_TRUE(model.IsEnabled());
    EXPECT_EQ(a.GetValue(), 0);
    EXPECT_STREQ(string.GetValue(), "");
    EXPECT_EQ(curve.GetValue().GetValue(1), 0);
    EXPECT_EQ(collection.GetCount(), 2) << "counts have no default";
}

TEST(SkinModel, RestoresObjectsThatRemoveOthers) {
    // Resetting the first object removes the second one.
    CTestParam count(0, 10, 1);
    // The model only borrows the item, so the listener can destroy it while the state is being
    // applied.
    auto item = std::make_unique<CTestParam>(0, 10, 1);
    CSkinModel model(nullptr, nullptr, nullptr);
    model.AddParam("all.count", &count, kRegisterObject, Core::kBorrowed);
    model.AddParam("all[0]", item.get(), kRegisterObject, Core::kBorrowed);
    model.MakePersistent("all.count", true);
    model.MakePersistent("all[0]", true);
    struct CRemove : Core::INotify {
        void Notify() override { remove(); }
        std::function<void()> remove;
    } listener;
    listener.remove = [&] {
        // Has to come before `reset`, since the model would otherwise keep a pointer to a
        // destroyed object.
        model.RemoveObject("all[0]");
        item.reset();
    };
    count.GetValueChangedEventProvider().AddListener(listener);
    // The empty state resets `all.count` from 1 to 0. This runs the listener, which destroys the
    // item while `ApplyState` is still at work. `ApplyState` must therefore not use a pointer to
    // the item that it fetched earlier.
    model.ApplyState(CSkinModelState());
    EXPECT_EQ(count.GetValue(), 0);
    EXPECT_FALSE(item);
}

TEST(SkinModel, RestoresValuesWhoseRangesDependOnOthers) {
    // The saved values depend on each other: `before` = 10 needs `chosen` = 11 for its maximum,
    // and `chosen` = 11 needs `ch.count` = 11. `eq[9].gain` exists only once `ch.count` has passed
    // through `eq.count`. A single pass in the order of names would reach `before` first, while
    // its maximum is still too small.
    const std::string content =
        "<COLLECTION id='ch' count='3' persistent='true'/>"
        "<PARAM id='chosen' max='3' persistent='true'/>"
        "<PARAM id='before' max='1' persistent='true'/>"
        "<PARAM id='shown' max='20' persistent='true'/>"
        "<PARAM_CONNECTION id1='shown' id2='chosen'/>"
        "<PARAM_LINK from='ch.count' to='chosen.max'/><PARAM_LINK from='chosen' to='before.max'/>"
        "<COLLECTION id='eq'><PARAM id='$item_id$.gain' max='9' persistent='true'/></COLLECTION>"
        "<PARAM_LINK from='ch.count' to='eq.count'/>";
    CLoadedModel skin(content);
    ASSERT_EQ(skin.GetMessages(), "");
    // The values are set in the order of their dependence, each one after the value that sets its
    // range.
    skin.SetValue("ch.count", 11);
    skin.SetValue("chosen", 11);
    skin.SetValue("before", 10);
    skin.SetValue("eq[9].gain", 7);
    Serialization::CMemDataObject project;
    EXPECT_TRUE(skin.model->Serialize(project));

    // Restored once and then reduced to 3 items, so the second restoring has to create `eq[9]`
    // again.
    CLoadedModel fewer(content);
    EXPECT_TRUE(fewer.model->DeSerialize(project));
    fewer.SetValue("ch.count", 3);
    skin.SetValue("ch.count", 3);
    skin.SetValue("chosen", 2);
    CLoadedModel opened(content);
    // Three starting points: a model with lowered values, one that has been restored before, and
    // one that was just loaded.
    for (CLoadedModel* const restored : {&skin, &fewer, &opened}) {
        EXPECT_TRUE(restored->model->DeSerialize(project));
        EXPECT_EQ(restored->GetValue("chosen"), 11);
        EXPECT_EQ(restored->GetValue("before"), 10);
        // `shown` is connected to `chosen`, so both must end at 11 although `shown` could go up to
        // 20.
        EXPECT_EQ(restored->GetValue("shown"), 11);
        EXPECT_EQ(restored->GetValue("eq[9].gain"), 7);
    }
}

/// While a skin is loaded, its links must not act on the defaults, since they may write values
/// outside the skin.
TEST(SkinModel, LinksDoNotActBeforeTheModelIsEnabled) {
    CLoadedModel skin("<PARAM id='from' max='9' default='5'/><PARAM id='to' max='9' default='2'/>");
    // Loading has enabled the model. It is disabled here to get back to the state in which a skin
    // is built.
    skin.model->SetEnabled(false);
    CSkinModelFactory factory(&skin.log, skin.parser, *skin.model);
    factory.OnModelOpen(Containers::CNamedAttributes());
    auto* const link = new CCaptureParamLink;
    skin.model->AddLink(link, Core::kOwned);
    factory.ConnectLater("from", link, &CCaptureParamLink::SetSource);
    factory.ConnectLater("to", link, &CCaptureParamLink::SetTarget);
    // The link's own switch is on, so from here only the disabled model holds it back.
    link->SetEnabled(true);
    factory.LinkObjects();
    EXPECT_EQ(skin.GetValue("to"), 2);
    // Now the link acts for the first time and copies the default 5 over the 2.
    skin.model->SetEnabled(true);
    EXPECT_EQ(skin.GetValue("to"), 5);
}

TEST(SkinModel, RestoresValuesBehindASwitchedLink) {
    // Left open at the end, so that a variant can add `mode='diff'` or close the element.
    const std::string link = "<PARAM_LINK id='link' from='from' to='to'";
    const std::string enable = "<PARAM_LINK from='on' to='link.enabled'/>";
    const std::string reverse = "<PARAM_LINK from='on' to='link.reverse'/>";
    // The variants change where the switch is declared and what it controls: `enabled`, `enabled`
    // and `mode`, or `reverse`, before or after the link, or inside the item of a collection. The
    // result must not depend on the order of declaration.
    for (const std::string& links :
         {link + "/>" + enable, link + "/>" + enable + "<PARAM_LINK from='on' to='link.mode'/>",
          link + " mode='diff'/>" + reverse,
          "<COLLECTION id='all' count='1'>" + enable + "</COLLECTION>" + link + "/>",
          "<PARAM_MULTI_LINK id='link' from='from' to='to'/>" + reverse + enable}) {
        CLoadedModel skin(
            "<PARAM id='on' type='boolean' default='1' persistent='true'/>"
            "<PARAM id='from' max='9' persistent='true'/>"
            "<PARAM id='to' max='9' persistent='true'/>" +
            links);
        // With `on` at 0, `to` can be set to 2 beside a `from` of 5. This is the combination that
        // is saved.
        skin.SetValue("on", 0);
        skin.SetValue("from", 5);
        skin.SetValue("to", 2);
        Serialization::CMemDataObject project;
        EXPECT_TRUE(skin.model->Serialize(project));
        skin.SetValue("on", 1);
        skin.SetValue("from", 6);
        // Makes sure that the link has really changed `to`, so that the check after restoring
        // means something.
        EXPECT_NE(skin.GetValue("to"), 2) << links;
        // `from` goes from 6 back to 5 here, and `on` from 1 to 0. A link that reacted to the
        // first change with the old setting of `on` would overwrite the saved 2.
        EXPECT_TRUE(skin.model->DeSerialize(project));
        EXPECT_EQ(skin.GetValue("to"), 2) << links;
    }
}

/// `outer` stands for a parameter of the plug-in.
TEST(SkinModel, LinksThatOnlyReactToChangesIgnoreRestoredValues) {
    // Both attributes make a link pass on changes only, instead of keeping its target equal to its
    // source.
    for (const std::string reaction : {"trigger_condition='modify'", "mode='diff'"}) {
        CLoadedModel skin(
            "<PARAM id='outer' max='9' default='3'/><PARAM id='shown' max='9'/>"
            "<PARAM id='saved' max='9' persistent='true'/><PARAM_LINK from='shown' to='outer' " +
            reaction + "/><PARAM_LINK from='saved' to='shown'/>");
        Serialization::CMemDataObject project;
        EXPECT_TRUE(skin.model->Serialize(project));
        skin.SetValue("saved", 5);
        // An ordinary change does travel from `saved` through `shown` to `outer`.
        EXPECT_NE(skin.GetValue("outer"), 3) << reaction;
        skin.SetValue("outer", 4);
        // Restoring takes `saved` from 5 to 0 and `shown` follows. For the link to `outer` this
        // must not count as a change, so `outer` keeps the 4 it was given meanwhile.
        EXPECT_TRUE(skin.model->DeSerialize(project));
        EXPECT_EQ(skin.GetValue("shown"), 0);
        EXPECT_EQ(skin.GetValue("outer"), 4) << reaction;
    }
}

TEST(SkinModel, RestoresObjectsThatLinksCreate) {
    // `own` is not persistent, and its count comes only from the link. In a newly loaded skin
    // `own[1].name` does not exist until the restored `all.count` of 2 has passed through that
    // link, and only then can its saved text be applied.
    const std::string content =
        "<COLLECTION id='all' persistent='true'/><PARAM_LINK from='all.count' to='own.count'/>"
        "<COLLECTION id='own'><STRING id='$item_id$.name' persistent='true'/></COLLECTION>";
    CLoadedModel skin(content);
    skin.SetValue("all.count", 2);
    skin.Find<ICaptureString>("own[1].name")->SetValue("second");
    Serialization::CMemDataObject project;
    EXPECT_TRUE(skin.model->Serialize(project));
    CLoadedModel opened(content);
    EXPECT_TRUE(opened.model->DeSerialize(project));
    EXPECT_STREQ(opened.Find<ICaptureString>("own[1].name")->GetValue(), "second");
}

/// `outer` stands for a parameter of the plug-in, which the host has changed since the state was
/// saved.
TEST(SkinModel, RestoredObjectsThatLinksCreateDoNotOverwriteOthers) {
    const std::string content =
        "<PARAM id='outer' max='9'/><COLLECTION id='all' persistent='true'/>"
        "<PARAM_LINK from='all.count' to='own.count'/><COLLECTION id='own'>"
        "<PARAM id='$item_id$.x' max='9' persistent='true'/>"
        "<PARAM_CONNECTION id1='outer' id2='$item_id$.x'/></COLLECTION>";
    CLoadedModel skin(content);
    skin.SetValue("all.count", 1);
    // Passes through the connection into `own[0].x`, so the state holds 5 for an item whose
    // partner `outer` is not saved.
    skin.SetValue("outer", 5);
    Serialization::CMemDataObject project;
    EXPECT_TRUE(skin.model->Serialize(project));
    CLoadedModel opened(content);
    opened.SetValue("outer", 3);
    // The link creates `own[0].x`, and its connection gives it the 3 of `outer`. The saved 5 must
    // not be written after that, as it would travel back through the connection and replace the 3.
    EXPECT_TRUE(opened.model->DeSerialize(project));
    EXPECT_EQ(opened.GetValue("outer"), 3);
    EXPECT_EQ(opened.GetValue("own[0].x"), 3);
}

TEST(SkinModel, LinksReplaceTheSavedValuesOfTheirTargets) {
    const std::string params =
        "<PARAM id='from' max='9' persistent='true'/><PARAM id='to' max='9' persistent='true'/>";
    // Saved without a link, since only then can `from` = 5 and `to` = 2 exist side by side.
    CLoadedModel unlinked(params);
    unlinked.SetValue("from", 5);
    unlinked.SetValue("to", 2);
    Serialization::CMemDataObject project;
    EXPECT_TRUE(unlinked.model->Serialize(project));
    CLoadedModel linked(params + "<PARAM_LINK from='from' to='to'/>");
    EXPECT_TRUE(linked.model->DeSerialize(project));
    // An active link keeps its target equal to its source, so 5 wins over the saved 2.
    // `RestoresValuesBehindASwitchedLink` shows the opposite result for a link that is switched.
    EXPECT_EQ(linked.GetValue("to"), 5);
}

TEST(SkinModelExposure, FindsNamesAndPatterns) {
    CSkinModelExposure exposure;
    exposure.Record("a.min");
    exposure.Record("s.z_info");
    exposure.Record("item[*].level*");
    EXPECT_EQ(exposure.GetParamFlags("a"), kRegisterMin);
    // `z_info` is a part of surfaces only, so the same record yields nothing when "s" is asked for
    // as a curve.
    EXPECT_EQ(exposure.GetCurveFlags("s"), 0u);
    EXPECT_EQ(exposure.GetSurfaceFlags("s"), kRegisterInfo);
    // The first `*` stands for the index 12. The last one also matches an empty ending and parts
    // such as `.max`, so all flags are set.
    EXPECT_EQ(exposure.GetParamFlags("item[12].level"), kRegisterAll);
    EXPECT_EQ(exposure.GetParamFlags("item[12].Level"), 0u);
    // The same pattern yields only the object itself when it is asked for as a string.
    EXPECT_EQ(exposure.GetStringFlags("item[0].level"), kRegisterObject);
}
