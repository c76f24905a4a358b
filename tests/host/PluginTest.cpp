/*
 * Loads the plug-in module from the folder of the host program and checks that it leaves the
 * process again, then runs the host itself as a child process and reads the peaks that it prints.
 * Both parts depend on the environment of this process, so each test first points HOME to its own
 * temporary folder; the child inherits that setting.
 */
#include "host/Plugin.h"

#include "host/Editor.h"
#include "host/Sound.h"
#include "platform/Registry.h"
#include "tests/TemporaryFolder.h"
#include "tests/platform/TestFilters.h"

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <numbers>
#include <string>
#include <vector>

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
            // Declared after the plug-ins, the editors are destroyed before them, so no editor
            // outlives the filter it was given.
            CEditor first(plugins[0].GetFilter(), "First");
            CEditor second(plugins[1].GetFilter(), "Second");
            second.Refresh();
        }
        // With RTLD_NOLOAD, dlopen loads nothing and returns a handle only if the module is still
        // resident, so null proves that the last reference is gone.
        ASSERT_FALSE(dlopen(module.c_str(), RTLD_NOW | RTLD_NOLOAD)) << round;
    }
}

/// Below the second frequency band, which is at 47 Hz here, the curves are flat.
TEST(Plugin, PrintsThePeaksOfLowTonesAndOfSilence) {
    const CTemporaryFolder folder;
    setenv("HOME", folder.GetNative().c_str(), 1);
    unsetenv("XDG_CONFIG_HOME");
    unsetenv("DISPLAY");
    unsetenv("WAYLAND_DISPLAY");
    constexpr int kRate = 96000;
    std::vector<float> samples(2 * kRate);  // the right channel is silent
    for (int i = 0; i < kRate; ++i) {
        // Samples are interleaved: frame i has its left sample at 2 * i and its right one at 2 * i
        // + 1.
        samples[2 * i] = static_cast<float>(std::sin(2 * std::numbers::pi * 41 * i / kRate));
    }
    const std::string sound = folder.GetNative("tone.wav");
    CSoundWriter(sound, MakeWaveFormat(2, 32, kRate), kRate)
        .Write(reinterpret_cast<const BYTE*>(samples.data()), 2 * kRate * sizeof(float));

    setenv("HOST", HOST_PATH, 1);
    setenv("SOUND", sound.c_str(), 1);
    // The shell expands the quoted variables, so paths with spaces stay single arguments.
    std::FILE* const host = popen(R"("$HOST" "$SOUND")", "r");
    int count = 0;
    for (char line[100]; std::fgets(line, sizeof line, host); ++count) {
        const std::string text = line;
        const double peak = std::stod(text.substr(text.find("  ")));
        EXPECT_EQ(peak, text.find("(R)") == text.npos ? 47 : 10) << text;
    }
    // The status is zero only if the host exited normally with code 0.
    EXPECT_EQ(pclose(host), 0);
    // Without this count, a host that prints nothing would pass, because the loop would check no
    // line.
    EXPECT_EQ(count, 8);
}
