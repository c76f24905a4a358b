/*
 * Writes a program to a stream piece by piece and restores it in an order that keeps links from
 * spoiling loaded values. Small serializers handle numeric parameters and object inputs, and the
 * two member functions at the end combine them with the preset name, the MIDI settings, the model
 * and the editor. Loading first disables the models, then sets the inputs, then reads the model
 * and puts back parameters that its links changed. Missing parameters and flags fall back to
 * defaults, so a short stream still gives a complete program.
 */
#include "core/CharString.h"
#include "plugin/AudioPluginDefaultSettings.h"
#include "plugin/AudioPluginInternalsBase.h"
#include "plugin/PluginGUI.h"
#include "serialization/ContainerSerializer.h"
#include "serialization/MemDataObject.h"
#include "serialization/TypeSerializer.h"

#include <vector>

// Saves and loads the program, for presets, the host's projects and the undo history.

namespace Orvel::Audio::Plugin {

using Serialization::GetItemName;
using Serialization::IReadDataStream;
using Serialization::IWriteDataStream;

namespace {

// Streams with a lower number, or with none, which counts as 0, get default object inputs instead
// of stored ones. Raising this number therefore resets the texts, curves, surfaces and custom
// properties of programs saved before.
constexpr int kVersion = 3;
constexpr const char* kSetting = "setting";

// Values are matched to parameters by index alone. Inserting or reordering parameters would give
// the values of old programs to the wrong ones.
class CInputParamsSerializer : public virtual Serialization::ISerializable {
public:
    explicit CInputParamsSerializer(Containers::IVector<DataModel::ICaptureParam>& params)
        : params_(params) {}

    bool Serialize(IWriteDataStream& stream) const override {
        // Without parameters not even the count is written, so reading such an object returns
        // false. That is harmless, since there is nothing to reset.
        if (params_.GetCount() == 0) return true;
        bool written = stream.WriteInt("count", params_.GetCount());
        for (int i = 0; i < params_.GetCount(); ++i) {
            // The operator does not short-circuit: after a failed write the remaining values are
            // still written, and the result stays false.
            written &=
                stream.WriteDouble(GetItemName("p", i).GetString(), params_.GetAt(i).GetValue());
        }
        return written;
    }

    /// Each change is a gesture, so that the host records it.
    bool DeSerialize(const IReadDataStream& stream) override {
        for (int i = 0; i < params_.GetCount(); ++i) {
            // The default stays in place if the stream lacks the value. With 5 parameters and a
            // stream that has 3, the last two go to their defaults instead of keeping values of
            // the previous program.
            double value = params_.GetAt(i).GetInfo().GetDefault();
            stream.ReadDouble(GetItemName("p", i).GetString(), value);
            SetByGesture(params_.GetAt(i), value);
        }
        // The number itself is not compared with anything. Its presence tells `ReadOrReset` that
        // the object was really stored.
        int count;
        return stream.ReadInt("count", count);
    }

private:
    Containers::IVector<DataModel::ICaptureParam>& params_;
};

// The inputs that are not numbers: texts are stored directly, and curves, surfaces and custom
// properties together with their class.

bool WriteInput(IWriteDataStream& stream, int index, const char* text) {
    return stream.WriteString(GetItemName("s", index).GetString(), text);
}
// The pointer type that an input's `GetValue` returns selects between this overload and the one
// for texts.
bool WriteInput(IWriteDataStream& stream, int index,
                const Serialization::ITypeSerializable* object) {
    return stream.WriteObject(GetItemName("obj", index).GetString(),
                              Serialization::CTypeSerializer(object));
}

/// Returns null if the input is missing, or was stored as null.
std::unique_ptr<char[]> ReadInput(const IReadDataStream& stream, int index, const char*) {
    // The array that `ReadString` hands over belongs to the caller, hence the `unique_ptr`.
    char* text = nullptr;
    stream.ReadString(GetItemName("s", index).GetString(), &text);
    return std::unique_ptr<char[]>(text);
}
// The last argument is not read. Its type selects the overload and determines `T`.
template <class T>
std::unique_ptr<T> ReadInput(const IReadDataStream& stream, int index, const T*) {
    Serialization::TRuntimeDeSerializer<T> object;
    stream.ReadObject(GetItemName("obj", index).GetString(), object);
    return object.TakeObject();
}

/// Writes the texts, curves, surfaces or custom properties.
template <class TFactories>
class TInputObjectsSerializer : public virtual Serialization::ISerialize {
public:
    explicit TInputObjectsSerializer(const TFactories& inputs) : inputs_(inputs) {}

    bool Serialize(IWriteDataStream& stream) const override {
        if (inputs_.GetCount() == 0) return true;
        bool written = stream.WriteInt("count", inputs_.GetCount());
        for (int i = 0; i < inputs_.GetCount(); ++i) {
            written &= WriteInput(stream, i, inputs_.GetAt(i).GetValue().get());
        }
        return written;
    }

private:
    const TFactories& inputs_;
};

// Counterpart of `TInputObjectsSerializer`. It sets each input, either to the stored value or to
// its default.
template <class TFactories>
class TInputObjectsDeSerializer : public virtual Serialization::IDeSerialize {
public:
    explicit TInputObjectsDeSerializer(TFactories& inputs) : inputs_(inputs) {}

    bool DeSerialize(const IReadDataStream& stream) override {
        for (int i = 0; i < inputs_.GetCount(); ++i) {
            auto& input = inputs_.GetStorage()[i];
            using TPointer = decltype(input.GetValue().get());
            // `TPointer()` is a null pointer that passes just the type to `ReadInput`.
            if (const auto value = ReadInput(stream, i, TPointer())) {
                if constexpr (std::is_same_v<TPointer, char*>) {
                    input.SetValue(value.get());
                } else {
                    input.SetValue(*value);
                }
            } else {
                // An input that was stored as null also ends up here, so it comes back as its
                // default and not as null.
                input.SetValue(GetDefaultValue(input.GetInfo()));
            }
        }
        int count;
        return stream.ReadInt("count", count);
    }

private:
    TFactories& inputs_;
};

/// Reads the object. If it is missing or incomplete, resets it by reading an empty stream.
void ReadOrReset(const IReadDataStream& stream, const char* name,
                 Serialization::IDeSerialize& object) {
    // Every read from the empty stream fails, so the object sets its defaults. This also replaces
    // values that were already read before the failure.
    if (!stream.ReadObject(name, object)) object.DeSerialize(Serialization::CMemDataObject());
}

}  // namespace

// A failure does not stop the remaining parts from being written, but makes the result false.
bool CAudioPluginInternalsBase::Serialize(IWriteDataStream& stream) const {
    bool written = stream.WriteInt("version", kVersion);
    written &= stream.WriteString("progName", presets_.GetCurrentPresetName().get());

    const auto writeSettings = [&](bool useDefault, const char* flag, const char* name,
                                   const auto& settings) {
        written &= stream.WriteBool(flag, useDefault);
        // The settings are left out when the defaults are in use. On loading, the program then
        // takes the defaults valid at that time, not those from when it was saved.
        if (useDefault) return;
        written &= stream.WriteObject(
            name, Serialization::TVectorSerializer(settings.GetStorage(), kSetting));
    };
    writeSettings(useDefaultMIDIInput_.GetValue(), "MIDIInputDefault", "MIDIInputSettings",
                  midiController_.GetInputCCSettings());
    writeSettings(useDefaultMIDIOutput_.GetValue(), "MIDIOutputDefault", "MIDIOutputSettings",
                  midiController_.GetOutputCCSettings());

    if (auto* const params = connections_.GetInputParams()) {
        written &= stream.WriteObject("inputParams", CInputParamsSerializer(*params));
    }
    written &= stream.WriteObject("inputStrings", TInputObjectsSerializer(inputs_.strings));
    written &= stream.WriteObject("inputCurves", TInputObjectsSerializer(inputs_.curves));
    written &= stream.WriteObject("inputSurfaces", TInputObjectsSerializer(inputs_.surfaces));
    written &= stream.WriteObject("inputCustomProperties",
                                  TInputObjectsSerializer(inputs_.customProperties));
    written &= stream.WriteObject("model", model_);
    if (gui_) written &= stream.WriteObject("GUI", *gui_);
    return written;
}

// The steps depend on each other: links must be off before parameters change, and the parameters
// must be complete before the model is read. Returns true even if parts are missing.
bool CAudioPluginInternalsBase::DeSerialize(const IReadDataStream& stream) {
    ResetSentCCValues();
    model_.SetEnabled(false);
    if (gui_) gui_->DisableSkinModel();
    int version = 0;
    stream.ReadInt("version", version);
    Core::CCharString name("Default");
    ReadText(stream, "progName", name);
    presets_.SetCurrentPresetName(name.GetString());

    const auto readSettings = [&](auto& useDefault, const char* flag, const char* settingsName,
                                  auto& settings) {
        // A missing flag means that the defaults are used.
        bool isDefault = true;
        stream.ReadBool(flag, isDefault);
        useDefault.SetValue(isDefault);
        if (isDefault) return;
        Serialization::TVectorDeSerializer reader(settings.GetStorage(), kSetting);
        stream.ReadObject(settingsName, reader);
    };
    // The defaults go in first. If the flag says so they simply stay, otherwise the stored
    // settings are read over them.
    defaultSettings_.GetInputCCSettings(midiController_.GetInputCCSettings());
    readSettings(useDefaultMIDIInput_, "MIDIInputDefault", "MIDIInputSettings",
                 midiController_.GetInputCCSettings());
    defaultSettings_.GetOutputCCSettings(midiController_.GetOutputCCSettings());
    readSettings(useDefaultMIDIOutput_, "MIDIOutputDefault", "MIDIOutputSettings",
                 midiController_.GetOutputCCSettings());

    auto* const params = connections_.GetInputParams();
    if (params) {
        CInputParamsSerializer reader(*params);
        ReadOrReset(stream, "inputParams", reader);
    }
    if (version < kVersion) {
        ResetObjectInputsToDefaults();
    } else {
        const auto read = [&](const char* kind, auto& inputs) {
            TInputObjectsDeSerializer reader(inputs);
            stream.ReadObject(kind, reader);
        };
        read("inputStrings", inputs_.strings);
        read("inputCurves", inputs_.curves);
        read("inputSurfaces", inputs_.surfaces);
        read("inputCustomProperties", inputs_.customProperties);
    }
    // Remembers the parameters as loaded, before the model's links can touch them. Without a model
    // the list stays empty, and the loop after reading does nothing.
    std::vector<double> values;
    if (params && model_.GetModel()) {
        for (int i = 0; i < params->GetCount(); ++i) values.push_back(params->GetAt(i).GetValue());
    }
    ReadOrReset(stream, "model", model_);
    // The model's links are active now, and may have overwritten parameters of the program.
    for (std::size_t i = 0; i < values.size(); ++i) {
        // If parameter 2 was loaded as 0.5 and a link moved it to 0.7, this sets 0.5 again.
        // Unchanged parameters are skipped, so the host gets no needless gestures.
        if (params->GetAt(i).GetValue() != values[i]) SetByGesture(params->GetAt(i), values[i]);
    }
    if (gui_) {
        ReadOrReset(stream, "GUI", *gui_);
        gui_->Reserved();
    }
    // This concerns the plug-in's own model. The skin's model is enabled by the editor, after it
    // has applied its part of the state.
    model_.SetEnabled(true);
    return true;
}

}  // namespace Orvel::Audio::Plugin
