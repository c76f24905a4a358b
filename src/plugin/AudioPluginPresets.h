#pragma once

#include "core/CharString.h"
#include "core/Collection.h"
#include "core/system/CriticalSection.h"
#include "core/system/MTEventProvider.h"
#include "plugin/PresetsManager.h"

namespace Orvel::Audio::Plugin {

class CAudioPluginInternalsBase;
class CAudioPluginPresets;
class IAudioPluginDataPath;

/// A preset in a file. Its name is the file's name without the extension.
class CXMLPresetFile : public virtual IPreset {
public:
    /// `index` is the position among all presets, where the factory presets come first.
    void Init(CAudioPluginPresets& presets, int index, const char* path);

    const char* GetName() const override { return name_.GetString(); }
    bool Apply() override;

private:
    CAudioPluginPresets* presets_ = nullptr;
    int index_ = -1;
    Core::CCharString path_;
    Core::CCharString name_;
};

/// A preset that is built into the filter.
class CAudioPluginLegacyPreset : public virtual IPreset {
public:
    void Init(CAudioPluginInternalsBase& internals, int index) {
        internals_ = &internals;
        index_ = index;
    }

    const char* GetName() const override;
    /// Also switches "Bypass" off.
    bool Apply() override;

private:
    CAudioPluginInternalsBase* internals_ = nullptr;
    int index_ = -1;
};

class CAudioPluginLegacyPresets
    : public CoreUtilities::TDynamicCollection<
          CAudioPluginLegacyPreset, IPreset, Containers::IVector<IPreset>,
          Core::TNCDynamicVector<CAudioPluginLegacyPreset, Core::CStepGrowthStrategy>> {
public:
    explicit CAudioPluginLegacyPresets(CAudioPluginInternalsBase& internals);
};

/// The presets of one plug-in instance, and the name of its current program.
///
/// `lock_` protects the name, the index and the lists. It is not held while a preset is applied or
/// an event fires.
class CAudioPluginPresets : public virtual IPresetsManager {
public:
    /// Finds the factory's presets. The first call of `RefreshPresets` finds the user's.
    CAudioPluginPresets(CAudioPluginInternalsBase& internals, const IAudioPluginDataPath& dataPath);

    Containers::IVector<IPreset>& GetFactoryPresets() override { return *factoryPresets_; }
    Containers::IFolder<int>& GetFactoryFolder() override { return factoryFolder_; }
    Containers::IVector<IPreset>& GetUserPresets() override { return userPresets_; }
    Containers::IFolder<int>& GetUserFolder() override { return userFolder_; }
    void RefreshPresets() override;

    std::unique_ptr<char[]> GetCurrentPresetName() const override;
    bool PreviousPreset() override { return ApplyNeighbour(-1); }
    bool NextPreset() override { return ApplyNeighbour(1); }
    Core::IEventProvider& GetCurrentPresetChangedEventProvider() override {
        return currentPresetChanged_;
    }

    bool WritePresetFile(const char* path) override;
    bool ReadPresetFile(const char* path) override;
    bool SaveDefaultPreset() override;
    bool ResetToDefaultSettings() override;
    void ResetDefaultPreset() override;

    /// Makes the preset with this index the current one. The program gets its name.
    void SetCurrentPreset(int index);
    void SetCurrentPresetName(const char* name);
    /// Loads the program from a file. The program gets the name in the file, or a default name. If
    /// the file cannot be read, the program stays unchanged, but `NextPreset` and
    /// `PreviousPreset` continue from this preset.
    bool ApplyPresetFile(int index, const char* path);

private:
    using CFolder = Containers::Folder<int, int>;
    using CPresetFiles =
        CoreUtilities::TDynamicCollection<CXMLPresetFile, IPreset, Containers::IVector<IPreset>>;

    void FindPresets(const char* path, CFolder& folder, CPresetFiles& presets, int firstIndex);
    /// Returns -1 if there is no preset with this name. If there are several, prefers the one that
    /// was applied last.
    int FindPreset(const Core::CCharString& name) const;
    /// Returns the index of the preset after (`step` = 1) or before (-1) the current preset. The
    /// current preset is the one that was applied last or, if the program has since got the name of
    /// another preset, that other preset. The result may be out of range: the caller then continues
    /// at the other end.
    int FindNeighbour(int step) const;
    bool ApplyNeighbour(int step);
    /// `index` is the position among all presets.
    bool ApplyPreset(int index);
    int FindDefaultPreset() const;
    Core::CCharString GetDefaultPresetPath() const;

    CAudioPluginInternalsBase& internals_;
    const IAudioPluginDataPath& dataPath_;
    mutable System::CCriticalSection lock_;
    Core::CCharString currentName_{"Default Settings"};
    int currentIndex_ = -1;  // of the preset that was applied last
    Core::CCharString appliedPreset_;
    /// The program's name after `appliedPreset_` was applied. It may differ from the preset's name,
    /// since a copied file still contains the old name.
    Core::CCharString appliedProgram_;
    System::CMTEventProvider currentPresetChanged_;
    CFolder factoryFolder_{"Factory Presets"};
    std::unique_ptr<Containers::IVector<IPreset>> factoryPresets_;
    CFolder userFolder_{"User Presets"};
    CPresetFiles userPresets_;
};

}  // namespace Orvel::Audio::Plugin
