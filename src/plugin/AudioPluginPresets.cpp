/*
 * Finds presets, applies them and tracks the current one. Factory and user presets share one run
 * of indexes, so an index is split by the factory count before a list is accessed. `ApplyPreset`
 * picks a preset, whose own `Apply` either sets the parameters from the filter's values or calls
 * back into `ApplyPresetFile`. Stepping to a neighbour finds the current preset by name first,
 * because a refresh can move it to another index.
 */
#include "plugin/AudioPluginPresets.h"

#include "core/Paths.h"
#include "core/TextUtilities.h"
#include "core/VectorMux.h"
#include "core/system/DirectoryWalker.h"
#include "core/system/Files.h"
#include "datamodel/objects/ParamInfo.h"
#include "dsp/Filter.h"
#include "dsp/LegacyPresets.h"
#include "math/RandomGenerator.h"
#include "platform/Files.h"
#include "plugin/AudioPluginDataPath.h"
#include "plugin/AudioPluginInternalsBase.h"
#include "serialization/XmlDataObject.h"

#include <algorithm>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace Orvel::Audio::Plugin {

using Core::CAutoLock;
using Core::CCharString;
using CoreUtilities::StringEquals;

namespace {

constexpr const char* kDefaultPresetName = "Default";
constexpr const char* kExtension = ".preset";

/// Appends the preset files in a folder and its sub-folders to `files`, and adds their indexes in
/// this list to `folder`. `found` contains all folders found so far: links may lead to the same
/// folder again, which must not be added twice.
void ScanPresetFolder(const char* path, Containers::Folder<int, int>& folder,
                      std::vector<CCharString>& files, std::set<std::string>& found) {
    std::vector<std::string> subFolders, presets;
    System::CDirectoryWalker entries(path);
    for (entries.MoveToBegin(); !entries.IsAtEnd(); entries.MoveNext()) {
        const std::string name = entries.GetCurrent();
        if (name == "." || name == "..") continue;
        if (entries.IsFolder()) {
            CCharString subPath(path);
            CoreUtilities::AppendToPath(subPath, name.c_str());
            // Marks the folder under its resolved path before descending, so that a link to a
            // parent folder ends here instead of recursing forever.
            const bool isNew = found.insert(Platform::ResolveLinks(subPath.GetString())).second;
            if (isNew) subFolders.push_back(name);
        } else if (name.ends_with(kExtension)) {
            presets.push_back(name);
        }
    }

    auto& folders = folder.GetSubFolders();
    folders.SetSize(static_cast<int>(subFolders.size()), true);
    for (int i = 0; i < folders.GetCount(); ++i) {
        Containers::Folder<int, int>& subFolder = folders.GetStorage()[i];
        subFolder = Containers::Folder<int, int>(subFolders[i].c_str());
        CCharString subPath(path);
        CoreUtilities::AppendToPath(subPath, subFolders[i].c_str());
        // The files of sub-folders come before this folder's own. With two presets in a sub-folder
        // and one here, the sub-folder gets 0 and 1, and this folder gets 2.
        ScanPresetFolder(subPath.GetString(), subFolder, files, found);
    }
    auto& items = folder.GetItems();
    items.SetSize(static_cast<int>(presets.size()), true);
    for (int i = 0; i < items.GetCount(); ++i) {
        // Must precede `emplace_back`: the size is the index that the new path is about to get.
        items.GetAt(i) = static_cast<int>(files.size());
        CoreUtilities::AppendToPath(files.emplace_back(path), presets[i].c_str());
    }
}

}  // namespace

void CXMLPresetFile::Init(CAudioPluginPresets& presets, int index, const char* path) {
    presets_ = &presets;
    index_ = index;
    path_ = path;
    name_ = CoreUtilities::GetFileTitle(path);
}

bool CXMLPresetFile::Apply() {
    // Passes the path too, since after a refresh the index may belong to another file.
    return presets_ && presets_->ApplyPresetFile(index_, path_.GetString());
}

const char* CAudioPluginLegacyPreset::GetName() const {
    return internals_ ? internals_->GetFilter().GetLegacyPresets().GetAt(index_)->GetName() : "";
}

bool CAudioPluginLegacyPreset::Apply() {
    if (!internals_) return false;
    // Sets the name and index even if there are no parameters. `index_` needs no offset, since
    // built-in presets are factory presets, which come first.
    internals_->GetPresets().SetCurrentPreset(index_);
    auto* const params = internals_->GetGUIConnections().GetInputParams();
    if (!params) return true;

    const DSP::ILegacyPreset& preset = *internals_->GetFilter().GetLegacyPresets().GetAt(index_);
    const int bypass = 0;
    params->GetAt(bypass).SetValue(0.0);
    Math::CRandomGenerator random;
    // Parameter 0 is "Bypass", for which a preset has no value, so parameter i takes value i - 1.
    for (int i = 1; i < params->GetCount(); ++i) {
        double value = preset.GetParamsValues().GetValueAt(i - 1);
        // Type 0 uses the values as they are. Type 1 uses them as flags: with the values 0 and 1,
        // parameter 1 stays unchanged and parameter 2 gets a random value from its range. Other
        // types change no further parameters.
        if (preset.GetType() != 0) {
            if (preset.GetType() != 1 || value == 0.0) continue;
            const DataModel::Objects::IConstParamInfo& info = params->GetAt(i).GetInfo();
            value = random.GetRandomValue(info.GetMin(), info.GetMax());
        }
        SetByGesture(params->GetAt(i), value);
    }
    return true;
}

CAudioPluginLegacyPresets::CAudioPluginLegacyPresets(CAudioPluginInternalsBase& internals)
    : TDynamicCollection(internals.GetFilter().GetLegacyPresets().GetCount()) {
    for (int i = 0; i < GetCount(); ++i) GetStorage()[i].Init(internals, i);
}

CAudioPluginPresets::CAudioPluginPresets(CAudioPluginInternalsBase& internals,
                                         const IAudioPluginDataPath& dataPath)
    : internals_(internals), dataPath_(dataPath) {
    // Presets in the filter take precedence: if it has some, the factory folder on disk is not
    // searched.
    const int builtIn = internals.GetFilter().GetLegacyPresets().GetCount();
    if (builtIn > 0) {
        factoryPresets_ = std::make_unique<CAudioPluginLegacyPresets>(internals);
        factoryFolder_.GetItems().SetSize(builtIn, true);
        for (int i = 0; i < builtIn; ++i) factoryFolder_.GetItems().GetAt(i) = i;
    } else {
        auto presets = std::make_unique<CPresetFiles>();
        FindPresets(dataPath.GetFactoryPresetsFolder(), factoryFolder_, *presets, 0);
        factoryPresets_ = std::move(presets);
    }
}

// The indexes in `folder` count within this list, while a preset stores its position among all
// presets: with `firstIndex` 10, the third file is 2 in `folder` but 12 in its preset.
void CAudioPluginPresets::FindPresets(const char* path, CFolder& folder, CPresetFiles& presets,
                                      int firstIndex) {
    std::vector<CCharString> files;
    std::set<std::string> found{Platform::ResolveLinks(path)};
    ScanPresetFolder(path, folder, files, found);
    presets.SetSize(static_cast<int>(files.size()), true);
    for (int i = 0; i < presets.GetCount(); ++i) {
        presets.GetStorage()[i].Init(*this, firstIndex + i, files[i].GetString());
    }
}

void CAudioPluginPresets::RefreshPresets() {
    // The folder tree holds indexes into the list, so both must change under one lock.
    const CAutoLock guard(&lock_);
    FindPresets(dataPath_.GetUserPresetsFolder(), userFolder_, userPresets_,
                factoryPresets_->GetCount());
}

std::unique_ptr<char[]> CAudioPluginPresets::GetCurrentPresetName() const {
    const CAutoLock guard(&lock_);
    return currentName_.Duplicate();
}

void CAudioPluginPresets::SetCurrentPresetName(const char* name) {
    {
        const CAutoLock guard(&lock_);
        currentName_ = name;
    }
    currentPresetChanged_.Notify();
}

void CAudioPluginPresets::SetCurrentPreset(int index) {
    {
        const CAutoLock guard(&lock_);
        currentIndex_ = index;
        const Containers::TVectorMux<IPreset> presets(*factoryPresets_, userPresets_);
        // An index outside the lists is still stored and the event fires, but the names stay.
        if (index >= 0 && index < presets.GetCount()) {
            currentName_ = appliedPreset_ = appliedProgram_ = presets.GetAt(index).GetName();
        }
    }
    currentPresetChanged_.Notify();
}

// The caller holds `lock_`. Searching backwards leaves the lowest index in `found`: for matches at
// 2, 5 and 8, the result is 5 if `currentIndex_` is 5, and 2 if it is 7.
int CAudioPluginPresets::FindPreset(const CCharString& name) const {
    const Containers::TConstVectorMux<IPreset> presets(*factoryPresets_, userPresets_);
    int found = -1;
    for (int i = presets.GetCount() - 1; i >= 0; --i) {
        if (name != presets.GetAt(i).GetName()) continue;
        if (i == currentIndex_) return i;
        found = i;
    }
    return found;
}

int CAudioPluginPresets::FindNeighbour(int step) const {
    // If the program still has the name it got from the preset, that name may be an old one from a
    // copied file, so the preset's own name is searched instead. The same happens if a new name
    // matches no preset.
    int current = currentName_ == appliedProgram_ ? -1 : FindPreset(currentName_);
    if (current < 0) current = FindPreset(appliedPreset_);
    if (current >= 0) return current + step;
    // If the current preset was deleted, the next one now has its index.
    const bool isNextInPlace = currentIndex_ >= 0 && step > 0;
    // If preset 1 was deleted, forward gives 1, the former 2, and backward gives 0. From -1,
    // forward gives 0 and backward gives -2, which the caller turns into the last index.
    return isNextInPlace ? currentIndex_ : currentIndex_ + step;
}

bool CAudioPluginPresets::ApplyNeighbour(int step) {
    int index;
    {
        const CAutoLock guard(&lock_);
        const int count = factoryPresets_->GetCount() + userPresets_.GetCount();
        currentIndex_ = FindNeighbour(step);
        // With five presets, 5 becomes 0 and -1 becomes 4. Without presets the index becomes 0,
        // which `ApplyPreset` rejects.
        if (currentIndex_ >= count) currentIndex_ = 0;
        if (currentIndex_ < 0) currentIndex_ = std::max(count - 1, 0);
        index = currentIndex_;
    }
    return ApplyPreset(index);
}

bool CAudioPluginPresets::ApplyPreset(int index) {
    std::optional<CXMLPresetFile> userPreset;  // a copy, since the list may change meanwhile
    IPreset* preset = nullptr;
    {
        const CAutoLock guard(&lock_);
        // With 10 factory presets, index 12 is user preset 2. A negative index matches neither
        // case and gives false, which `ResetToDefaultSettings` relies on.
        const int user = index - factoryPresets_->GetCount();
        if (index >= 0 && user < 0) {
            preset = &factoryPresets_->GetAt(index);
        } else if (user >= 0 && user < userPresets_.GetCount()) {
            preset = &userPreset.emplace(userPresets_.GetStorage()[user]);
        }
    }
    return preset && preset->Apply();
}

bool CAudioPluginPresets::ApplyPresetFile(int index, const char* path) {
    Serialization::CXmlDataObject document("");
    bool isApplied = document.Load(path);
    if (isApplied) {
        // Must precede `DeSerialize`, so that a name in the file can replace the one set here.
        SetCurrentPreset(index);
        isApplied = internals_.DeSerialize(document);
    }
    const CAutoLock guard(&lock_);
    // Also done after a failure, so that stepping gets past an unreadable file. The preset's name
    // comes from the path, since a refresh may have put another preset at this index.
    currentIndex_ = index;
    appliedPreset_ = CoreUtilities::GetFileTitle(path);
    appliedProgram_ = currentName_;
    return isApplied;
}

bool CAudioPluginPresets::ReadPresetFile(const char* path) {
    Serialization::CXmlDataObject document("");
    return document.Load(path) && internals_.DeSerialize(document);
}

bool CAudioPluginPresets::WritePresetFile(const char* path) {
    CCharString name = CoreUtilities::GetFileTitle(path);
    const auto swapNames = [&] {
        const CAutoLock guard(&lock_);
        std::swap(currentName_, name);
    };
    swapNames();  // so that the file contains the name of the new preset
    Serialization::CXmlDataObject document("Preset");
    const bool written = internals_.Serialize(document) && document.Save(path);
    // `name` has held the old name since the first swap, so a second swap restores it.
    if (!written) swapNames();
    RefreshPresets();
    currentPresetChanged_.Notify();
    return written;
}

CCharString CAudioPluginPresets::GetDefaultPresetPath() const {
    CCharString path(dataPath_.GetUserPresetsFolder());
    CoreUtilities::AppendToPath(path, kDefaultPresetName);
    path.Append(kExtension, true);
    return path;
}

bool CAudioPluginPresets::SaveDefaultPreset() {
    return WritePresetFile(GetDefaultPresetPath().GetString());
}

void CAudioPluginPresets::ResetDefaultPreset() {
    System::DeleteFile(GetDefaultPresetPath().GetString());
    RefreshPresets();
}

// Searches the items directly in the two top folders, not those in sub-folders. A user preset wins
// over a factory preset, and its index is moved behind the factory presets. Returns -1 if neither
// folder has a match.
int CAudioPluginPresets::FindDefaultPreset() const {
    const CAutoLock guard(&lock_);
    const auto find = [](const CFolder& folder, const Containers::IVector<IPreset>& presets) {
        const auto& items = folder.GetItems().GetStorage();
        const auto found = std::ranges::find_if(items, [&](int item) {
            return StringEquals(presets.GetAt(item).GetName(), kDefaultPresetName);
        });
        return found == items.end() ? -1 : *found;
    };
    const int user = find(userFolder_, userPresets_);
    if (user >= 0) return factoryPresets_->GetCount() + user;
    return find(factoryFolder_, *factoryPresets_);
}

bool CAudioPluginPresets::ResetToDefaultSettings() {
    // The inputs' own defaults are the fallback if there is no default preset or it cannot be
    // applied.
    if (!ApplyPreset(FindDefaultPreset())) internals_.ResetInputsToDefaults();
    return true;
}

}  // namespace Orvel::Audio::Plugin
