/*
 * Tests the plug-in module through its exported COM functions: registration, object creation,
 * unloading and aggregation. The fixture gives each test a registry file in its own temporary
 * folder. Tests that need an instrument call DllRegisterServer before they create the filter,
 * because the registry entries decide which interfaces it offers.
 */
#include "platform/ClassObjects.h"
#include "platform/Registry.h"
#include "platform/Shell.h"
#include "platform/media/Filter.h"
#include "platform/media/MediaParams.h"
#include "platform/media/Mfx.h"

#include <string>

#include <gtest/gtest.h>

#include "tests/TemporaryFolder.h"

namespace {

constexpr CLSID kFilterId = "{1AAD9718-F920-440E-B7D5-583624E7326C}"_guid;
constexpr char kSoftSynthKey[] = "MfxSoftSynths\\{1AAD9718-F920-440E-B7D5-583624E7326C}";

}  // namespace

class Module : public testing::Test {
protected:
    // The member folder_ is constructed before this body and destroyed after the destructor's
    // body, so the registry file is switched away before its folder goes.
    Module() { Platform::SetRegistryFile(folder_.GetPath("registry")); }
    ~Module() override { Platform::SetRegistryFile(""); }

    // Checks only the factory step. The result of CreateInstance is returned, because some tests
    // expect it to fail.
    static HRESULT Create(const IID& id, TComPtr<IUnknown>& object, IUnknown* outer = nullptr) {
        void* found = nullptr;
        HRESULT result = DllGetClassObject(kFilterId, IClassFactory::kId, &found);
        EXPECT_EQ(result, S_OK);
        TComPtr<IClassFactory> factory;
        *factory.Receive() = static_cast<IClassFactory*>(found);
        result = factory->CreateInstance(outer, id, &found);
        *object.Receive() = static_cast<IUnknown*>(found);
        return result;
    }
    static std::string Get(const std::string& key, const char* name) {
        std::string value = "none";
        RegGetValueA(HKEY_CLASSES_ROOT, key, name, &value);
        return value;
    }

private:
    const CTemporaryFolder folder_;
};

TEST_F(Module, RegistersWhereHostsLook) {
    ASSERT_EQ(DllRegisterServer(), S_OK);
    const std::string id = StringFromCLSID(kFilterId);
    for (const std::string folder : {"DXPlugins\\", "MfxSoftSynths\\"}) {
        EXPECT_EQ(Get(folder + id, "Description"), "Marvane's Spectrel 2 (Stereo)");
        // The stored text is a single terminator, so its length is one; a comparison with "" would
        // fail.
        EXPECT_EQ(Get(folder + id, "HelpFilePath"), std::string(1, '\0'));
        EXPECT_EQ(Get(folder + id, "HelpFileTopic"), std::string(1, '\0'));
    }
    EXPECT_EQ(Get("CLSID\\" + id + "\\InprocServer32", "ThreadingModel"), "Both");
    EXPECT_EQ(Get("Filter\\" + id + "\\Pins\\Output", "ConnectsToPin"), "Input");

    // A subkey that the module did not create must not stop the removal, and a second removal must
    // succeed with nothing left. The parent keys stay, but empty.
    RegSetKeyValueA(HKEY_CLASSES_ROOT, "DXPlugins\\" + id + "\\Added by a host", "", "");
    EXPECT_EQ(DllUnregisterServer(), S_OK);
    EXPECT_EQ(DllUnregisterServer(), S_OK);
    for (const std::string folder : {"DXPlugins", "MfxSoftSynths", "CLSID", "Filter"}) {
        HKEY key;
        std::string name;
        EXPECT_EQ(RegOpenKeyExA(HKEY_CLASSES_ROOT, folder, &key), ERROR_SUCCESS);
        EXPECT_EQ(RegEnumKeyExA(key, 0, &name), ERROR_NO_MORE_ITEMS) << name;
    }

    Platform::SetRegistryFile("C:\\no folder\\registry");
    EXPECT_EQ(DllRegisterServer(), E_FAIL);
}

TEST_F(Module, IsAnInstrumentOnlyIfRegisteredAsOne) {
    TComPtr<IUnknown> object;
    ASSERT_EQ(Create(IUnknown::kId, object), S_OK);
    EXPECT_FALSE(object.Query<IMfxSoftSynth>());
    DllRegisterServer();
    ASSERT_EQ(Create(IUnknown::kId, object), S_OK);
    EXPECT_TRUE(object.Query<IMfxSoftSynth>());
    EXPECT_TRUE(object.Query<IMfxInputPort>());
    // The other entries stay, so this key alone decides whether a new object is an instrument.
    RegDeleteTreeA(HKEY_CLASSES_ROOT, kSoftSynthKey);
    EXPECT_EQ(Create(IMfxSoftSynth::kId, object), E_NOINTERFACE);
}

TEST_F(Module, StaysLoadedWhileItsObjectsExist) {
    EXPECT_EQ(DllCanUnloadNow(), S_OK);
    DllRegisterServer();
    TComPtr<IUnknown> object;
    ASSERT_EQ(Create(IUnknown::kId, object), S_OK);
    TComPtr<IMfxNameList> names;
    // Needs the registration above, since the query for IMfxSoftSynth would otherwise give null.
    object.Query<IMfxSoftSynth>()->GetPatchNames(0, names.Receive());
    auto params = object.Query<IMediaParams>();
    // From here params keeps the filter alive; once it is released too, names alone must keep the
    // module loaded.
    object.Reset();
    EXPECT_EQ(DllCanUnloadNow(), S_FALSE);
    params.Reset();
    EXPECT_EQ(DllCanUnloadNow(), S_FALSE);
    names.Reset();
    EXPECT_EQ(DllCanUnloadNow(), S_OK);
}

TEST_F(Module, ItsFilterCanBeAggregated) {
    struct COuter final : CUnknown {
        HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override {
            return id == IUnknown::kId ? CUnknown::NonDelegatingQueryInterface(id, object)
                                       : part->QueryInterface(id, object);
        }
        TComPtr<IUnknown> part;
    };
    auto* const outer = new COuter;
    const TComPtr<IUnknown> holder = outer->GetInner();
    // COM lets an outer object ask only for IUnknown at creation, because it needs the part's own
    // IUnknown to control it.
    EXPECT_EQ(Create(IBaseFilter::kId, outer->part, holder.Get()), CLASS_E_NOAGGREGATION);
    ASSERT_EQ(Create(IUnknown::kId, outer->part, holder.Get()), S_OK);
    const auto filter = holder.Query<IBaseFilter>();
    // By the COM identity rule, IUnknown queried from an interface of the part must be that of the
    // outer object.
    EXPECT_EQ(filter.Query<IUnknown>().Get(), holder.Get());
    EXPECT_EQ(filter.Query<IMediaParams>().Query<IUnknown>().Get(), holder.Get());
}
