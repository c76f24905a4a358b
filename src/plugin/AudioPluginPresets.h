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

/// A program in a file of its own, which names it.
class CXMLPresetFile : public virtual IPreset {
public:
    /// The index is that of the preset among all presets, the factory's first.
    void Init(CAudioPluginPresets& presets, int index, const char* path);

    const char* GetName() const override { return name_.GetString(); }
    bool Apply(CProgramLock lock) override;

private:
    CAudioPluginPresets* presets_ = nullptr;
    int index_ = -1;
    Core::CCharString path_;
    Core::CCharString name_;
};

/// A program that is built into the filter.
class CAudioPluginLegacyPreset : public virtual IPreset {
public:
    void Init(CAudioPluginInternalsBase& internals, int index) {
        internals_ = &internals;
        index_ = index;
    }

    const char* GetName() const override;
    /// Switches "Bypass" off in any case.
    bool Apply(CProgramLock lock) override;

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
/// The lock guards name, index and lists. It is never held while a preset is applied or an event is
/// raised.
class CAudioPluginPresets : public virtual IPresetsManager {
public:
    /// Finds the factory's presets; the user's come with the first `RefreshPresets`.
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

    /// The program takes the preset's name.
    void SetCurrentPreset(int index);
    void SetCurrentPresetName(const char* name);
    /// Makes the file the current program, under the name of the preset until the file gives its
    /// own. From a file that cannot be read only the index is taken.
    bool ApplyPresetFile(int index, const char* path, CProgramLock lock);

private:
    using CFolder = Containers::Folder<int, int>;
    using CPresetFiles =
        CoreUtilities::TDynamicCollection<CXMLPresetFile, IPreset, Containers::IVector<IPreset>>;

    void FindPresets(const char* path, CFolder& folder, CPresetFiles& presets, int firstIndex);
    /// The one that was applied last, or the one whose name the program has got since.
    int FindCurrentPreset() const;
    bool ApplyNeighbour(int step);
    /// The index counts among all presets.
    bool ApplyPreset(int index);
    int FindDefaultPreset() const;
    Core::CCharString GetDefaultPresetPath() const;

    CAudioPluginInternalsBase& internals_;
    const IAudioPluginDataPath& dataPath_;
    mutable System::CCriticalSection lock_;
    Core::CCharString currentName_{"Default Settings"};
    int currentIndex_ = -1;  // of the preset that was applied last
    Core::CCharString appliedPreset_;
    /// What the program was called then: a copied file holds the name of another preset.
    Core::CCharString appliedProgram_;
    System::CMTEventProvider currentPresetChanged_;
    CFolder factoryFolder_{"Factory Presets"};
    std::unique_ptr<Containers::IVector<IPreset>> factoryPresets_;
    CFolder userFolder_{"User Presets"};
    CPresetFiles userPresets_;
};

}  // namespace Orvel::Audio::Plugin
