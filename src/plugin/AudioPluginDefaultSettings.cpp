/*
 * Keeps the user's defaults for controller assignments, skin and output refresh rate in memory,
 * and copies them to and from one XML file. Each direction of assignments has its own lock, the
 * skin path has another, and the rates are atomic. `Initialize` has to run before `Load`, because
 * resetting and reading need the number and the ranges of the parameters. The setters clear
 * `isSaved_`, and `Refresh` does nothing while it is cleared, so that the file cannot replace
 * changes that exist only in memory.
 */
#include "plugin/AudioPluginDefaultSettings.h"

#include "core/Paths.h"
#include "datamodel/objects/ParamInfo.h"
#include "platform/Path.h"
#include "plugin/AudioPluginFilePaths.h"
#include "serialization/ContainerSerializer.h"
#include "serialization/XmlDataObject.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Orvel::Audio::Plugin {

using Core::CAutoLock;

namespace {

// `DeSerialize` reads the refresh rate only from files of this version or later.
constexpr int kVersion = 3;
constexpr const char* kItemName = "item";

}  // namespace

// The caller holds `lock`. Afterwards `ranges` and `settings` have one entry for each parameter,
// in the same order.
void CAudioPluginDefaultSettings::CDirection::SetParams(const IParamsInfo& params) {
    ranges.clear();
    for (int i = 0; i < params.GetCount(); ++i) {
        ranges.push_back({params.GetAt(i).GetMin(), params.GetAt(i).GetMax()});
    }
    settings.SetSize(params.GetCount(), true);
}

void CAudioPluginDefaultSettings::CDirection::Set(
    const Containers::IConstVector<IMIDICCSetting>& source) {
    {
        const CAutoLock guard(&lock);
        CopyMIDICCSettings(source, settings);
    }
    // Notify without the lock: the listeners hold that of `changed` when they read the settings.
    changed.Notify();
}

// Copies under the lock, so that the target cannot receive a mixture of two calls of `Set`.
void CAudioPluginDefaultSettings::CDirection::Get(
    Containers::IVector<IMIDICCSetting>& target) const {
    const CAutoLock guard(&lock);
    CopyMIDICCSettings(settings, target);
}

CAudioPluginDefaultSettings::CAudioPluginDefaultSettings(const IAudioPluginDataPath& dataPath)
    : dataPath_(dataPath),
      skinBaseFolder_(GetModuleDataFolder()),
      skinFile_(dataPath.GetDefaultSkinPath()) {}

void CAudioPluginDefaultSettings::Initialize(const IParamsInfo& inputs,
                                             const IParamsInfo& outputs) {
    {
        const CAutoLock guard(&inputs_.lock);
        inputs_.SetParams(inputs);
    }
    {
        const CAutoLock guard(&outputs_.lock);
        outputs_.SetParams(outputs);
    }
    // Takes both locks itself, one after the other, and reads the ranges that were set above.
    ResetCCSettings();
}

void CAudioPluginDefaultSettings::ResetCCSettings() {
    {
        const CAutoLock guard(&inputs_.lock);
        ResetInputCCSettings(inputs_.settings);
    }
    const CAutoLock guard(&outputs_.lock);
    ResetOutputCCSettings(outputs_.settings);
}

void CAudioPluginDefaultSettings::Reset(Containers::IVector<IMIDICCSetting>& settings,
                                        const CDirection& direction, bool automation, int channel,
                                        int number) {
    // Settings beyond the known parameters stay as they are.
    const int count = std::min(settings.GetCount(), static_cast<int>(direction.ranges.size()));
    for (int i = 0; i < count; ++i) {
        IMIDICCSetting& setting = settings.GetAt(i);
        setting.SetChannel(channel);
        // The setting has a controller now, but MIDI input and output ignore it until it is
        // enabled.
        setting.SetMIDIEnabled(false);
        setting.SetAutomationEnabled(automation);
        setting.SetNumber(number);
        setting.SetMin(direction.ranges[i].min);
        setting.SetMax(direction.ranges[i].max);
        // Starting with controller 1 on channel 1, the setting at index 126 gets controller 127,
        // and the one at index 127 gets controller 0 on channel 2. After channel 16 comes 16 % 16
        // + 1 = 1.
        if (++number == 128) {
            number = 0;
            channel = channel % 16 + 1;
        }
    }
}

void CAudioPluginDefaultSettings::ResetInputCCSettings(
    Containers::IVector<IMIDICCSetting>& settings) const {
    const int count = std::min(settings.GetCount(), static_cast<int>(inputs_.ranges.size()));
    const int anyChannel = 0;
    // Up to 128 inputs have a controller each, so the channel need not matter. With 129, the last
    // one gets controller 0 again, and only channel 2 distinguishes it from the first.
    Reset(settings, inputs_, true, count <= 128 ? anyChannel : 1, 0);
}

void CAudioPluginDefaultSettings::ResetOutputCCSettings(
    Containers::IVector<IMIDICCSetting>& settings) const {
    // Outputs need a real channel from 1 to 16, since they are sent on it.
    Reset(settings, outputs_, false, 1, 1);
}

void CAudioPluginDefaultSettings::SetSkinFile(const char* path) {
    isSaved_ = false;
    const CAutoLock guard(&skinFileLock_);
    skinFile_ = path;
}

std::unique_ptr<char[]> CAudioPluginDefaultSettings::GetSkinFile() const {
    const CAutoLock guard(&skinFileLock_);
    // A copy, because another thread may replace the path as soon as the lock is released.
    return skinFile_.Duplicate();
}

std::unique_ptr<char[]> CAudioPluginDefaultSettings::GetDefaultSkinFile() const {
    return Core::CCharString(dataPath_.GetDefaultSkinPath()).Duplicate();
}

double CAudioPluginDefaultSettings::GetValidRefreshRate(double rate) const {
    // The period in samples must fit into an int, even at 768 kHz.
    constexpr double kLowest = 768000.0 / std::numeric_limits<int>::max();
    // The lowest rate is about 0.00036 Hz. Zero is let through because it has a meaning of its
    // own. Negative rates and NaN fail the comparison, and infinity fails the second test.
    if (rate == 0.0 || (rate >= kLowest && std::isfinite(rate))) return rate;
    return defaultOutputRefreshRate_;
}

void CAudioPluginDefaultSettings::SetOutputRefreshRate(double rate) {
    isSaved_ = false;
    const double valid = GetValidRefreshRate(rate);
    // Compares the corrected rates: an invalid rate fires no event if the default is in use
    // already.
    if (outputRefreshRate_.exchange(valid) != valid) outputRefreshRateChanged_.Notify();
}

bool CAudioPluginDefaultSettings::Save() {
    if (!*dataPath_.GetGlobalSettingsFilePath()) return false;
    Serialization::CXmlDataObject document("GlobalSettings");
    // Set before the values are read: if another thread changes a setting during the writing, it
    // clears the flag again, and the change still counts as unsaved.
    isSaved_ = true;
    Serialize(document);
    if (!document.Save(dataPath_.GetGlobalSettingsFilePath())) isSaved_ = false;
    return isSaved_;
}

void CAudioPluginDefaultSettings::Load() {
    if (!*dataPath_.GetGlobalSettingsFilePath()) return;
    // The defaults come first, so that they remain if the file cannot be loaded.
    SetSkinFile(dataPath_.GetDefaultSkinPath());
    ResetCCSettings();
    outputRefreshRate_ = defaultOutputRefreshRate_.load();
    Serialization::CXmlDataObject document("");
    if (document.Load(dataPath_.GetGlobalSettingsFilePath())) DeSerialize(document);
    isSaved_ = true;
}

void CAudioPluginDefaultSettings::Refresh() {
    Serialization::CXmlDataObject document("");
    if (!isSaved_ || !document.Load(dataPath_.GetGlobalSettingsFilePath())) return;
    DeSerialize(document);
    // `DeSerialize` has cleared the flag by calling `SetSkinFile`, although the settings come from
    // the file.
    isSaved_ = true;
    // The events fire even if the values are the same as before. No lock is held here.
    inputs_.changed.Notify();
    outputs_.changed.Notify();
    outputRefreshRateChanged_.Notify();
}

bool CAudioPluginDefaultSettings::Serialize(Serialization::IWriteDataStream& stream) const {
    const auto writeSettings = [&](const char* name, const CDirection& direction) {
        const CAutoLock guard(&direction.lock);
        return stream.WriteObject(
            name, Serialization::TVectorSerializer(direction.settings.GetStorage(), kItemName));
    };
    // Only this copy becomes relative to the module's data folder; `skinFile_` keeps its full
    // path.
    Core::CCharString skinFile = GetSkinFile().get();
    CoreUtilities::MakeRelativePath(skinFile, skinBaseFolder_.GetString());

    bool written = stream.WriteInt("version", kVersion);
    // `&=` goes on writing after a failure, where `&&` would leave out the remaining settings.
    written &= stream.WriteString("skinFile", skinFile.GetString());
    written &= writeSettings("inputCCSettings", inputs_);
    written &= writeSettings("outputCCSettings", outputs_);
    written &= stream.WriteDouble("outputRefreshRate", outputRefreshRate_);
    return written;
}

bool CAudioPluginDefaultSettings::DeSerialize(const Serialization::IReadDataStream& stream) {
    const auto readSettings = [&](const char* name, CDirection& direction) {
        const CAutoLock guard(&direction.lock);
        Serialization::TVectorDeSerializer settings(direction.settings.GetStorage(), kItemName);
        return stream.ReadObject(name, settings);
    };
    int version = 0;
    bool read = stream.ReadInt("version", version);
    Core::CCharString skinFile;
    if (ReadText(stream, "skinFile", skinFile)) {
        // An empty path stays empty instead of being combined with the base folder.
        if (skinFile.GetLength() > 0) {
            skinFile = Platform::FromNativePath(skinFile.GetString()).c_str();
            CoreUtilities::MakeAbsolutePath(skinFile, skinBaseFolder_.GetString());
        }
        SetSkinFile(skinFile.GetString());
    } else {
        read = false;
    }
    read &= readSettings("inputCCSettings", inputs_);
    read &= readSettings("outputCCSettings", outputs_);

    double rate = defaultOutputRefreshRate_;
    // A file of version 2 gives the default rate. From version 3 on, the current rate is the
    // starting value for reading.
    if (version >= kVersion) {
        rate = outputRefreshRate_;
        read &= stream.ReadDouble("outputRefreshRate", rate);
    }
    // The file may contain any number, so it is checked like a rate from a caller. No event fires
    // here; `Refresh` does that.
    outputRefreshRate_ = GetValidRefreshRate(rate);
    return read;
}

}  // namespace Orvel::Audio::Plugin
