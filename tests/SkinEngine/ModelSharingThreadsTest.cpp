/*
 * Shares the exposed objects of one model with another, both across threads and within one thread.
 * Each threaded model is created, used and destroyed on its own message loop, and the tests switch
 * sides by making synchronous calls to it. Across threads the target receives proxies, which pass
 * values on and can outlive their source objects. Within a thread it receives the very same
 * objects, which disappear from it when the source removes them.
 */
#include "SkinEngine/ModelSharing.h"

#include "SkinEngine/ModelFile.h"
#include "SkinEngine/SkinModel.h"
#include "core/system/MessageLoop.h"
#include "datamodel/capture/Collection.h"
#include "datamodel/objects/ParamInfo.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <optional>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::SkinEngine;

namespace {

/// A model with its own thread.
struct CThreadedModel {
    explicit CThreadedModel(const char* content = "") {
        const CTemporaryFolder folder;
        const std::string path = folder.Write("a.model", content);
        // The call is synchronous, so the lambda may refer to local variables, and the folder
        // still exists while the file is parsed.
        Call([&] {
            model.emplace(nullptr, &thread, nullptr);
            // Empty content is expected to fail, which leaves an empty model that can serve as a
            // target.
            EXPECT_EQ(ParseModelFile(path.c_str(), *model, nullptr), *content != '\0');
        });
    }
    ~CThreadedModel() {
        // The model must be destroyed on the thread it was created on, while that thread is still
        // running.
        Call([&] { model.reset(); });
    }

    template <class F>
    void Call(F function) {
        // A fatal assertion only leaves this function, so the caller continues even if the call
        // could not be made.
        ASSERT_TRUE(System::CallSync(thread, function));
    }
    std::string GetNames() {
        std::string text;
        for (const std::string& name : model->GetObjectsDictionary().GetNames()) text += name + " ";
        return text;
    }
    // Returns null both if the name is unknown and if the object lacks the interface, so a null
    // result alone does not show that an object is missing.
    template <class I>
    I* Find(const char* name) {
        Runtime::IDynamicObject* const object = model->GetObjectsDictionary().FindObject(name);
        return object ? GetInterface<I>(*object) : nullptr;
    }

    // Declared before the model, which keeps a pointer to it, so that it is constructed first and
    // destroyed last.
    System::CMessageLoopThread thread;
    std::optional<CSkinModel> model;
};

// 'hidden' is the only object that is not exposed, and must not appear in another model. 'double'
// is computed, which makes its proxy read-only.
constexpr char kShared[] =
    "<MODEL id='shared'><PARAM id='gain' max='9' default='2' exposed='true'/><PARAM id='hidden'/>"
    "<FORMULA_PARAM id='double' formula='gain*2' exposed='true'/>"
    "<STRING id='text' default='t' exposed='true'/><CURVE id='curve' exposed='true'/></MODEL>";

}  // namespace

TEST(ModelSharingThreads, ProxiesShowTheObjectsOfAModelOnAnotherThread) {
    CThreadedModel source(kShared);
    CThreadedModel target;
    target.Call([&] {
        EXPECT_TRUE(AddMTProxies(*target.model, *source.model, nullptr));
        EXPECT_EQ(target.GetNames(),
                  "shared.curve shared.curve.x_info shared.curve.y_info shared.double "
                  "shared.double.default shared.double.info shared.gain shared.gain.default "
                  "shared.gain.info shared.text ");
        EXPECT_FALSE(target.Find<ICaptureParam>("shared.double"));
        // Writes through the proxy. The source then holds 4, and its formula gives 4*2 = 8 for the
        // proxy of 'double'.
        target.Find<ICaptureParam>("shared.gain")->SetValue(4);
    });
    source.Call([&] { EXPECT_EQ(source.Find<ICaptureParam>("gain")->GetValue(), 4); });
    target.Call([&] {
        EXPECT_EQ(target.Find<IConstCaptureParam>("shared.double")->GetValue(), 8);
        EXPECT_STREQ(target.Find<IConstCaptureString>("shared.text")->GetValue(), "t");

        // Objects are refused if their name is already taken, and left out if they are not used.
        target.model->ClearAll();
        CSkinModelExposure used;
        used.Record("shared.double");
        used.Record("shared.gain");
        used.Record("shared.text");
        // Occupies one of the recorded names with an unrelated object. The call below then returns
        // false, but still adds the two other proxies. The names ending in .info and .default were
        // not recorded, so they are absent this time.
        target.model->GetObjectsDictionary().AddObject("shared.gain", new Runtime::CDynamicObject,
                                                       Core::kOwned);
        EXPECT_FALSE(AddMTProxies(*target.model, *source.model, &used));
        EXPECT_EQ(target.GetNames(), "shared.double shared.gain shared.text ");
    });
}

// The model has no id, so the names of its objects get no prefix in the target.
TEST(ModelSharingThreads, ProxiesOutliveRemovedCollectionItems) {
    CThreadedModel source(
        "<MODEL><COLLECTION id='p' count='2'><PARAM id='$item_id$.gain' max='9' default='2'/>"
        "</COLLECTION><EXPOSED_OBJECTS object_ids='p;p[1].gain'/></MODEL>");
    CThreadedModel target;
    target.Call([&] { EXPECT_TRUE(AddMTProxies(*target.model, *source.model, nullptr)); });
    source.Call([&] {
        source.Find<ICaptureParam>("p[1].gain")->SetValue(5);
        source.Find<ICaptureParam>("p[1].gain")->BeginCapture();
        // Destroys item 1, whose parameter has the value 5 and is still captured at this point.
        source.Find<ICollection>("p")->SetCount(1);
    });
    source.Call([] {});  // waits until the item is destroyed
    target.Call([&] {
        auto* const gain = target.Find<ICaptureParam>("p[1].gain");
        // The proxy keeps the last value it received, but not the capture, which nobody could end
        // any more. It can still be changed, and still knows its range.
        EXPECT_EQ(gain->GetValue(), 5);
        EXPECT_FALSE(gain->IsCaptured());
        gain->SetValue(7);
        gain->BeginCapture();
        EXPECT_EQ(gain->GetValue(), 7);
        EXPECT_EQ(gain->GetInfo().GetMax(), 9);
    });
}

TEST(ModelSharingThreads, ModelsOfOneThreadShareTheObjectsThemselves) {
    CThreadedModel source(kShared);
    source.Call([&] {
        CSkinModel target(nullptr, nullptr, nullptr);
        CSkinModelExposure used;
        used.Record("shared.gain");
        used.Record("shared.text");
        used.Record("shared.hidden");
        // 'hidden' was recorded as used but is not exposed. It is left out without making the call
        // fail.
        EXPECT_TRUE(PublishModelObjects(target, *source.model, &used));
        CDynamicObjectsDictionary& objects = target.GetObjectsDictionary();
        EXPECT_EQ(objects.GetNames(), (std::vector<std::string>{"shared.gain", "shared.text"}));
        EXPECT_EQ(objects.FindTypedObject<ICaptureParam>("shared.gain"),
                  source.Find<ICaptureParam>("gain"));
        // Removing the object from the source must also take it out of the target's dictionary,
        // since both hold the same object.
        source.model->RemoveObject("gain");
        EXPECT_EQ(objects.GetNames(), std::vector<std::string>{"shared.text"});
    });
}
