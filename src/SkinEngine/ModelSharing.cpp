#include "SkinEngine/ModelSharing.h"

#include "SkinEngine/SkinModel.h"
#include "core/system/ThreadInvoker.h"
#include "datamodel/capture/ObjectMTProxy.h"

#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace Orvel::SkinEngine {

using namespace DataModel;

namespace {

std::string GetSharedName(const ISkinModel& model, const std::string& name) {
    const std::string prefix = model.GetModelString();
    return prefix.empty() ? name : prefix + "." + name;
}

constexpr unsigned kAllFlags = kRegisterObject | kRegisterInfo | kRegisterDefault;

/// Puts proxies for the objects of another model into this one.
class CProxies {
public:
    CProxies(ISkinModel& target, ISkinModel& source, const CSkinModelExposure* used)
        : target_(target), source_(source), used_(used) {}

    /// On the source's thread: notes the objects that there are.
    void Collect() {
        const CDynamicObjectsDictionary& objects = source_.GetExposedObjectsDictionary();
        for (const std::string& name : objects.GetNames()) {
            CollectFirst<ICaptureSurface, IConstCaptureSurface, ICaptureCurve, IConstCaptureCurve,
                         ICaptureParam, IConstCaptureParam, ICaptureString, IConstCaptureString>(
                GetSharedName(source_, name), *objects.FindObject(name.c_str()));
        }
    }

    /// On the target's.
    bool Add() {
        bool added = true;
        for (const auto& add : adders_) added &= add();
        return added;
    }

private:
    /// Takes the object as the first of these interfaces that it has, if any.
    template <class... I>
    void CollectFirst(const std::string& name, Runtime::IDynamicObject& object) {
        const auto collect = [&]<class T>(T* value) {
            if (value) adders_.push_back([=, this] { return Add(name, *value); });
            return value != nullptr;
        };
        (collect(GetInterface<I>(object)) || ...);
    }

    template <class T, class Info>
    bool Add(const std::string& name, TICaptureObject<T, Info>& value) {
        return AddProxy<TObjectMTProxy<T, Info>>(name.c_str(), value);
    }
    template <class T, class Info>
    bool Add(const std::string& name, TIConstCaptureObject<T, Info>& value) {
        return AddProxy<TConstObjectMTProxy<T, Info>>(name.c_str(), value);
    }
    template <class TProxy, class TValue>
    bool AddProxy(const char* name, TValue& value) {
        const unsigned flags = GetUsedFlags(used_, name, &value);
        if (flags == 0) return true;
        auto* const proxy =
            new TProxy(value, *target_.GetThreadInvoker(), *source_.GetThreadInvoker());
        return target_.AddObject(name, {proxy, Core::kOwned}, flags);
    }

    ISkinModel& target_;
    ISkinModel& source_;
    const CSkinModelExposure* const used_;
    std::vector<std::function<bool()>> adders_;
};

}  // namespace

bool PublishModelObjects(ISkinModel& target, ISkinModel& source, const CSkinModelExposure* used) {
    bool added = true;
    CDynamicObjectsDictionary& objects = source.GetExposedObjectsDictionary();
    for (const std::string& name : objects.GetNames()) {
        const std::string shared = GetSharedName(source, name);
        if (used && used->GetCurveFlags(shared.c_str()) == 0) continue;
        if (!target.GetObjectsDictionary().AddObject(
                shared.c_str(), objects.FindObject(name.c_str()), Core::kBorrowed)) {
            added = false;
            continue;
        }
        // A collection of the source may take its items back.
        target.AddConnection(std::make_unique<CSkinConnection>(
            objects, name.c_str(), [&target, shared] { target.RemoveObject(shared.c_str()); }));
    }
    return added;
}

bool AddMTProxies(ISkinModel& target, ISkinModel& source, const CSkinModelExposure* used) {
    CProxies proxies(target, source, used);
    const auto collect = [&] { proxies.Collect(); };
    if (!System::CallSync(*source.GetThreadInvoker(), collect)) collect();  // its thread has ended
    return proxies.Add();
}

unsigned GetUsedFlags(const CSkinModelExposure* used, const char* name, const IConstCaptureParam*) {
    return used ? used->GetParamFlags(name) : kAllFlags;
}

unsigned GetUsedFlags(const CSkinModelExposure* used, const char* name, const IConstCaptureCurve*) {
    return used ? used->GetCurveFlags(name) : kAllFlags;
}

unsigned GetUsedFlags(const CSkinModelExposure* used, const char* name,
                      const IConstCaptureSurface*) {
    return used ? used->GetSurfaceFlags(name) : kAllFlags;
}

unsigned GetUsedFlags(const CSkinModelExposure* used, const char* name,
                      const IConstCaptureString*) {
    return used ? used->GetStringFlags(name) : kAllFlags;
}

void RemoveModelObjects(ISkinModel& model, ISkinModel& item) {
    const CDynamicObjectsDictionary& objects = item.GetObjectsDictionary();
    for (const std::string& id : objects.GetNames()) {
        // The name may belong to somebody else, who had it first.
        const char* const name = id.c_str();
        if (model.GetObjectsDictionary().FindObject(name) == objects.FindObject(name)) {
            model.RemoveObject(name);
        }
    }
}

}  // namespace Orvel::SkinEngine
