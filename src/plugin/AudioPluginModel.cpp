/*
 * Loads and releases the two skin models of an instance on the message-loop thread, and stores the
 * values of its own one. `SetGUIConnections` drives the life cycle: it unloads the own model,
 * takes the new connections, then loads the shared model before the own one, whose loading needs
 * it. Callers on other threads block in `CallOnModelThread` until the work is done. Listener lists
 * forward changes in the models to this object's event providers.
 */
#include "plugin/AudioPluginModel.h"

#include "SkinEngine/ModelFile.h"
#include "SkinEngine/SkinModel.h"
#include "core/MemMessageLog.h"
#include "core/system/Files.h"
#include "core/system/MessageLoop.h"
#include "plugin/AudioPluginDataPath.h"
#include "plugin/PluginSkin.h"
#include "serialization/MemDataObject.h"

#include <algorithm>
#include <cstring>
#include <map>
#include <string>
#include <string_view>

namespace Orvel::Audio::Plugin {

using SkinEngine::CSkinModel;

namespace {

/// The shared models, by the path of their file. Only the message-loop thread uses this map.
std::map<std::string, std::weak_ptr<CSkinModel>>& GetSharedModels() {
    // Weak pointers, so that the map does not keep a model alive after its last instance has
    // released it.
    static std::map<std::string, std::weak_ptr<CSkinModel>> models;
    return models;
}

/// Creates a model, which `load(model, log)` fills. Returns null if that logs an error.
template <class F>
std::unique_ptr<CSkinModel> MakeModel(System::CMessageLoop& thread, F load) {
    // Declared before the model, which holds a pointer to it, so that an early return destroys the
    // model first.
    CoreUtilities::CMemMessageLog log;
    auto model = std::make_unique<CSkinModel>(&thread.GetTimerSerializer(), &thread, &log);
    load(*model, &log);
    thread.GetTimerSerializer().ResetElapsed();
    if (log.GetMessagesCount(Core::IMessageLog::kError) > 0) return nullptr;
    // The log ends with this function but the model lives on, so the dictionary must let go of it.
    model->GetObjectsDictionary().SetMessageLog(nullptr);
    return model;
}

/// Returns the name under which a program stores the model's values. It must be valid as the name
/// of an XML element: if the model's own name is not, returns "model".
const char* GetStateName(const SkinEngine::ISkinModel& model) {
    const auto isLetter = [](char c) {
        // Where `char` is signed, bytes from 0x80 up are negative, and would fail the last
        // comparison without the cast.
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_' ||
               static_cast<unsigned char>(c) >= 0x80;
    };
    const auto isNameCharacter = [&](char c) {
        return isLetter(c) || (c >= '0' && c <= '9') || c == '-' || c == '.';
    };
    // "Band_2" passes, but "2Band" starts with a digit and "Band 2" has a space, so both give
    // "model". Saving and loading both use this result: other rules would make stored values
    // unfindable.
    const std::string_view name = model.GetModelString();
    const bool isElementName =
        !name.empty() && isLetter(name[0]) && std::ranges::all_of(name, isNameCharacter);
    return isElementName ? name.data() : "model";
}

/// Returns the path, or "" if there is no such file.
const char* FindFile(const char* path) { return System::FileExists(path) ? path : ""; }

}  // namespace

CAudioPluginModel::CAudioPluginModel() = default;

// Releases the models on their own thread. Left to the members' destructors, that would happen on
// the calling thread.
CAudioPluginModel::~CAudioPluginModel() { SetGUIConnections(nullptr); }

template <class F>
void CAudioPluginModel::CallOnModelThread(F function) const {
    System::CallSync(*thread_.GetInstance(), function);
}

void CAudioPluginModel::SetGUIConnections(const IPluginGUIConnections* connections) {
    if (model_) CallOnModelThread([&] { UnloadModel(); });
    connections_.Assign(connections);
    if (!connections && sharedModel_) CallOnModelThread([&] { ReleaseSharedModel(); });
    const IAudioPluginDataPath* const paths = connections_.GetDataPath();
    if (!paths) return;

    const char* const sharedPath = FindFile(paths->GetSharedModelFilePath());
    // A shared model that is already held stays, while one that failed to load is tried again on
    // the next call.
    if (!sharedModel_ && *sharedPath) CallOnModelThread([&] { LoadSharedModel(sharedPath); });
    const char* const path = FindFile(paths->GetModelFilePath());
    if (*path) CallOnModelThread([&] { LoadModel(path); });
}

void CAudioPluginModel::LoadModel(const char* path) {
    model_ = MakeModel(*thread_.GetInstance(), [&](CSkinModel& model, Core::IMessageLog* log) {
        LoadPluginSkin(path, model, connections_, log,
                       {.value = &objectsChanged_, .state = &stateChanged_}, sharedModel_.get());
    });
    if (!model_) return;
    modelListeners_.emplace_back(&model_->GetPersistentChangedEventProvider(), &objectsChanged_);
    modelListeners_.emplace_back(&model_->GetNotifiedChangedEventProvider(), &stateChanged_);
    modelListeners_.emplace_back(&model_->GetEnableChangedEventProvider(), &enableChanged_);
}

void CAudioPluginModel::UnloadModel() {
    modelListeners_.clear();  // destroying the model must not notify them
    model_.reset();
}

void CAudioPluginModel::LoadSharedModel(const char* path) {
    // A new path gets an empty entry, so `lock` returns null and the file is parsed. A second
    // instance with the same path then gets the same model.
    std::weak_ptr<CSkinModel>& shared = GetSharedModels()[path];
    sharedModel_ = shared.lock();
    if (!sharedModel_) {
        sharedModel_ = MakeModel(
            *thread_.GetInstance(),
            [&](CSkinModel& model, Core::IMessageLog* log) { ParseModelFile(path, model, log); });
        shared = sharedModel_;
    }
    if (!sharedModel_) return;
    sharedModelListeners_.emplace_back(&sharedModel_->GetPersistentChangedEventProvider(),
                                       &objectsChanged_);
    sharedModelListeners_.emplace_back(&sharedModel_->GetNotifiedChangedEventProvider(),
                                       &stateChanged_);
}

void CAudioPluginModel::ReleaseSharedModel() {
    // Other instances may keep the model alive, so it must stop notifying this one. The reset
    // comes before the sweep, which then also finds the entry of a model that has just lost its
    // last user.
    sharedModelListeners_.clear();
    sharedModel_.reset();
    std::erase_if(GetSharedModels(), [](const auto& entry) { return entry.second.expired(); });
}

const SkinEngine::ISkinModel* CAudioPluginModel::GetModel() const { return model_.get(); }
SkinEngine::ISkinModel* CAudioPluginModel::GetModel() { return model_.get(); }
const SkinEngine::ISkinModel* CAudioPluginModel::GetSharedModel() const {
    return sharedModel_.get();
}
SkinEngine::ISkinModel* CAudioPluginModel::GetSharedModel() { return sharedModel_.get(); }

bool CAudioPluginModel::IsEnabled() const {
    bool enabled = true;
    if (model_) CallOnModelThread([&] { enabled = model_->IsEnabled(); });
    return enabled;
}

void CAudioPluginModel::SetEnabled(bool enabled) {
    if (model_) CallOnModelThread([&] { model_->SetEnabled(enabled); });
}

bool CAudioPluginModel::Serialize(Serialization::IWriteDataStream& stream) const {
    if (model_) CallOnModelThread([&] { stream.WriteObject(GetStateName(*model_), *model_); });
    return true;
}

bool CAudioPluginModel::DeSerialize(const Serialization::IReadDataStream& stream) {
    const auto read = [&] {
        if (!stream.ReadObject(GetStateName(*model_), *model_)) {
            // Reading an empty object resets the values, so those of the previous program do not
            // remain.
            model_->DeSerialize(Serialization::CMemDataObject());
        }
    };
    if (model_) CallOnModelThread(read);
    return true;
}

}  // namespace Orvel::Audio::Plugin
