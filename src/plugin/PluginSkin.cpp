/*
 * Connects a plug-in to a skin: it gives the skin's model named objects, such as "dsp.input0" or
 * "midi.input0.channel", which stand for the plug-in's parameters, curves, texts, surfaces and
 * MIDI settings. Loading parses the skin twice. After the first pass, the model's exposure tells
 * which names are in use, and proxies are created just for those; the second pass then finds them
 * in place. The model owns whatever is created here, so the order in which it receives the objects
 * matters throughout.
 */
#include "plugin/PluginSkin.h"

#include "SkinEngine/ModelSharing.h"
#include "SkinEngine/PublishProperty.h"
#include "SkinEngine/SkinModelFactory.h"
#include "core/TextUtilities.h"
#include "datamodel/capture/CaptureObjectTimerProxy.h"
#include "datamodel/capture/CaptureParamTimerProxy.h"
#include "datamodel/objects/ProductInfo.h"
#include "dsp/ProcessInfo.h"
#include "plugin/GUIConnections.h"
#include "plugin/MIDIController.h"

#include <algorithm>
#include <initializer_list>
#include <memory>
#include <string>

namespace Orvel::Audio::Plugin {

using namespace DataModel;
using namespace DataModel::Objects;
using CoreUtilities::Join;
using CoreUtilities::TDestroyAdapter;
using SkinEngine::CPropertyInfo;
using SkinEngine::MakePropertyName;

namespace {

/// A value of a MIDI setting. `written` is notified only if the model changes the value, not if a
/// program or the global settings do.
class CSettingProxy : public CCaptureParamTimerProxy {
public:
    CSettingProxy(ICaptureParam& source, System::ITimerProvider& timers, Core::INotify* written)
        : CCaptureParamTimerProxy(source, timers), written_(written) {}

    void SetValue(double value) override {
        // Compares the values that the proxy reports before and after the write, not the argument.
        // So a write that has no effect on the reported value does not count as a change.
        const double old = GetValue();
        CCaptureParamTimerProxy::SetValue(value);
        if (written_ && GetValue() != old) written_->Notify();
    }

private:
    Core::INotify* const written_;
};

/// Adds the plug-in's objects to a model. These objects may change on any thread, so the model gets
/// proxies, which are updated by the model's own timers.
///
/// The model destroys its objects in the order in which it got them. So it must get the listeners
/// of a proxy first, then the proxy's switch ("paused"), then the proxy itself, and last the
/// wrapper that the proxy reads.
class CPublisher {
public:
    // The model must already have its timer provider, because the proxies created later are all
    // driven by it.
    CPublisher(SkinEngine::ISkinModel& model, const SkinEngine::CSkinModelExposure* used,
               const CPluginModelListeners& listeners)
        : target_{model, used}, timers_(*model.GetTimerProvider()), listeners_(listeners) {}

    /// Adds "dsp.input0" and so on, with the switches "dsp.input0.paused" and so on.
    template <class TProxy, class TValues>
    void PublishValues(const char* pattern, TValues* values) {
        // A null list publishes nothing, so callers can pass on whatever the connections return.
        for (int i = 0; values && i < values->GetCount(); ++i) {
            Core::CCharString name;
            name.Format(pattern, i);
            PublishValue<TProxy>(name.GetString(), values->GetAt(i));
        }
    }

    void PublishLastMessage(IConstMIDICCMessage& source) {
        constexpr const char* kName = "midi.last_message";
        auto message = std::make_unique<CConstMIDICCMessageTimerProxy>(source, timers_);
        auto object = std::make_unique<Runtime::CDynamicObject>();
        // The object only refers to the proxy here. The proxy itself is handed to the model at the
        // end of this function.
        object->AddInterface<Core::IRefreshTime>(message.get());
        target_.model.GetObjectsDictionary().AddObject(kName, object.release(), Core::kOwned);

        // Both properties are refreshed by the proxy's event, not by that of the source, which may
        // fire on another thread. They get no setter, since a received message can only be read.
        const COwnerEvents events{&message->GetChangedEventProvider()};
        PublishProperty(
            target_, kName, "channel",
            {.type = kInteger, .min = 1, .max = 16, .defaultValue = 1, .name = "Channel"},
            message.get(), &IConstMIDICCMessage::GetChannel, nullptr, events);
        PublishProperty(target_, kName, "cc",
                        {.type = kInteger, .max = 127, .defaultValue = 0, .name = "CC"},
                        message.get(), &IConstMIDICCMessage::GetNumber, nullptr, events);
        // This must come last: the object and both properties hold plain pointers to the proxy.
        // Moving the `unique_ptr` does not move the proxy, so these pointers stay valid.
        KeepAlive(std::move(message));
    }

    /// Adds "midi.input0.channel" and so on. Each setting belongs to the parameter with the same
    /// index.
    template <class TParams>
    void PublishSettings(const char* pattern, Containers::IVector<IMIDICCSetting>& settings,
                         TParams* params, Core::INotify* listener) {
        // Without parameters there is nothing to describe the settings, so none are published.
        // With 4 settings and 3 parameters, only the indices 0 to 2 are.
        const int count = params ? std::min(settings.GetCount(), params->GetCount()) : 0;
        for (int i = 0; i < count; ++i) {
            Core::CCharString id;
            id.Format(pattern, i);
            PublishSetting(id.GetString(), settings.GetAt(i), params->GetAt(i).GetInfo(), listener);
        }
    }

private:
    template <class TProxy, class TValue>
    void PublishValue(const char* name, TValue& value) {
        constexpr const char* kPaused = "paused";
        // The null pointer only passes the proxy's type, as no proxy exists yet.
        const unsigned flags =
            SkinEngine::GetUsedFlags(target_.used, name, static_cast<TProxy*>(nullptr));
        // The switch is checked separately, because a skin may use "dsp.input0.paused" without
        // using "dsp.input0". If it uses neither, no proxy is created.
        if (flags == 0 && target_.GetParamFlags(MakePropertyName(name, kPaused)) == 0) return;

        auto proxy = std::make_unique<TProxy>(value, timers_);
        // Decided at compile time for each kind of proxy: those that are not an `ICapture` get no
        // listeners.
        if constexpr (std::convertible_to<TProxy*, Core::ICapture*>) {
            // A button reports its changes to the `value` listener but not to the `state`
            // listener. `Listen` skips the null.
            Listen(*proxy, {listeners_.value, IsButton(*proxy) ? nullptr : listeners_.state});
        }
        // Added before the proxy is handed over, since the switch calls the proxy's methods and
        // has to be destroyed first.
        PublishProperty(target_, name, kPaused, {.type = kBoolean, .defaultValue = 0}, proxy.get(),
                        &TProxy::IsPaused, &TProxy::SetPaused);
        if (flags == 0) {
            // The proxy must still live as long as its switch, but it does not appear under its
            // own name.
            KeepAlive(std::move(proxy));  // the model only uses its switch
        } else {
            target_.model.AddObject(name, {proxy.release(), Core::kOwned}, flags);
        }
    }

    template <class TProxy>
    static bool IsButton(const TProxy& value) {
        // Curves, texts and surfaces have descriptors of other types, so the check must not even
        // be compiled for them.
        if constexpr (std::convertible_to<TProxy*, IConstCaptureParam*>) {
            return value.GetInfo().GetType() == kTwoState;
        }
        return false;
    }

    // Turns each used value of the setting into a parameter of its own. A wrapper presents a
    // getter and a setter as a parameter, and a proxy brings it to the model's timers. A write by
    // the model takes the opposite way, through the proxy and the wrapper into the setting.
    void PublishSetting(const char* id, IMIDICCSetting& setting, const IConstParamInfo& param,
                        Core::INotify* listener) {
        // Takes `info` by value, since it changes the name in it.
        const auto publish = [&](const char* key, const char* name, CParamInfo info, auto getter,
                                 auto setter) {
            const Core::CCharString publishedName = MakePropertyName(id, key);
            const unsigned flags = target_.GetParamFlags(publishedName);
            if (flags == 0) return;
            // The suffix brings its own space: for a parameter "Gain", the key "channel" is shown
            // as "Gain Channel".
            info.SetName(Join({param.GetName(), name}).GetString());
            // A setting has one event for all its values. So a change of the channel also reaches
            // the wrappers of the other keys.
            auto wrapper = CreateCaptureValueWrapper<System::CMTEventProvider>(
                &setting, info, getter, setter, {&setting.GetChangedEventProvider()});
            auto proxy = std::make_unique<CSettingProxy>(*wrapper, timers_, listener);
            Listen(*proxy, {listeners_.value, listeners_.state});
            target_.model.AddParam(publishedName.GetString(), proxy.release(), flags, Core::kOwned);
            // The proxy holds a reference to the wrapper, so the wrapper must be handed over after
            // it.
            KeepAlive(std::move(wrapper));
        };
        // The name given here is temporary, because `publish` replaces it.
        const auto describe = [](const CPropertyInfo& info) { return info.MakeDescriptor("", 0); };
        // Unlike the channel of the last message, this one can be 0, which accepts any channel.
        publish("channel", " Channel",
                describe({.type = kInteger, .max = 16, .defaultValue = 0, .format = "%.0f"}),
                &IMIDICCSetting::GetChannel, &IMIDICCSetting::SetChannel);
        publish("cc", " CC",
                describe({.type = kInteger, .max = 127, .defaultValue = 65, .format = "%.0f"}),
                &IMIDICCSetting::GetNumber, &IMIDICCSetting::SetNumber);
        // The limits have the parameter's unit, so they start from a copy of its descriptor
        // instead of a new one.
        publish("min", " min", CParamInfo(param), &IMIDICCSetting::GetMin, &IMIDICCSetting::SetMin);
        publish("max", " max", CParamInfo(param), &IMIDICCSetting::GetMax, &IMIDICCSetting::SetMax);
        publish("enabled", " Enabled",
                describe({.type = kBoolean, .defaultValue = 0, .names = "Off;On"}),
                &IMIDICCSetting::IsMIDIEnabled, &IMIDICCSetting::SetMIDIEnabled);
    }

    // Connects the listeners to the proxy's event, not to the source's. Call this before the proxy
    // is given to the model, so that the connections are destroyed while the proxy still exists.
    void Listen(Core::IValueChangedEventProvider& value,
                std::initializer_list<Core::INotify*> listeners) {
        for (Core::INotify* const listener : listeners) {
            if (!listener) continue;
            KeepAlive(std::make_unique<CoreUtilities::CCallbackHelper>(
                &value.GetValueChangedEventProvider(), listener));
        }
    }

    // Gives the model an object that it need not know by name, just to destroy it in its turn. Raw
    // pointers to the object stay valid until then.
    template <class T>
    void KeepAlive(std::unique_ptr<T> object) {
        TDestroyAdapter<T>::AttachTo(target_.model, object.release());
    }

    const SkinEngine::CPropertyTarget target_;
    System::ITimerProvider& timers_;
    const CPluginModelListeners listeners_;
};

}  // namespace

// Describes the plug-in to the skin as text variables, so that a skin can adapt to the number of
// channels or parameters. If the connections lack a part, its variables are not set at all, rather
// than set to 0.
void DefinePluginSkinVariables(const IPluginGUIConnections& connections,
                               Containers::INamedAttributes& variables) {
    const auto defineCount = [&](const char* name, const auto& objects) {
        variables.SetValue(name, std::to_string(objects.GetCount()).c_str());
    };
    if (const auto* const info = connections.GetProcessInfo()) {
        defineCount("PLUGIN_AUDIO_INPUTS_COUNT", info->GetInputsInfo());
        defineCount("PLUGIN_AUDIO_OUTPUTS_COUNT", info->GetOutputsInfo());
    }
    if (const auto* const info = connections.GetProductInfo()) {
        variables.SetValue("PLUGIN_NAME", info->GetName());
    }
    if (const auto* const params = connections.GetInputParams()) {
        defineCount("PLUGIN_INPUT_PARAMS_COUNT", *params);
    }
    if (const auto* const params = connections.GetOutputParams()) {
        defineCount("PLUGIN_OUTPUT_PARAMS_COUNT", *params);
    }
}

// The proxies keep referring to the objects behind `connections`, so these must outlive the
// model's contents. Null lists are skipped.
void PublishPluginModel(const IPluginGUIConnections& connections, SkinEngine::ISkinModel& model,
                        const SkinEngine::CSkinModelExposure* used,
                        const CPluginModelListeners& listeners) {
    using TFunction = const Math::IFunction&;
    using TBinaryFunction = const Math::IBinaryFunction&;
    // The publisher can be local, because it passes all that it creates to the model.
    CPublisher publisher(model, used, listeners);
    publisher.PublishValues<CCaptureParamTimerProxy>("dsp.input%d", connections.GetInputParams());
    publisher.PublishValues<CConstCaptureParamTimerProxy>("dsp.output%d",
                                                          connections.GetOutputParams());
    publisher.PublishValues<TCaptureObjectTimerProxy<TFunction, IConstCurveInfo>>(
        "dsp.input_curve%d", connections.GetInputCurves());
    publisher.PublishValues<TConstCaptureObjectTimerProxy<TFunction, IConstCurveInfo>>(
        "dsp.output_curve%d", connections.GetOutputCurves());
    publisher.PublishValues<TCaptureObjectTimerProxy<const char*, IConstStringInfo>>(
        "dsp.input_string%d", connections.GetInputStrings());
    publisher.PublishValues<TConstCaptureObjectTimerProxy<const char*, IConstStringInfo>>(
        "dsp.output_string%d", connections.GetOutputStrings());
    publisher.PublishValues<TCaptureObjectTimerProxy<TBinaryFunction, IConstSurfaceInfo>>(
        "dsp.input_surface%d", connections.GetInputSurfaces());
    publisher.PublishValues<TConstCaptureObjectTimerProxy<TBinaryFunction, IConstSurfaceInfo>>(
        "dsp.output_surface%d", connections.GetOutputSurfaces());

    IMIDIController* const midi = connections.GetMIDIController();
    // Without a MIDI controller, the model only gets the "dsp" objects.
    if (!midi) return;
    publisher.PublishLastMessage(midi->GetLastCCMessage());
    // Inputs and outputs have separate listeners, so the caller can tell which group of settings
    // the skin has changed.
    publisher.PublishSettings("midi.input%d", midi->GetInputCCSettings(),
                              connections.GetInputParams(), listeners.inputSettings);
    publisher.PublishSettings("midi.output%d", midi->GetOutputCCSettings(),
                              connections.GetOutputParams(), listeners.outputSettings);
}

// The order of the steps is essential. The variables must be set before the first pass can use
// them, the exposure is read only after that pass, and the objects must be in the model before the
// second pass looks for them. `other` may be null.
bool LoadPluginSkin(const char* path, SkinEngine::ISkinModel& model,
                    const IPluginGUIConnections& connections, Core::IMessageLog* log,
                    const CPluginModelListeners& listeners, SkinEngine::ISkinModel* other) {
    SkinEngine::CSkinParser parser(log);
    SkinEngine::CSkinModelFactory factory(log, parser, model);
    DefinePluginSkinVariables(connections, factory.GetPredefinedVariables());
    // If the first pass fails, nothing has been published yet.
    if (!factory.PreParseModel(path)) return false;
    PublishPluginModel(connections, model, &model.GetExposure(), listeners);
    if (other) PublishModelObjects(model, *other, &model.GetExposure());
    return factory.ParseModel(path);
}

}  // namespace Orvel::Audio::Plugin
