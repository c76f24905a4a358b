/*
 * Maps names to skin objects, which it may own, and tells listeners when single objects come and
 * go. AddObject stores the object and then notifies. RemoveObject notifies, ends the connections
 * and only then erases, so that listeners and connections can still use the object while they let
 * go of it. Typed lookups go through FindInterface, whose messages tell an unknown name from an
 * object of the wrong type.
 */
#include "SkinEngine/DynamicObjectsDictionary.h"

#include "SkinEngine/ParseMessages.h"
#include "SkinEngine/SkinConnection.h"
#include "datamodel/capture/CaptureObject.h"

#include <algorithm>
#include <string_view>
#include <utility>

namespace Orvel::SkinEngine {

namespace {

/// Returns the name that messages use for this kind of object.
const char* GetKind(std::string_view interfaceId) {
    using namespace DataModel;
    // FindInterface passes the id of the requested interface, and the search result is used
    // without a check, so every interface that callers ask for needs an entry here.
    static constexpr std::pair<std::string_view, const char*> kKinds[] = {
        {Runtime::kInterfaceId<ICollection>, "collection"},
        {Runtime::kInterfaceId<ICaptureParam>, "parameter"},
        {Runtime::kInterfaceId<ICaptureCurve>, "curve"},
        {Runtime::kInterfaceId<ICaptureSurface>, "surface"},
        {Runtime::kInterfaceId<ICaptureString>, "string"},
        {Runtime::kInterfaceId<IConstCaptureParam>, "read only parameter"},
        {Runtime::kInterfaceId<IConstCaptureCurve>, "read only curve"},
        {Runtime::kInterfaceId<IConstCaptureString>, "read only string"},
        {Runtime::kInterfaceId<IConstCaptureSurface>, "read only surface"},
        {Runtime::kInterfaceId<Objects::IConstParamInfo>, "parameter info"},
        {Runtime::kInterfaceId<Objects::IConstAction>, "action"},
        {Runtime::kInterfaceId<IConstCollection>, "read only collection"},
    };
    return std::ranges::find(kKinds, interfaceId, &std::pair<std::string_view, const char*>::first)
        ->second;
}

}  // namespace

Core::IMessageLog* CDynamicObjectsDictionary::SetMessageLog(Core::IMessageLog* log) {
    return std::exchange(log_, log);
}

bool CDynamicObjectsDictionary::AddObject(const char* name, Runtime::IDynamicObject* object,
                                          Core::EOwnership ownership) {
    // try_emplace constructs nothing if the name is taken, so the object still has no owner at
    // this point. `refused` takes it over and destroys an owned object at the end of the block.
    if (!objects_.try_emplace(name, object, ownership).second) {
        const Core::TOwnership<Runtime::IDynamicObject> refused(object, ownership);
        LogError(log_,
                 {"'", name, "' : this object identifier already exists, use another identifier."});
        return false;
    }
    added_.Notify({name, object});
    return true;
}

void CDynamicObjectsDictionary::RemoveObject(const char* name) {
    Runtime::IDynamicObject* const object = FindObject(name);
    if (!object) return;
    // The connections end after the notification, so one that a listener adds for this name is
    // ended, too.
    removed_.Notify({name, object});
    Disconnect(name);
    objects_.erase(Core::CCharString(name));  // a listener may have removed it already
}

void CDynamicObjectsDictionary::Disconnect(const char* name) {
    // Ending one connection may end others, so search again each time.
    for (auto next = connections_.find(name); next != connections_.end();
         next = connections_.find(name)) {
        // End has to take its own entry out of `connections_`, or this loop would find it again
        // and not stop.
        next->second->End();
    }
}

void CDynamicObjectsDictionary::RemoveAllObjects() { objects_.clear(); }

Runtime::IDynamicObject* CDynamicObjectsDictionary::FindObject(const char* name) const {
    const auto found = name ? objects_.find(name) : objects_.end();
    return found == objects_.end() ? nullptr : found->second.Get();
}

void* CDynamicObjectsDictionary::FindInterface(const char* name, const char* interfaceId) const {
    Runtime::IDynamicObject* const object = FindObject(name);
    if (!object) {
        LogError(log_, {name, ": Unknown identifier (object does not exist)."});
        return nullptr;
    }
    // FindTypedObject casts this void pointer straight to I*, so it has to be the address of that
    // very interface.
    void* const found = object->GetInterface(interfaceId);
    if (!found) {
        LogError(log_,
                 {name, ": Unknown ", GetKind(interfaceId), " identifier (wrong object type)."});
    }
    return found;
}

std::vector<std::string> CDynamicObjectsDictionary::GetNames() const {
    std::vector<std::string> names;
    for (const auto& [name, object] : objects_) names.push_back(name.GetString());
    // The hash map has no defined order; sorting makes the result repeatable.
    std::ranges::sort(names);
    return names;
}

}  // namespace Orvel::SkinEngine
