/*
 * Lets tests run a plug-in without a host. `CPluginDriver` builds the plug-in's internals from a
 * filter and connects them to host parameters, with all files in a temporary folder. Tests change
 * `inputs` or other objects and either call `Process` for each audio block or rely on
 * `SyncWhenIdle`, which the internals call through `changed_`. Both ways run under `lock_` and
 * collect changed outputs, and `pending_` remembers whether that has to be tried again.
 */
#pragma once

#include "datamodel/capture/CaptureParam.h"
#include "dsp/AudioStream.h"
#include "dsp/ProcessInfo.h"
#include "plugin/AudioPluginFilePaths.h"
#include "plugin/AudioPluginInternals.h"
#include "plugin/PluginGUI.h"
#include "tests/TemporaryFolder.h"

#include <functional>
#include <mutex>
#include <vector>

namespace Orvel::Audio::Plugin {

/// Puts the plug-in's files into a temporary folder. Paths that no test needs stay empty.
class CTestPluginPaths : public CAudioPluginFilePathsBase {
public:
    // The package is accepted because the configuration passes one to its paths, but it does not
    // affect them.
    explicit CTestPluginPaths(const IPackageInfo* = nullptr) {
        Set(kFactoryPresets, folder.GetPath("factory").c_str(), {});
        Set(kUserPresets, folder.GetPath("user").c_str(), {});
        Set(kDefaultSkin, folder.GetPath("default.xml").c_str(), {});
        Set(kGlobalSettings, folder.GetPath("global.pref").c_str(), {});
        Set(kModelFile, folder.GetPath("model.model").c_str(), {});
        Set(kSharedModelFile, folder.GetPath("shared.model").c_str(), {});
        // The folder for the user's presets has to exist before a test saves into it.
        std::filesystem::create_directories(folder.GetNative("user"));
    }

    CTemporaryFolder folder;
};

/// Stands in for the host's parameters, which start with their default values.
template <class TInterface>
class THostParams
    : public CoreUtilities::TDynamicCollection<
          DataModel::Objects::CCaptureParam, TInterface, Containers::IVector<TInterface>,
          Core::TNCDynamicVector<DataModel::Objects::CCaptureParam, Core::CStepGrowthStrategy>> {
public:
    explicit THostParams(const DSP::IParamsInfo& infos)
        : THostParams::TDynamicCollection(infos.GetCount()) {
        for (int i = 0; i < infos.GetCount(); ++i) {
            // The information is assigned to each parameter's own object, so a test can change a
            // name or type there without touching the filter's.
            this->GetStorage()[i].GetInfo().Assign(infos.GetAt(i));
            this->GetStorage()[i].SetValue(infos.GetAt(i).GetDefault());
        }
    }
};

/// Runs a plug-in instance as a host does, block by block. A change of a text, a curve or another
/// object sends all pending changes to the filter immediately.
class CPluginDriver {
public:
    // `internals` needs `settings_`, and both parameter lists are sized from `internals`. Members
    // are initialized in the order of their declaration, whatever the order here.
    explicit CPluginDriver(std::unique_ptr<DSP::IFilter> filter,
                           std::unique_ptr<IPluginGUI> editor = nullptr)
        : internals(std::move(filter), 50.0, std::move(editor), nullptr, settings_),
          inputs(internals.GetInputParamsInfo()),
          outputs_(internals.GetOutputParamsInfo()) {
        internals.ConnectModelAndGUI(&inputs, &outputs_, &changed_);
    }
    // The internals hold pointers to both lists and to `changed_`. The lists are destroyed before
    // the internals, so the connection has to end first.
    ~CPluginDriver() { internals.DisconnectModelAndGUI(); }

    const CTemporaryFolder& GetFolder() const { return settings_.GetPaths().folder; }

    void Start(double sampleRate) {
        const std::lock_guard guard(lock_);
        internals.UpdateDSPIO(sampleRate, {});
    }

    /// Processes a block in place. The sound comes from `getSample(channel, frame)`.
    void Process(int framesCount, const std::function<float(int, int)>& getSample) {
        // The same streams serve as inputs and outputs below, so the filter needs equally many
        // channels on both sides.
        const int channels = internals.GetFilter().GetProcessInfo().GetInputsInfo().GetCount();
        std::vector<float> samples(framesCount * channels);
        for (int i = 0; i < framesCount * channels; ++i) {
            // Samples are interleaved. With two channels and `frame_` at 100, index 5 is channel 5
            // % 2 = 1 of frame 100 + 5 / 2 = 102. As `frame_` runs on across blocks, a signal
            // continues without a jump.
            samples[i] = getSample(i % channels, frame_ + i / channels);
        }
        frame_ += framesCount;
        std::vector<DSP::CAudioStream> channelStreams(channels);
        for (int i = 0; i < channels; ++i) {
            // All channels share one buffer: each starts at its own offset and steps over the
            // samples of the others. The length is therefore that of the whole buffer, not the
            // number of frames.
            channelStreams[i].data = samples.data();
            channelStreams[i].offset = i;
            channelStreams[i].length = framesCount * channels;
            channelStreams[i].stride = channels;
        }
        DSP::CAudioStreams streams(channels, channelStreams.data());

        const std::lock_guard guard(lock_);
        // Changed inputs have to reach the filter before it processes the block. The result may be
        // null, which is why it is tested before its changes are applied after the block.
        auto* const variations = internals.ApplyInputsForBlock(framesCount);
        const DSP::CProcessData data{.inputs = &streams,
                                     .outputs = &streams,
                                     .samplesCount = framesCount,
                                     .variations = variations};
        internals.GetBypassManager().Process(internals.GetFilter(), data);
        // The samples are counted before the question whether it is time to update, so that this
        // block is included.
        internals.CountOutputSamples(framesCount);
        if (variations) variations->ApplyChanges();
        if (internals.GetOutputDataSync().IsTimeToUpdate()) {
            internals.GetOutputDataSync().ResetCounter();
            internals.GetFilter().UpdateOutputs();
            ++updates;
            pending_ = true;
        }
        // Outputs that could not all be collected stay pending and are tried again after the next
        // block, even if no update is due then.
        if (pending_) pending_ = !internals.CollectChangedOutputs(false);
    }

private:
    class CSettings : public TAudioPluginConfig<CTestPluginPaths> {
    public:
        CSettings() : TAudioPluginConfig(nullptr) {}

        const CTestPluginPaths& GetPaths() const {
            return dynamic_cast<const CTestPluginPaths&>(GetDataPath());
        }
    };

    void SyncWhenIdle() {
        const std::lock_guard guard(lock_);
        internals.SyncFilter();
        pending_ = !internals.CollectChangedOutputs(false);
    }

    CSettings settings_;
    // Recursive, so that `SyncWhenIdle` may also be called on a thread that already holds the
    // lock, for example from within `Process`.
    std::recursive_mutex lock_;
    Core::TCommand<CPluginDriver> changed_{this, &CPluginDriver::SyncWhenIdle};
    int frame_ = 0;
    bool pending_ = false;

public:
    int updates = 0;  // how often the outputs were updated
    // Has to stay below `settings_` and above both parameter lists, because each is constructed
    // from the one before.
    CAudioPluginInternalsBase internals;
    THostParams<DataModel::ICaptureParam> inputs;

private:
    THostParams<DataModel::IConstCaptureParam> outputs_;
};

}  // namespace Orvel::Audio::Plugin
