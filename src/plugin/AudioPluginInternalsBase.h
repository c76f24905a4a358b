#pragma once

#include "core/DestroyAdapter.h"
#include "core/Listener.h"
#include "core/VectorMux.h"
#include "core/system/CriticalSection.h"
#include "dsp/Filter.h"
#include "dsp/FilterBypassManager.h"
#include "dsp/FilterProductInfo.h"
#include "dsp/FilterPropertiesVariations.h"
#include "dsp/OutputDataSync.h"
#include "plugin/AudioPluginModel.h"
#include "plugin/AudioPluginPresets.h"
#include "plugin/GUIConnections.h"
#include "plugin/MIDIController.h"
#include "plugin/MTCaptureObjectFactory.h"
#include "serialization/incremental/IncrementalHistoryManager.h"

#include <atomic>
#include <list>
#include <memory>
#include <optional>
#include <vector>

namespace Orvel::Audio::MIDI {
class IConstMIDIEvent;
class IMIDIEvent;
}  // namespace Orvel::Audio::MIDI

namespace Orvel::Audio::Plugin {

class CAudioPluginDefaultSettings;
class IPluginGUI;

/// One plug-in instance, independent of the host's interface: the filter, with "Bypass" added as
/// the first parameter, values that several threads can use, presets, MIDI, the undo history and
/// the editor. Serializes the current program.
///
/// The caller must make sure that only one thread at a time uses the filter, or exchanges values
/// with it: the streaming thread while the host streams, and otherwise any thread that holds the
/// caller's lock. Do not write an input while holding this lock: that runs the host's change
/// command, which uses the filter itself.
class CAudioPluginInternalsBase : public virtual Serialization::ISerializable,
                                  public virtual IHistoryThread {
public:
    using IParamsInfo = DSP::IParamsInfo;

    /// The paths and settings that all instances share.
    class IStaticSettings {
    public:
        virtual ~IStaticSettings() = default;

        /// The first call creates and loads the settings for the parameters. Other threads wait
        /// until that is done.
        virtual void Initialize(const IParamsInfo& inputs, const IParamsInfo& outputs) = 0;
        virtual CAudioPluginDefaultSettings& GetDefaultSettings() = 0;
        virtual const IAudioPluginDataPath& GetDataPath() const = 0;
    };

    /// `gui` and `productInfo` may be null.
    CAudioPluginInternalsBase(std::unique_ptr<DSP::IFilter> filter, double defaultOutputRefreshRate,
                              std::unique_ptr<IPluginGUI> gui,
                              const DSP::IConstFilterProductInfo* productInfo,
                              IStaticSettings& staticSettings);
    ~CAudioPluginInternalsBase() override;

    /// The first of the host's input parameters must be "Bypass". The command runs after each write
    /// to an input that is not a parameter, on the thread that writes. All arguments are borrowed.
    void ConnectModelAndGUI(Containers::IVector<DataModel::ICaptureParam>* hostInputParams,
                            Containers::IVector<DataModel::IConstCaptureParam>* hostOutputParams,
                            Core::ICommand* hostChangeCommand);
    void DisconnectModelAndGUI();
    IPluginGUIConnections& GetGUIConnections() { return connections_; }

    DSP::IFilter& GetFilter() { return *filter_; }
    IPluginGUI* GetGUI() { return gui_.get(); }
    DSP::CFilterBypassManager& GetBypassManager() { return bypassManager_; }
    CAudioPluginPresets& GetPresets() { return presets_; }
    CMIDIController& GetMIDIController() { return midiController_; }
    const IParamsInfo& GetInputParamsInfo() const { return inputParamsInfo_; }
    const IParamsInfo& GetOutputParamsInfo() const { return filter_->GetOutputParamsInfo(); }

    // These functions pass values between the threads. They are in the order in which the caller
    // needs them.

    /// Prepares the filter for a new sample rate, sends it all inputs, and publishes its outputs.
    void UpdateDSPIO(double sampleRate, DSP::CFilterSetup setup);
    /// Sends the changed inputs to the filter, and updates its outputs. Only for use while the host
    /// does not stream.
    void SyncFilter();
    /// Returns the changed inputs for the next block, or null if there are none. Call
    /// `ApplyChanges` on the result after the block. Never waits: if another thread holds the lock
    /// of the texts, curves and other objects, their changes come with a later block.
    DSP::CFilterPropertiesVariations* ApplyInputsForBlock(int samplesCount);
    /// For callers that add their own changes to a block.
    DSP::CFilterPropertiesVariations& GetVariations() { return variations_; }
    void CountOutputSamples(int samplesCount);
    /// Returns the object that decides when the outputs must be updated.
    DSP::IOutputDataSync& GetOutputDataSync();
    /// Publishes the outputs, and notifies the listeners of those that have changed. If `wait` is
    /// false and another thread is reading an output, returns false and does nothing.
    bool CollectChangedOutputs(bool wait);

    void ResetInputsToDefaults();

    // MIDI. Call these on the host's threads.

    /// Stores a control change in `message`, without notifying listeners, and sets each parameter
    /// that is bound to this controller. Returns false if the event is not a control change.
    bool ReceiveMIDIInput(const MIDI::IConstMIDIEvent& event, CMIDICCMessage& message);
    /// Writes a control change with the value of an output parameter into `event`, which must have
    /// three bytes. Returns false if MIDI is disabled for the parameter, or if its controller value
    /// has not changed.
    bool SendMIDIOutput(int output, MIDI::IMIDIEvent& event);

    // IHistoryThread
    void SetHistoryInvoker(System::IThreadInvoker* invoker) override;
    void UpdateHistoryState() override;
    void SaveHistoryState() override;

    /// If something cannot be written, still writes the rest, and returns false.
    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    /// Missing inputs and settings get their defaults. Always returns true.
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    template <template <class, class, class> class TFactories>
    struct TProperties {
        TFactories<const char*, DataModel::Objects::IConstStringInfo,
                   DataModel::Objects::CStringInfo>
            strings;
        TFactories<const Math::IFunction&, DataModel::Objects::IConstCurveInfo,
                   DataModel::Objects::CCurveInfo>
            curves;
        TFactories<const Math::IBinaryFunction&, DataModel::Objects::IConstSurfaceInfo,
                   DataModel::Objects::CSurfaceInfo>
            surfaces;
        TFactories<const DataModel::Objects::IDynamicPropertyValue&,
                   DataModel::Objects::IConstCustomPropertyInfo,
                   DataModel::Objects::CCustomPropertyInfo>
            customProperties;

        /// Calls the action with each object of each kind.
        template <class TAction>
        void ForEach(TAction action) {
            const auto forEachOf = [&](auto& factories) {
                for (auto& factory : factories.GetStorage()) action(factory);
            };
            forEachOf(strings);
            forEachOf(curves);
            forEachOf(surfaces);
            forEachOf(customProperties);
        }
    };

    /// Initially true. Any thread may set and read it.
    class CSharedFlag : public virtual Core::TIValue<bool> {
    public:
        bool GetValue() const override { return value_; }
        void SetValue(bool value) override {
            if (value_.exchange(value) != value) changed_.Notify();
        }
        Core::IEventProvider& GetValueChangedEventProvider() override { return changed_; }

    private:
        std::atomic<bool> value_ = true;
        System::CMTEventProvider changed_;
    };

    const DSP::IConstFilterProperties* ApplyChangedInputs(bool wait);
    bool ApplyChangedParams();
    bool ApplyChangedObjects();
    template <class TFactories, class TValues>
    bool ApplyChangedKind(TFactories& inputs, TValues& values, DSP::EPropertyKind kind);
    template <class TFactories, class TValues>
    void CollectKind(TFactories& outputs, const TValues& values, DSP::IDirtyFlags& dirty);
    void ResetObjectInputsToDefaults();
    void ResetSentCCValues();

    int ConvertOutputValueToCC(int output, double value) const;
    double ConvertCCToInputValue(int input, int controllerValue) const;
    void OnGlobalInputCCSettingsChanged();
    void OnGlobalOutputCCSettingsChanged();
    void OnGlobalOutputRefreshRateChanged();

    void SaveHistoryStateHere();

    IStaticSettings& staticSettings_;
    CAudioPluginDefaultSettings& defaultSettings_;
    const std::unique_ptr<DSP::IFilter> filter_;
    const std::unique_ptr<IPluginGUI> gui_;
    const std::optional<DSP::CFilterProductInfo> productInfo_;
    DSP::CFilterBypassManager bypassManager_;
    CoreUtilities::TDynamicCollection<DataModel::Objects::CParamInfo,
                                      DataModel::Objects::IConstParamInfo, IParamsInfo>
        bypassInfo_{1};
    const Containers::TConstVectorMux<DataModel::Objects::IConstParamInfo> inputParamsInfo_;
    CGUIConnections connections_;
    CAudioPluginModel model_;

    CMIDIController midiController_;
    CSharedFlag useDefaultMIDIInput_;
    CSharedFlag useDefaultMIDIOutput_;
    std::vector<std::atomic<int>> sentCCValues_;  // the last value sent for each output, or -1

    // The audio thread does not wait for these two locks, except during a pause. No thread holds
    // both.
    System::CCriticalSection inputLock_;
    System::CCriticalSection outputLock_;
    TProperties<TMTCaptureObjectFactories> inputs_;
    TProperties<TConstMTCaptureObjectFactories> outputs_;
    std::list<CoreUtilities::CCallbackHelper> inputListeners_;  // run the host's change command
    DSP::CFilterPropertiesVariations variations_;
    bool hasFilterAllInputs_ = false;
    DSP::COutputDataSync outputDataSync_;  // used if the filter has none

    CAudioPluginPresets presets_;

    System::CCriticalSection historyLock_;
    Serialization::CIncrementalHistoryManager history_{this};
    System::IThreadInvoker* historyInvoker_ = nullptr;
    std::atomic<bool> isHistoryStateDue_ = false;

    // These must be destroyed first, since other instances may change the settings at any time.
    using TListener = Core::TListener<CAudioPluginInternalsBase>;
    std::optional<TListener> inputCCSettingsChanged_;
    std::optional<TListener> outputCCSettingsChanged_;
    std::optional<TListener> outputRefreshRateChanged_;
};

}  // namespace Orvel::Audio::Plugin
