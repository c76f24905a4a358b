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

/// One plug-in instance without its host: the filter with "Bypass" before its parameters, values
/// that pass safely between the threads, presets, MIDI, the undo history and the editor. What it
/// serializes is the current program.
///
/// Whoever drives it calls the filter, and all operations that take values to it or from it, by one
/// thread at a time: under one lock while the host does not stream, and on the streaming thread
/// while it does. Nobody writes an input under that lock, since writing tells the driver.
class CAudioPluginInternalsBase : public virtual Serialization::ISerializable,
                                  public virtual IHistoryThread {
public:
    using IParamsInfo = DSP::IParamsInfo;

    /// What all instances share.
    class IStaticSettings {
    public:
        virtual ~IStaticSettings() = default;

        /// The first instance makes and loads the settings of its parameters; nobody goes on before
        /// that is done.
        virtual void Initialize(const IParamsInfo& inputs, const IParamsInfo& outputs) = 0;
        virtual CAudioPluginDefaultSettings& GetDefaultSettings() = 0;
        virtual const IAudioPluginDataPath& GetDataPath() const = 0;
    };

    /// The editor and the product information may be missing.
    CAudioPluginInternalsBase(std::unique_ptr<DSP::IFilter> filter, double defaultOutputRefreshRate,
                              std::unique_ptr<IPluginGUI> gui,
                              const DSP::IConstFilterProductInfo* productInfo,
                              IStaticSettings& staticSettings);
    ~CAudioPluginInternalsBase() override;

    /// The host's parameters have "Bypass" first. The command runs whenever somebody writes another
    /// input, on the writer's thread. Nothing is owned.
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

    // Values between the threads, in the order in which the driver needs them.

    /// Prepares everything for a new sample rate, and sends the filter all its inputs.
    void UpdateDSPIO(double sampleRate, DSP::CFilterSetup setup);
    /// Hands the filter what has changed, and computes its outputs, while the host does not stream.
    void SyncFilter();
    /// The changes that the next block brings, or null. `ApplyChanges` of the variations goes after
    /// the block. It never waits: an input that somebody is writing comes with a later block.
    DSP::CFilterPropertiesVariations* ApplyInputsForBlock(int samplesCount);
    /// For a driver that adds changes of its own to a block.
    DSP::CFilterPropertiesVariations& GetVariations() { return variations_; }
    void CountOutputSamples(int samplesCount);
    /// Tells when outputs are due.
    DSP::IOutputDataSync& GetOutputDataSync();
    /// Publishes the outputs and announces those that changed. Without `wait` it is false, and
    /// nothing has happened, when somebody is reading one.
    bool CollectChangedOutputs(bool wait);

    void ResetInputsToDefaults();

    // MIDI. The driver calls these on the host's threads.

    /// Sets every parameter that is bound to the controller. False when the event is no control
    /// change; otherwise the message has it, unannounced.
    bool ReceiveMIDIInput(const MIDI::IConstMIDIEvent& event, CMIDICCMessage& message);
    /// Fills an event of three bytes with an output parameter. False when there is nothing new.
    bool SendMIDIOutput(int output, MIDI::IMIDIEvent& event);

    // IHistoryThread
    void SetHistoryInvoker(System::IThreadInvoker* invoker) override;
    void UpdateHistoryState() override;
    void SaveHistoryState() override;

    /// Also writes it when the result is false, as far as it goes.
    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    /// Whatever is missing gets its default. Always true.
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

        /// Each object of each kind.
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

    /// On at first. Any thread may set and read it.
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
    std::vector<std::atomic<int>> sentCCValues_;  // for each output parameter; -1 for none

    // The audio thread only ever tries to take these two. They are never held together.
    System::CCriticalSection inputLock_;
    System::CCriticalSection outputLock_;
    TProperties<TMTCaptureObjectFactories> inputs_;
    TProperties<TConstMTCaptureObjectFactories> outputs_;
    std::list<CoreUtilities::CCallbackHelper> inputListeners_;  // the host's
    DSP::CFilterPropertiesVariations variations_;
    bool hasFilterAllInputs_ = false;
    DSP::COutputDataSync outputDataSync_;  // for a filter that has none of its own

    CAudioPluginPresets presets_;

    System::CCriticalSection historyLock_;
    Serialization::CIncrementalHistoryManager history_{this};
    System::IThreadInvoker* historyInvoker_ = nullptr;
    std::atomic<bool> isHistoryStateDue_ = false;

    // The first to go: other instances may change the settings at any time.
    using TListener = Core::TListener<CAudioPluginInternalsBase>;
    std::optional<TListener> inputCCSettingsChanged_;
    std::optional<TListener> outputCCSettingsChanged_;
    std::optional<TListener> outputRefreshRateChanged_;
};

}  // namespace Orvel::Audio::Plugin
