#include "host/Plugin.h"

#include "host/Editor.h"
#include "platform/Registry.h"
#include "tests/TemporaryFolder.h"

#include <cstdlib>
#include <filesystem>
#include <string>

#include <dlfcn.h>

/// If the plug-in stayed loaded, a host could not load a new version without a restart.
TEST(Plugin, IsUnloadedAfterItsEditorsWereOpen) {
    const CTemporaryFolder folder;
    setenv("HOME", folder.GetNative().c_str(), 1);
    unsetenv("XDG_CONFIG_HOME");
    Platform::SetRegistryFile(folder.GetPath("registry"));
    const std::string module = std::filesystem::path(HOST_PATH).replace_filename("spectrel.so");
    for (int round = 0; round < 3; ++round) {
        {
            const CPlugin plugins[] = {CPlugin(module), CPlugin(module)};
            CEditor first(plugins[0].GetFilter(), "First");
            CEditor second(plugins[1].GetFilter(), "Second");
            second.Refresh();
        }
        ASSERT_FALSE(dlopen(module.c_str(), RTLD_NOW | RTLD_NOLOAD)) << round;
    }
}
