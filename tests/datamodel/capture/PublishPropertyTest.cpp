/*
 * Publishes properties of an owner as parameters and texts of a model, and checks what the model
 * receives. PublishProperty joins an id and a key to a name, asks the model's flags whether that
 * name is used, and hands over an object that reads its value from the owner. The model keeps
 * these objects by name, so that the tests can look at their info and values.
 */
#include "datamodel/capture/PublishProperty.h"

#include "datamodel/capture/CaptureParam.h"

#include <gtest/gtest.h>

#include <map>
#include <memory>
#include <set>
#include <string>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;

namespace {

/// Stands for the model of a skin that uses some names, one of which is taken.
class CModel {
public:
    CModel& GetExposure() { return *this; }
    // A set counts a name at most once, so this is 1 for a used name and 0 for others. AddParam
    // expects to get the same 1 back.
    unsigned GetParamFlags(const char* name) { return used.count(name); }
    unsigned GetStringFlags(const char* name) { return used.count(name); }

    template <class TObject>
    bool AddParam(const char* name, TObject* param, unsigned flags, Core::EOwnership ownership) {
        EXPECT_EQ(flags, 1u);
        EXPECT_EQ(ownership, Core::kOwned);
        writable = std::is_base_of_v<ICaptureParam, TObject>;
        // The model owns the object even if it returns false below, so the test can still read a
        // refused one.
        params[name].reset(param);
        return name != std::string("a.taken");
    }
    bool AddString(const char* name,
                   TIConstCaptureObjectWrapper<const char*, IConstStringInfo>* string, unsigned,
                   Core::EOwnership) {
        strings[name].reset(string);
        return true;
    }

    // The entry .level is what an empty id would give, so a property without an id must be stopped
    // because of the id and not because of the flags.
    std::set<std::string> used = {"a.level", "a.mode", "a.taken", "a.title", ".level"};
    std::map<std::string, std::unique_ptr<IConstCaptureParam>> params;
    std::map<std::string, std::unique_ptr<IConstCaptureString>> strings;
    bool writable = false;
};

std::string GetText(const IConstCaptureParam& param, double value) {
    Core::CCharString text;
    param.GetInfo().GetValueToText()->ValueToText(value, text);
    return text.GetString();
}

}  // namespace

TEST(PublishProperty, PublishesWhatTheSkinUses) {
    CCaptureParam owner;
    CModel model;
    owner.GetInfo().SetMax(5);
    owner.SetValue(2);
    const auto publish = [&](const char* id, const char* key, const CPropertyInfo& info) {
        return PublishProperty(model, id, key, info, &owner, &CCaptureParam::GetValue,
                               &CCaptureParam::SetValue, {&owner.GetValueChangedEventProvider()});
    };
    // True means that nothing failed, so an unused name and a missing id count as success although
    // nothing is added.
    EXPECT_TRUE(publish("a", "unused", {}));
    EXPECT_TRUE(publish("", "level", {}));
    EXPECT_TRUE(publish(nullptr, "level", {}));
    EXPECT_TRUE(model.params.empty());

    EXPECT_TRUE(publish("a", "level", {.type = kInteger, .min = -1, .max = 9}));
    EXPECT_TRUE(model.writable);
    const IConstCaptureParam& level = *model.params["a.level"];
    EXPECT_STREQ(level.GetInfo().GetName(), "a.level");
    EXPECT_EQ(level.GetInfo().GetType(), kInteger);
    EXPECT_EQ(level.GetInfo().GetMin(), -1);
    // No default was given, so the owner's current value of 2 serves as one.
    EXPECT_EQ(level.GetInfo().GetDefault(), 2);
    EXPECT_EQ(GetText(level, 250), "250.00");

    EXPECT_TRUE(PublishProperty(
        model, "a", "mode",
        {.min = 1, .max = 2, .defaultValue = 1, .name = "Mode", .names = "wireframe;solid"}, &owner,
        &CCaptureParam::GetValue));
    EXPECT_FALSE(model.writable);
    const IConstCaptureParam& mode = *model.params["a.mode"];
    EXPECT_STREQ(mode.GetInfo().GetName(), "Mode");
    EXPECT_EQ(mode.GetInfo().GetDefault(), 1);
    // The names start at the minimum of 1, so 2 gets the second one.
    EXPECT_EQ(GetText(mode, 2), "solid");

    EXPECT_FALSE(publish("a", "taken", {.defaultValue = 7}));
    EXPECT_EQ(model.params["a.taken"]->GetValue(), 7) << "it has let go of its owner";
}

TEST(PublishProperty, PublishesTexts) {
    CCaptureParam owner;
    CModel model;
    owner.GetInfo().SetUnit("dB");
    const auto getUnit = [](const CCaptureParam& param) { return param.GetInfo().GetUnit(); };
    EXPECT_TRUE(PublishProperty(model, "a", "title", CTextPropertyInfo{}, &owner, getUnit));
    EXPECT_STREQ(model.strings["a.title"]->GetValue(), "dB");
    EXPECT_STREQ(model.strings["a.title"]->GetInfo().GetName(), "a.title");
}
