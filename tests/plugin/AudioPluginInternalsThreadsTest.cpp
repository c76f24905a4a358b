#include "core/FunctionCommand.h"
#include "dsp/analyser/StereoSpectrel.h"
#include "plugin/AudioPluginDefaultSettings.h"
#include "tests/plugin/PluginDriver.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

using namespace Orvel;
using namespace Orvel::Audio::Plugin;

TEST(AudioPluginInternalsThreads, TheAudioThreadNeverWaitsForReaders) {
    CPluginDriver plugin(std::make_unique<PluginsFilters::CStereoSpectrel>());
    plugin.Start(44100.0);
    auto& curve = plugin.internals.GetGUIConnections().GetOutputCurves()->GetAt(0);
    auto& lock = dynamic_cast<Core::ILock&>(curve);
    std::atomic<int> changes = 0;
    Core::CFunctionCommand counter([&] { ++changes; });
    curve.GetValueChangedEventProvider().AddListener(counter);
    const auto noise = [](int channel, int frame) {
        return static_cast<float>((frame * 7919 + channel * 31) % 1000) / 1000.0f;
    };

    // While another thread holds the lock of the curve, blocks are still processed. The changes of
    // the curve are published afterwards.
    std::atomic<bool> locked = false, release = false;
    std::thread holder([&] {
        lock.Lock();
        locked = true;
        while (!release) std::this_thread::yield();
        lock.Unlock();
    });
    while (!locked) std::this_thread::yield();
    for (int i = 0; i < 50; ++i) plugin.Process(512, noise);
    EXPECT_EQ(changes, 0);
    release = true;
    holder.join();
    plugin.Process(512, noise);
    EXPECT_EQ(changes, 1);

    std::atomic<bool> done = false;
    std::thread reader([&] {
        // The global settings may change at any time, too.
        auto& settings = *plugin.internals.GetGUIConnections().GetDefaultSettings();
        for (int rate = 20; !done; ++rate) {
            settings.SetOutputRefreshRate(rate);
            const std::unique_ptr<Math::IFunction> copy(curve.GetValue());
            copy->GetValue(1000.0);
        }
    });
    for (int i = 0; i < 200; ++i) plugin.Process(512, noise);
    done = true;
    reader.join();
}

/// Some hosts run each editor on a thread of its own. If the order of the locks is wrong, this
/// hangs.
TEST(AudioPluginInternalsThreads, SeveralEditorsUseTheGlobalSettingsAtOnce) {
    CPluginDriver plugin(std::make_unique<PluginsFilters::CStereoSpectrel>());
    auto& settings = *plugin.internals.GetGUIConnections().GetDefaultSettings();
    CMIDICCSettings inputs(8);
    settings.GetInputCCSettings(inputs);
    std::atomic<bool> done = false;
    std::thread other([&] {
        while (!done) settings.Refresh();
    });
    for (int i = 0; i < 200; ++i) {
        settings.SetInputCCSettings(inputs);
        settings.Save();
    }
    done = true;
    other.join();
}
