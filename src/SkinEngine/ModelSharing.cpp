#include "SkinEngine/ModelSharing.h"

#include "SkinEngine/SkinModel.h"
#include "core/system/ThreadInvoker.h"
#include "datamodel/capture/ObjectMTProxy.h"

#include <optional>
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

/// A proxy that disconnects from its object when a collection of the source removes the object.
template <class TProxy>
class TSharedObject : public TProxy {
public:
    /// Call this on the source's thread.
    template <class TValue>
    TSharedObject(TValue& value, const char* name, ISkinModel& target, ISkinModel& source)
        : TProxy(value, *target.GetThreadInvoker(), *source.GetThreadInvoker()),
          sourceInvoker_(*source.GetThreadInvoker()),
          connection_(std::in_place, source.GetExposedObjectsDictionary(), name,
                      [this] { this->DisconnectFromSource(); }) {}
    ~TSharedObject() override {
        const auto end = [&] {
            connection_.reset();
            this->DisconnectFromSource();
        };
        if (!System::CallSync(sourceInvoker_, end)) end();
    }

private:
    System::IThreadInvoker& sourceInvoker_;
    std::optional<CSkinConnection> connection_;
};

/// Creates proxies for the objects of `source`, and adds them to `target`.
class CProxies {
public:
    CProxies(ISkinModel& target, ISkinModel& source, const CSkinModelExposure* used)
        : target_(target), source_(source), used_(used) {}

    /// Call this on the source's thread, so that no object is removed meanwhile. The target's
    /// thread must wait.
    void Create() {
        const CDynamicObjectsDictionary& objects = source_.GetExposedObjectsDictionary();
        for (const std::string& name : objects.GetNames()) {
            CreateFirst<ICaptureSurface, IConstCaptureSurface, ICaptureCurve, IConstCaptureCurve,
                        ICaptureParam, IConstCaptureParam, ICaptureString, IConstCaptureString>(
                name.c_str(), *objects.FindObject(name.c_str()));
        }
    }

    /// Call this on the target's thread.
    bool Add() {
        bool added = true;
        for (CProxy& proxy : proxies_) {
            added &= target_.AddObject(proxy.name.c_str(), std::move(proxy.object), proxy.flags);
        }
        return added;
    }

private:
    struct CProxy {
        std::string name;
        CSkinObject object;
        unsigned flags;
    };

    /// Creates a proxy for the first of these interfaces that the object has, if any.
    template <class... I>
    void CreateFirst(const char* name, Runtime::IDynamicObject& object) {
        const auto create = [&]<class T>(T* value) {
            if (value) Create(name, *value);
            return value != nullptr;
        };
        (create(GetInterface<I>(object)) || ...);
    }

    template <class T, class Info>
    void Create(const char* name, TICaptureObject<T, Info>& value) {
        CreateProxy<TObjectMTProxy<T, Info>>(name, value);
    }
    template <class T, class Info>
    void Create(const char* name, TIConstCaptureObject<T, Info>& value) {
        CreateProxy<TConstObjectMTProxy<T, Info>>(name, value);
    }
    template <class TProxy, class TValue>
    void CreateProxy(const char* name, TValue& value) {
        const std::string shared = GetSharedName(source_, name);
        const unsigned flags = GetUsedFlags(used_, shared.c_str(), &value);
        if (flags == 0) return;
        auto* const proxy = new TSharedObject<TProxy>(value, name, target_, source_);
        proxies_.push_back({shared, {proxy, Core::kOwned}, flags});
    }

    ISkinModel& target_;
    ISkinModel& source_;
    const CSkinModelExposure* const used_;
    std::vector<CProxy> proxies_;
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
        // If the source removes the object, for example with a collection item, the target must
        // remove it, too.
        target.AddConnection(std::make_unique<CSkinConnection>(
            objects, name.c_str(), [&target, shared] { target.RemoveObject(shared.c_str()); }));
    }
    return added;
}

bool AddMTProxies(ISkinModel& target, ISkinModel& source, const CSkinModelExposure* used) {
    CProxies proxies(target, source, used);
    const auto create = [&] { proxies.Create(); };
    // If the source's thread has ended, no other thread uses the source's objects, so this one can.
    if (!System::CallSync(*source.GetThreadInvoker(), create)) create();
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
        // In `model`, the name may belong to another object, which was added before.
        const char* const name = id.c_str();
        if (model.GetObjectsDictionary().FindObject(name) == objects.FindObject(name)) {
            model.RemoveObject(name);
        }
    }
}

}  // namespace Orvel::SkinEngine
