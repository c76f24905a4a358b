/*
 * Publishes properties of an owner object in a skin model and looks them up as parameters and
 * strings. A property appears only if its full name, the id and key joined by a dot, was recorded
 * as used. Reads go through a getter, and a setter decides whether the published object can be
 * changed.
 */
#include "SkinEngine/PublishProperty.h"

#include "datamodel/capture/CaptureParam.h"

#include <gtest/gtest.h>

#include <string>

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;
using namespace Orvel::SkinEngine;

namespace {

struct PublishPropertyTest : testing::Test {
    PublishPropertyTest() {
        // ".level" is what an empty id would give. Recording it shows that such a property is left
        // out because of its id and not because it is unused.
        for (const char* const name : {"a.level", "a.mode", "a.title", ".level"}) {
            model.GetExposure().Record(name);
        }
    }
    /// Disconnects the model, since its properties, even refused ones, refer to `owner`, which is
    /// destroyed before the model.
    ~PublishPropertyTest() override { model.DisconnectAll(); }

    // Returns true also if the property is left out. Only a name that is already taken gives
    // false.
    bool Publish(const char* id, const char* key, const CPropertyInfo& info) {
        return PublishProperty(target, id, key, info, &owner, &CCaptureParam::GetValue,
                               &CCaptureParam::SetValue, {&owner.GetValueChangedEventProvider()});
    }
    template <class I>
    I* Find(const char* name) {
        return model.GetObjectsDictionary().FindTypedObject<I>(name);
    }

    CSkinModel model{nullptr, nullptr, nullptr};
    // Refers to the model and its exposure, so it must be declared after the model.
    const CPropertyTarget target{model, &model.GetExposure()};
    CCaptureParam owner;
};

std::string GetText(const IConstCaptureParam& param, double value) {
    Core::CCharString text;
    param.GetInfo().GetValueToText()->ValueToText(value, text);
    return text.GetString();
}

}  // namespace

TEST_F(PublishPropertyTest, PublishesOnlyUsedProperties) {
    owner.GetInfo().SetMax(5);
    owner.SetValue(2);
    EXPECT_TRUE(Publish("a", "unused", {}));
    EXPECT_TRUE(Publish("", "level", {}));
    EXPECT_TRUE(Publish(nullptr, "level", {}));
    EXPECT_TRUE(model.GetObjectsDictionary().GetNames().empty());

    EXPECT_TRUE(Publish("a", "level", {.type = kInteger, .min = -1, .max = 9}));
    const auto* const level = Find<ICaptureParam>("a.level");
    ASSERT_TRUE(level);
    EXPECT_STREQ(level->GetInfo().GetName(), "a.level");
    EXPECT_EQ(level->GetInfo().GetType(), kInteger);
    EXPECT_EQ(level->GetInfo().GetMin(), -1);
    // No default was given, so the owner's current value is used. The range comes from the
    // property, and not from the owner, whose maximum is 5.
    EXPECT_EQ(level->GetInfo().GetDefault(), 2);
    // The text is limited neither by the maximum of 9 nor by the integer type, and has two
    // decimals.
    EXPECT_EQ(GetText(*level, 250), "250.00");

    EXPECT_TRUE(PublishProperty(
        target, "a", "mode",
        {.min = 1, .max = 2, .defaultValue = 1, .name = "Mode", .names = "wireframe;solid"}, &owner,
        &CCaptureParam::GetValue));
    // Without a setter, only the read-only interface is available.
    EXPECT_FALSE(Find<ICaptureParam>("a.mode"));
    const auto* const mode = Find<IConstCaptureParam>("a.mode");
    ASSERT_TRUE(mode);
    EXPECT_STREQ(mode->GetInfo().GetName(), "Mode");
    EXPECT_EQ(mode->GetInfo().GetDefault(), 1);
    // The names are counted from the minimum, so 1 is "wireframe" and 2 is "solid".
    EXPECT_EQ(GetText(*mode, 2), "solid");
}

TEST_F(PublishPropertyTest, DoesNotUseTheOwnerIfTheNameIsTaken) {
    EXPECT_TRUE(Publish("a", "level", {}));
    EXPECT_FALSE(Publish("a", "level", {}));
}

TEST_F(PublishPropertyTest, PublishesTexts) {
    owner.GetInfo().SetUnit("dB");
    // The getter may be any callable that takes the owner, not just a member function.
    const auto getUnit = [](const CCaptureParam& param) { return param.GetInfo().GetUnit(); };
    EXPECT_TRUE(PublishProperty(target, "a", "title", CTextPropertyInfo{}, &owner, getUnit));
    const auto* const title = Find<IConstCaptureString>("a.title");
    ASSERT_TRUE(title);
    EXPECT_STREQ(title->GetValue(), "dB");
    EXPECT_STREQ(title->GetInfo().GetName(), "a.title");
}
