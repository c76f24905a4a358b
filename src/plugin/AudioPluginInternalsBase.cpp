/*
 * Connects a filter with the host's parameters, the model, the GUI, MIDI and the undo history, and
 * passes values between threads. Changed inputs are marked as dirty in the target properties of
 * `variations_`; `SyncFilter` gives them to the filter directly, while `ApplyInputsForBlock`
 * computes variations for a block. Inputs other than parameters are guarded by `inputLock_`,
 * outputs by `outputLock_`. A caller that does not want to wait skips the guarded values, which
 * remain marked for a later call. Host parameters reach the filter only after
 * `ConnectModelAndGUI`.
 */
#include "plugin/AudioPluginInternalsBase.h"

#include "core/system/ThreadInvoker.h"
#include "datamodel/objects/EnumToText.h"
#include "dsp/LegacyPresets.h"
#include "dsp/ProcessInfo.h"
#include "math/RandomGenerator.h"
#include "plugin/AudioPluginDefaultSettings.h"
#include "plugin/MIDIEvent.h"
#include "plugin/PluginGUI.h"

#include <algorithm>

namespace Orvel::Audio::Plugin {

using Core::CAutoLock;

namespace {

constexpr int kMaxHistoryStates = 128;

DataModel::Objects::CParamInfo MakeBypassInfo() {
    using namespace DataModel::Objects;
    return CParamInfo(kBoolean, 0.0, 1.0, 0.0, "Bypass", "", "", new CEnumToText("Off;On", 0));
}

/// Returns false if another thread holds the lock, and `wait` is false.
bool Acquire(System::CCriticalSection& lock, bool wait) {
    // After a result of true, the caller has to release the lock.
    if (!wait) return lock.TryLock();
    lock.Lock();
    return true;
}

}  // namespace

// `filter` must not be null, but `gui` and `productInfo` may be. The initializers read `filter_`,
// since `filter` is empty once it has been moved, so `filter_` has to be declared before the
// members that use it.
CAudioPluginInternalsBase::CAudioPluginInternalsBase(
    std::unique_ptr<DSP::IFilter> filter, double defaultOutputRefreshRate,
    std::unique_ptr<IPluginGUI> gui, const DSP::IConstFilterProductInfo* productInfo,
    IStaticSettings& staticSettings)
    : staticSettings_(staticSettings),
      defaultSettings_(staticSettings.GetDefaultSettings()),
      filter_(std::move(filter)),
      gui_(std::move(gui)),
      productInfo_(productInfo ? std::make_optional<DSP::CFilterProductInfo>(*productInfo)
                               : std::nullopt),
      inputParamsInfo_(bypassInfo_, filter_->GetParamsInfo()),
      midiController_(inputParamsInfo_.GetCount(), filter_->GetOutputParamsInfo().GetCount()),
      sentCCValues_(filter_->GetOutputParamsInfo().GetCount()),
      inputs_{{filter_->GetStringsInfo(), inputLock_},
              {filter_->GetCurvesInfo(), inputLock_},
              {filter_->GetSurfacesInfo(), inputLock_},
              {filter_->GetCustomPropertiesInfo(), inputLock_}},
      outputs_{{filter_->GetOutputStringsInfo(), filter_->GetOutputStringsValues(), outputLock_},
               {filter_->GetOutputCurvesInfo(), filter_->GetOutputCurvesValues(), outputLock_},
               {filter_->GetOutputSurfacesInfo(), filter_->GetOutputSurfacesValues(), outputLock_},
               {filter_->GetOutputCustomPropertiesInfo(),
                filter_->GetOutputCustomPropertiesValues(), outputLock_}},
      presets_(*this, staticSettings.GetDataPath()) {
    // Has to be done before `Initialize` below reads the range of each input.
    bypassInfo_.GetStorage()[0].Assign(MakeBypassInfo());
    ResetSentCCValues();
    variations_.Prepare(*filter_);
    history_.SetMaximumCount(kMaxHistoryStates);

    // The events are connected before the settings are fetched at the end, so that a change by
    // another instance in the meantime is not missed.
    inputCCSettingsChanged_.emplace(defaultSettings_.GetInputCCSettingsChangedEventProvider(), this,
                                    &CAudioPluginInternalsBase::OnGlobalInputCCSettingsChanged);
    outputCCSettingsChanged_.emplace(defaultSettings_.GetOutputCCSettingsChangedEventProvider(),
                                     this,
                                     &CAudioPluginInternalsBase::OnGlobalOutputCCSettingsChanged);
    outputRefreshRateChanged_.emplace(defaultSettings_.GetOutputRefreshRateChangedEventProvider(),
                                      this,
                                      &CAudioPluginInternalsBase::OnGlobalOutputRefreshRateChanged);
    // Comes before `Initialize`, which loads the file and uses this rate if the file has none.
    defaultSettings_.SetDefaultOutputRefreshRate(defaultOutputRefreshRate);
    staticSettings.Initialize(inputParamsInfo_, filter_->GetOutputParamsInfo());
    // Loading fires no events, and another instance may have loaded the settings long ago, so they
    // are fetched explicitly.
    OnGlobalInputCCSettingsChanged();
    OnGlobalOutputCCSettingsChanged();
    OnGlobalOutputRefreshRateChanged();
    presets_.RefreshPresets();
}

// The model and the GUI have pointers to members of this object, and must let go of them before
// the members are destroyed.
CAudioPluginInternalsBase::~CAudioPluginInternalsBase() { DisconnectModelAndGUI(); }

void CAudioPluginInternalsBase::ConnectModelAndGUI(
    Containers::IVector<DataModel::ICaptureParam>* hostInputParams,
    Containers::IVector<DataModel::IConstCaptureParam>* hostOutputParams,
    Core::ICommand* hostChangeCommand) {
    // A second call replaces the first one, without adding a second set of listeners.
    DisconnectModelAndGUI();
    // These are plain pointers. The host's parameters must exist until the connection ends, and
    // may be null.
    connections_.GetObjects() = {
        .productInfo = productInfo_ ? &*productInfo_ : &filter_->GetProductInfo(),
        .processInfo = &filter_->GetProcessInfo(),
        .inputParams = hostInputParams,
        .inputStrings = &inputs_.strings,
        .inputCurves = &inputs_.curves,
        .inputSurfaces = &inputs_.surfaces,
        .inputCustomProperties = &inputs_.customProperties,
        .outputParams = hostOutputParams,
        .outputStrings = &outputs_.strings,
        .outputCurves = &outputs_.curves,
        .outputSurfaces = &outputs_.surfaces,
        .outputCustomProperties = &outputs_.customProperties,
        .model = &model_,
        .programState = this,
        .historyManager = &history_,
        .midiController = &midiController_,
        .defaultSettings = &defaultSettings_,
        .useDefaultMIDIInput = &useDefaultMIDIInput_,
        .useDefaultMIDIOutput = &useDefaultMIDIOutput_,
        .presetsManager = &presets_,
        .dataPath = &staticSettings_.GetDataPath(),
        .historyThread = this,
    };
    model_.SetGUIConnections(&connections_);
    if (gui_) gui_->SetGUIConnections(&connections_);
    if (!hostChangeCommand) return;
    // Reports changes of strings, curves, surfaces and custom properties to the host. The host's
    // own parameters get no listener here.
    inputs_.ForEach([&](auto& input) {
        inputListeners_.emplace_back(&input.GetValueChangedEventProvider(), hostChangeCommand);
    });
}

void CAudioPluginInternalsBase::DisconnectModelAndGUI() {
    // The listeners go first, so that the host's command is no longer run while the rest is taken
    // apart. The connections are cleared last, after the GUI and the model have let go of them.
    inputListeners_.clear();
    if (gui_) gui_->SetGUIConnections(nullptr);
    model_.SetGUIConnections(nullptr);
    connections_.Assign(nullptr);
}

// Passing values between the threads.

bool CAudioPluginInternalsBase::ApplyChangedParams() {
    if (!connections_.GetInputParams()) return false;
    DSP::CFilterProperties& target = *variations_.GetTargetProperties();
    bool changed = false;
    for (int i = 0; i < filter_->GetParamsInfo().GetCount(); ++i) {
        // The host's first parameter is the bypass, which the filter does not know: parameter 0 of
        // the filter is parameter 1 of the host.
        const double value = connections_.GetInputParams()->GetAt(i + 1).GetValue();
        if (value == target.GetParamsValues().GetValueAt(i)) continue;
        target.GetParamsValues().SetValueAt(i, value);
        target.SetDirty(DSP::kParams, i);
        changed = true;
    }
    return changed;
}

// The caller holds `inputLock_`. Only inputs with a pending value are copied and marked as dirty.
template <class TFactories, class TValues>
bool CAudioPluginInternalsBase::ApplyChangedKind(TFactories& inputs, TValues& values,
                                                 DSP::EPropertyKind kind) {
    bool changed = false;
    for (int i = 0; i < inputs.GetCount(); ++i) {
        auto& input = inputs.GetStorage()[i];
        if (!input.TakePending()) continue;
        values.SetValueAt(i, input.GetHeldValue());
        variations_.GetTargetProperties()->SetDirty(kind, i);
        changed = true;
    }
    return changed;
}

bool CAudioPluginInternalsBase::ApplyChangedObjects() {
    DSP::CFilterProperties& target = *variations_.GetTargetProperties();
    bool changed = ApplyChangedKind(inputs_.strings, target.GetStringsValues(), DSP::kStrings);
    // `|=` calls the function for each kind. With `||`, the first change would leave the other
    // kinds pending.
    changed |= ApplyChangedKind(inputs_.curves, target.GetCurvesValues(), DSP::kCurves);
    changed |= ApplyChangedKind(inputs_.surfaces, target.GetSurfacesValues(), DSP::kSurfaces);
    changed |= ApplyChangedKind(inputs_.customProperties, target.GetCustomPropertiesValues(),
                                DSP::kCustomProperties);
    return changed;
}

// Returns null if the filter needs no update. If `wait` is false and the lock is taken, the
// parameters are still applied, and the other inputs stay pending until the next call.
const DSP::IConstFilterProperties* CAudioPluginInternalsBase::ApplyChangedInputs(bool wait) {
    bool changed = ApplyChangedParams();
    if (Acquire(inputLock_, wait)) {
        changed |= ApplyChangedObjects();
        inputLock_.Unlock();
    }
    DSP::CFilterProperties* const target = variations_.GetTargetProperties();
    // The filter needs the complete set after its sample rate was set, even if no value differs.
    // `UpdateDSPIO` gets here with `wait` set, so the set includes the inputs behind the lock.
    if (!hasFilterAllInputs_) {
        for (int kind = 0; kind < DSP::kPropertyKinds; ++kind) {
            for (int i = 0; i < target->GetDirty(kind).GetCount(); ++i) target->SetDirty(kind, i);
        }
        hasFilterAllInputs_ = changed = true;
    }
    return changed ? target : nullptr;
}

void CAudioPluginInternalsBase::UpdateDSPIO(double sampleRate, DSP::CFilterSetup setup) {
    outputDataSync_.SetSampleRate(sampleRate, Math::CRandomGenerator().GetRandomUnit());
    bypassManager_.SetSampleRate(sampleRate);
    // The defaults must be in place before `SyncFilter` passes the inputs on.
    if (setup.applyDefaults) presets_.ResetToDefaultSettings();
    setup.applyDefaults = false;  // the filter must not reset its inputs again
    filter_->SetSampleRate(sampleRate, setup);
    // Makes the following `SyncFilter` send all inputs, not just the changed ones.
    hasFilterAllInputs_ = false;
    SyncFilter();
    CollectChangedOutputs(true);
    ResetSentCCValues();
}

// May wait for `inputLock_`, in contrast to `ApplyInputsForBlock`.
void CAudioPluginInternalsBase::SyncFilter() {
    if (const DSP::IConstFilterProperties* const changed = ApplyChangedInputs(true)) {
        filter_->SetProperties(*changed);
    }
    variations_.ApplyChanges();
    filter_->UpdateOutputs();
}

// Does not wait for `inputLock_`. Null means that no input has changed, and no variations were
// computed.
DSP::CFilterPropertiesVariations* CAudioPluginInternalsBase::ApplyInputsForBlock(int samplesCount) {
    if (!ApplyChangedInputs(false)) return nullptr;
    variations_.ComputeVariations(samplesCount);
    return &variations_;
}

void CAudioPluginInternalsBase::CountOutputSamples(int samplesCount) {
    // A filter with its own synchronization does not use `outputDataSync_`, so there is nothing to
    // count.
    if (!filter_->GetOutputDataSync()) outputDataSync_.CountSamples(samplesCount);
}

DSP::IOutputDataSync& CAudioPluginInternalsBase::GetOutputDataSync() {
    DSP::IOutputDataSync* const own = filter_->GetOutputDataSync();
    return own ? *own : outputDataSync_;
}

template <class TFactories, class TValues>
void CAudioPluginInternalsBase::CollectKind(TFactories& outputs, const TValues& values,
                                            DSP::IDirtyFlags& dirty) {
    for (int i = 0; i < outputs.GetCount(); ++i) {
        auto& output = outputs.GetStorage()[i];
        // The caller holds `outputLock_`. Outputs that are not dirty keep the value they refer to.
        if (dirty.GetAt(i).IsDirty()) {
            dirty.GetAt(i).ClearDirty();
            output.Refer(values.GetValueAt(i));
        }
        output.NoteCollected();
    }
}

bool CAudioPluginInternalsBase::CollectChangedOutputs(bool wait) {
    // Nothing has been published or cleared at this point, so the next successful call collects
    // the same changes.
    if (!Acquire(outputLock_, wait)) return false;
    filter_->PublishOutputs();
    CollectKind(outputs_.strings, filter_->GetOutputStringsValues(),
                filter_->GetOutputStringsDirty());
    CollectKind(outputs_.curves, filter_->GetOutputCurvesValues(), filter_->GetOutputCurvesDirty());
    CollectKind(outputs_.surfaces, filter_->GetOutputSurfacesValues(),
                filter_->GetOutputSurfacesDirty());
    CollectKind(outputs_.customProperties, filter_->GetOutputCustomPropertiesValues(),
                filter_->GetOutputCustomPropertiesDirty());
    outputLock_.Unlock();
    // Runs after unlocking, so that slow listeners do not keep other threads from the outputs.
    outputs_.ForEach([](auto& output) { output.NotifyCollected(); });
    return true;
}

void CAudioPluginInternalsBase::ResetInputsToDefaults() {
    // While enabled, the model's links could change inputs that have just been reset.
    model_.SetEnabled(false);
    // Without a connected host, only the other inputs are reset. With one, the bypass is reset
    // too.
    if (auto* const params = connections_.GetInputParams()) {
        for (int i = 0; i < params->GetCount(); ++i) {
            params->GetAt(i).SetValue(params->GetAt(i).GetInfo().GetDefault());
        }
    }
    ResetObjectInputsToDefaults();
    model_.SetEnabled(true);  // its links write their targets again
}

void CAudioPluginInternalsBase::ResetObjectInputsToDefaults() {
    inputs_.ForEach([](auto& input) { input.SetValue(GetDefaultValue(input.GetInfo())); });
}

// Changes of the global settings.

void CAudioPluginInternalsBase::OnGlobalInputCCSettingsChanged() {
    // An instance with its own assignments ignores the global ones.
    if (!useDefaultMIDIInput_.GetValue()) return;
    defaultSettings_.GetInputCCSettings(midiController_.GetInputCCSettings());
}

void CAudioPluginInternalsBase::OnGlobalOutputCCSettingsChanged() {
    if (!useDefaultMIDIOutput_.GetValue()) return;
    defaultSettings_.GetOutputCCSettings(midiController_.GetOutputCCSettings());
}

void CAudioPluginInternalsBase::OnGlobalOutputRefreshRateChanged() {
    // Goes to the filter's own synchronization if it has one.
    GetOutputDataSync().SetRefreshRate(defaultSettings_.GetOutputRefreshRate());
}

// MIDI.

void CAudioPluginInternalsBase::ResetSentCCValues() {
    // No controller value is -1, so each enabled output is sent again at the next opportunity.
    for (std::atomic<int>& value : sentCCValues_) value = -1;
}

int CAudioPluginInternalsBase::ConvertOutputValueToCC(int output, double value) const {
    const double position =
        MapValueToCurvePosition(midiController_.GetOutputCCSettings().GetAt(output),
                                filter_->GetOutputParamsInfo().GetAt(output), value);
    // Position 0.5 gives 63.5 + 0.5 = 64. Clamping keeps positions outside 0 to 1 within the range
    // of a MIDI data byte.
    return std::clamp(Core::ToInt(position * 127.0 + 0.5), 0, 127);
}

double CAudioPluginInternalsBase::ConvertCCToInputValue(int input, int controllerValue) const {
    // Controller value 0 is position 0, 127 is position 1, and 64 is about 0.504.
    return MapCurvePositionToValue(midiController_.GetInputCCSettings().GetAt(input),
                                   inputParamsInfo_.GetAt(input), controllerValue * (1.0 / 127.0));
}

bool CAudioPluginInternalsBase::ReceiveMIDIInput(const MIDI::IConstMIDIEvent& event,
                                                 CMIDICCMessage& message) {
    if (GetEventType(event) != MIDI::kControlChange) return false;
    // Events count channels from 0 to 15, settings from 1 to 16, with 0 for any channel. The
    // message is stored even if no input is bound to its controller.
    message.Store(GetEventChannel(event) + 1, GetEventData1(event), GetEventData2(event));
    auto* const params = connections_.GetInputParams();
    const auto& settings = midiController_.GetInputCCSettings().GetStorage();
    // Does not stop at the first match: one controller may move several inputs.
    for (int i = 0; params && i < settings.GetSize(); ++i) {
        const bool isBound =
            settings[i].IsMIDIEnabled() && settings[i].GetType() == 0 &&
            (settings[i].GetChannel() == 0 || settings[i].GetChannel() == message.GetChannel()) &&
            settings[i].GetNumber() == message.GetNumber();
        if (!isBound) continue;
        // No offset here, unlike in `ApplyChangedParams`: the MIDI settings include the bypass.
        DataModel::ICaptureParam& param = params->GetAt(i);
        const double value = ConvertCCToInputValue(i, message.GetValue());
        // If the user is already changing the parameter, do not end that gesture.
        if (param.IsCaptured()) {
            param.SetValue(value);
        } else {
            SetByGesture(param, value);
        }
    }
    return true;
}

bool CAudioPluginInternalsBase::SendMIDIOutput(int output, MIDI::IMIDIEvent& event) {
    const IMIDICCSetting& setting = midiController_.GetOutputCCSettings().GetAt(output);
    if (!setting.IsMIDIEnabled()) return false;
    const int value =
        ConvertOutputValueToCC(output, filter_->GetOutputParamsValues().GetValueAt(output));
    // Small changes often give the same controller value, for instance 64 for the positions 0.5
    // and 0.501, and need no new event.
    if (sentCCValues_[output].exchange(value) == value) return false;
    SetControlChangeStatus(event);
    // Back to the event's channels from 0 to 15. The setting must therefore not have channel 0.
    SetEventChannel(event, setting.GetChannel() - 1);
    SetEventData1(event, setting.GetNumber());
    SetEventData2(event, value);
    event.SetTime(0);
    return true;
}

// The undo history.

void CAudioPluginInternalsBase::UpdateHistoryState() {
    // `SaveHistoryState` may have posted a step that is not saved yet. The next change must not
    // become part of it.
    if (isHistoryStateDue_) {
        // Clears the flag, so that the posted command finds nothing to do when it runs later.
        SaveHistoryStateHere();
    } else {
        history_.RestoreState();
    }
}

void CAudioPluginInternalsBase::SaveHistoryStateHere() {
    // Testing and clearing are one step, so a due state is saved once, even if two threads get
    // here. Several requests before the first command runs become a single step.
    if (isHistoryStateDue_.exchange(false)) history_.SaveState();
}

void CAudioPluginInternalsBase::SaveHistoryState() {
    // Keeps `SetHistoryInvoker` from replacing the invoker while it is in use here.
    const CAutoLock guard(&historyLock_);
    // Set before posting, because the command does nothing without it.
    isHistoryStateDue_ = true;
    if (historyInvoker_) {
        historyInvoker_->InvokeAsync(
            Core::MakeCommand(this, &CAudioPluginInternalsBase::SaveHistoryStateHere));
    } else {
        // Without an invoker, the state is saved at once on the calling thread, which still holds
        // `historyLock_`.
        SaveHistoryStateHere();
    }
}

// `invoker` may be null. When this returns, `SaveHistoryState` no longer uses the previous one.
void CAudioPluginInternalsBase::SetHistoryInvoker(System::IThreadInvoker* invoker) {
    const CAutoLock guard(&historyLock_);
    historyInvoker_ = invoker;
}

}  // namespace Orvel::Audio::Plugin
