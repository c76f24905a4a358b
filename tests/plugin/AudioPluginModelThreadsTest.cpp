/*
 * Tests the models that a plugin loads from model.model and shared.model in its data folder. A
 * CConnectedModel is one plugin instance: it gives the model its paths, and then reads and writes
 * parameters by name on the thread the models belong to. Saving and loading go through XML text,
 * like a host's project. Some tests rewrite the files and call SetGUIConnections again, which
 * loads the models anew.
 */
#include "plugin/AudioPluginModel.h"

#include "SkinEngine/SkinModel.h"
#include "core/FunctionCommand.h"
#include "core/system/ThreadInvoker.h"
#include "serialization/XmlDataObject.h"
#include "tests/plugin/PluginDriver.h"

#include <gtest/gtest.h>

#include <atomic>

using namespace Orvel;
using namespace Orvel::Audio::Plugin;
using namespace Orvel::DataModel;

namespace {

struct CConnectedModel : CGUIConnections {
    explicit CConnectedModel(const CTestPluginPaths& paths) {
        // Only the address is kept, so the paths must outlive this object. They are set first
        // because the next call already looks for the model files.
        GetObjects().dataPath = &paths;
        model.SetGUIConnections(this);
    }

    /// Reads the value on the models' thread.
    double GetValue(const char* name) {
        double value = 0.0;
        Call([&] { value = Find(name).GetValue(); });
        return value;
    }
    void SetValue(const char* name, double value) {
        Call([&] { Find(name).SetValue(value); });
    }
    std::string Save() {
        Serialization::CXmlDataObject document("S");
        EXPECT_TRUE(model.Serialize(document));
        Core::CCharString text;
        EXPECT_TRUE(document.SaveToText(text));
        return text.GetString();
    }
    void Load(const std::string& text) {
        Serialization::CXmlDataObject document("");
        EXPECT_TRUE(document.LoadFromText(text.c_str(), text.size()));
        EXPECT_TRUE(model.DeSerialize(document));
    }

    CAudioPluginModel model;

private:
    template <class F>
    void Call(F function) {
        // CallSync returns after the function has run, so callers may capture their locals by
        // reference. If it fails, only Call is left, and GetValue returns 0.
        ASSERT_TRUE(System::CallSync(*model.GetModel()->GetThreadInvoker(), function));
    }
    // The result is dereferenced unchecked, so the name must exist in the model. Call this only
    // inside Call, on the models' thread.
    ICaptureParam& Find(const char* name) {
        return *model.GetModel()->GetObjectsDictionary().FindTypedObject<ICaptureParam>(name);
    }
};

std::string WriteModel(const std::string& id) {
    return "<MODEL id='" + id + "'><PARAM id='p' max='9' default='2' persistent='true'/></MODEL>";
}

}  // namespace

TEST(AudioPluginModelThreads, SavesItsValuesWithThePrograms) {
    // The id of the model becomes the name of the XML element, unless that name would be invalid.
    const std::pair<const char*, const char*> cases[] = {
        {"", "<model>"}, {"m_1.2-3", "<m_1.2-3>"}, {"my model", "<model>"}, {"1st", "<model>"}};
    for (const auto& [id, element] : cases) {
        const CTestPluginPaths paths;
        paths.folder.Write("model.model", WriteModel(id));
        CConnectedModel connected(paths);
        std::atomic<int> changes = 0;
        Core::CFunctionCommand count([&] { ++changes; });
        connected.model.GetObjectsChangedEventProvider().AddListener(count);
        connected.SetValue("p", 5.0);
        EXPECT_EQ(changes, 1);
        const std::string state = connected.Save();
        EXPECT_NE(state.find(element), std::string::npos) << state;
        // This state has no element for the model, so the parameter goes back from 5 to its
        // default of 2.
        connected.Load("<S/>");
        EXPECT_EQ(connected.GetValue("p"), 2.0);
        connected.Load(state);
        EXPECT_EQ(connected.GetValue("p"), 5.0);
    }
}

TEST(AudioPluginModelThreads, FilesWithErrorsCreateNoModel) {
    const CTestPluginPaths paths;
    CConnectedModel connected(paths);
    // The root element of the first text is not closed, the parameter of the second has no id, and
    // the third file is empty.
    for (const char* const content : {"<MODEL><PARAM id='p'/>", "<MODEL><PARAM/></MODEL>", ""}) {
        paths.folder.Write("model.model", content);
        paths.folder.Write("shared.model", content);
        connected.model.SetGUIConnections(&connected);
        EXPECT_FALSE(connected.model.GetModel());
        EXPECT_FALSE(connected.model.GetSharedModel());
        EXPECT_TRUE(connected.model.IsEnabled());
        // Saving and loading must work without a model, too.
        connected.Load(connected.Save());
    }
}

TEST(AudioPluginModelThreads, InstancesShareOneModel) {
    const CTestPluginPaths paths;
    paths.folder.Write(
        "shared.model",
        "<MODEL id='all'><PARAM id='p' max='9' default='2' exposed='true'/></MODEL>");
    paths.folder.Write("model.model",
                       "<MODEL><FORMULA_PARAM id='f' formula='all.p*2' "
                       "persistent='true'/></MODEL>");
    std::optional<CConnectedModel> first(paths), second(paths);
    SkinEngine::ISkinModel* const shared = first->model.GetSharedModel();
    ASSERT_TRUE(shared);
    EXPECT_EQ(second->model.GetSharedModel(), shared);
    first->SetValue("all.p", 3.0);
    first.reset();
    // Loads the models again while this is the only instance left. The shared model must not be
    // destroyed in between, or the 3 set by the first instance would be lost.
    second->model.SetGUIConnections(&*second);
    EXPECT_EQ(second->model.GetSharedModel(), shared);
    EXPECT_EQ(second->GetValue("all.p"), 3.0);
    // The last instance destroys the shared model, so the next one begins with the default.
    second.reset();
    // The temporary instance lives until the end of this statement, long enough to read the value.
    EXPECT_EQ(CConnectedModel(paths).GetValue("all.p"), 2.0);
}
