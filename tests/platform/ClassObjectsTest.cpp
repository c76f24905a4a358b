/*
 * Registers a module in a registry file of its own temporary folder, creates objects from it by
 * class id, and unregisters it again. The registry file has to be set before the first
 * registration. Objects must be released before the module can be unloaded, so the order of the
 * calls at the end of a test matters. The last test only converts ids to text and back.
 */
#include "platform/ClassObjects.h"
#include "platform/Registry.h"
#include "platform/Shell.h"
#include "tests/TemporaryFolder.h"

#include <dlfcn.h>

#include <gtest/gtest.h>

TEST(ClassObjects, AreCreatedByIdAndKeepTheirModule) {
    const CTemporaryFolder folder;
    Platform::SetRegistryFile(folder.GetPath("registry"));
    constexpr CLSID kClassId = "{0E1A3C52-7D1B-4E0C-9F5E-2B7A54C1D001}"_guid;
    const std::string path = Platform::FromNativePath(MODULE_PATH);
    // RTLD_NOLOAD makes dlopen return a handle only if the module is already in the process, so
    // the check does not load it.
    const auto isLoaded = [] { return dlopen(MODULE_PATH, RTLD_NOLOAD | RTLD_LAZY) != nullptr; };

    TComPtr<IUnknown> object;
    void** const result = reinterpret_cast<void**>(object.Receive());
    EXPECT_EQ(CoCreateInstance(kClassId, nullptr, IUnknown::kId, result), REGDB_E_CLASSNOTREG);
    EXPECT_EQ(RegisterModule("C:\\missing.so"), E_FAIL);
    ASSERT_EQ(RegisterModule(path.c_str()), S_OK);
    ASSERT_EQ(CoCreateInstance(kClassId, nullptr, IUnknown::kId, result), S_OK);

    // The object is still alive, so its module has to stay loaded. Otherwise the AddRef below
    // would run code that is gone. It returns 2: the reference that the smart pointer holds, and
    // the new one.
    CoFreeUnusedLibraries();
    EXPECT_EQ(object->AddRef(), 2u);
    object->Release();
    object.Reset();
    EXPECT_EQ(UnregisterServer(kClassId), S_OK);
    CoFreeUnusedLibraries();
    EXPECT_FALSE(isLoaded());
    EXPECT_EQ(CoCreateInstance(kClassId, nullptr, IUnknown::kId, result), REGDB_E_CLASSNOTREG);
    Platform::SetRegistryFile("");
}

/// Two programs may register different copies of a module at the same time, for example if the
/// hosts of two checkouts start.
TEST(ClassObjects, ComeFromTheModuleThatThisProcessHasRegistered) {
    const CTemporaryFolder folder;
    Platform::SetRegistryFile(folder.GetPath("registry"));
    constexpr CLSID kClassId = "{0E1A3C52-7D1B-4E0C-9F5E-2B7A54C1D001}"_guid;
    const std::string path = Platform::FromNativePath(MODULE_PATH);
    // Writes the registry value directly, as another program would, so this process does not count
    // it as its own registration.
    const auto registerElsewhere = [&](std::string_view modulePath) {
        const std::string key = "CLSID\\" + StringFromCLSID(kClassId) + "\\InprocServer32";
        EXPECT_EQ(RegSetKeyValueA(HKEY_CLASSES_ROOT, key, "", modulePath), ERROR_SUCCESS);
    };
    const auto create = [&] {
        TComPtr<IUnknown> object;
        void** const result = reinterpret_cast<void**>(object.Receive());
        return CoCreateInstance(kClassId, nullptr, IUnknown::kId, result);
    };
    registerElsewhere(path);
    EXPECT_EQ(create(), S_OK);
    // Without a registration by this process the path in the registry decides, and this one leads
    // to no module.
    registerElsewhere("C:\\other.so");
    EXPECT_EQ(create(), E_FAIL);
    ASSERT_EQ(RegisterModule(path.c_str()), S_OK);
    // The registry names the missing file again, but now the module that this process has
    // registered wins.
    registerElsewhere("C:\\other.so");
    EXPECT_EQ(create(), S_OK);
    EXPECT_EQ(UnregisterServer(kClassId), S_OK);
    EXPECT_EQ(create(), REGDB_E_CLASSNOTREG);
    CoFreeUnusedLibraries();
    Platform::SetRegistryFile("");
}

TEST(ClassObjects, HaveIdsAsText) {
    constexpr char kText[] = "{1AAD9718-F920-440E-B7D5-583624E7326C}";
    CLSID id{};
    EXPECT_TRUE(Platform::ReadGuid("{1aad9718-f920-440e-b7d5-583624e7326c}", id));
    EXPECT_EQ(id.Data1, 0x1AAD9718u);
    EXPECT_EQ(id.Data4[7], 0x6C);
    EXPECT_EQ(StringFromCLSID(id), kText);
    // These are an empty text, one without the closing brace, and one with a G, which is no
    // hexadecimal digit. The id keeps its former value after each failure.
    for (const char* text :
         {"", "{1AAD9718-F920-440E-B7D5-583624E7326C", "{1AAD9718-F920-440E-B7D5-583624E7326G}"}) {
        EXPECT_FALSE(Platform::ReadGuid(text, id)) << text;
    }
    EXPECT_EQ(StringFromCLSID(id), kText);
}
