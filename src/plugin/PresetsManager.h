#pragma once

#include "core/Folder.h"

#include <memory>

namespace Orvel::Core {
class IEventProvider;
}

namespace Orvel::Audio::Plugin {

class IPreset {
public:
    virtual ~IPreset() = default;

    virtual const char* GetName() const = 0;
    /// Makes the preset the current program. If it cannot be read, returns false and leaves the
    /// program unchanged.
    virtual bool Apply() = 0;
};

/// The presets of one plug-in instance, in two lists: those of the factory, and those of the user.
/// The folders arrange each list as a tree: their items are indexes into the list.
///
/// The user's list and its presets are valid until the next refresh. Saving a preset also refreshes
/// the list.
class IPresetsManager {
public:
    virtual ~IPresetsManager() = default;

    virtual Containers::IVector<IPreset>& GetFactoryPresets() = 0;
    virtual Containers::IFolder<int>& GetFactoryFolder() = 0;
    virtual Containers::IVector<IPreset>& GetUserPresets() = 0;
    virtual Containers::IFolder<int>& GetUserFolder() = 0;
    virtual void RefreshPresets() = 0;

    virtual std::unique_ptr<char[]> GetCurrentPresetName() const = 0;
    /// Applies the previous or the next preset. Returns false if that preset cannot be read. Even
    /// then, the next call continues from that preset.
    virtual bool PreviousPreset() = 0;
    virtual bool NextPreset() = 0;
    virtual Core::IEventProvider& GetCurrentPresetChangedEventProvider() = 0;

    virtual bool WritePresetFile(const char* path) = 0;
    virtual bool ReadPresetFile(const char* path) = 0;
    virtual bool SaveDefaultPreset() = 0;
    virtual bool ResetToDefaultSettings() = 0;
    /// Deletes the user's default preset.
    virtual void ResetDefaultPreset() = 0;
};

}  // namespace Orvel::Audio::Plugin
