/*
 * Keeps the named objects and links of a skin, and saves and restores the values of those objects
 * that are marked as persistent. `objects_` owns the entries, `persistent_` and `exposed_` borrow
 * them, and `owned_` holds the objects behind them, so teardown goes from the links and listeners
 * to the dictionaries and then to the objects. An object must be registered before it can be made
 * persistent or exposed. `ApplyState` pauses the links, restores counts before values, then
 * enables the model and repeats the work for whatever the resumed links create or extend.
 */
#include "SkinEngine/SkinModel.h"

#include "SkinEngine/SkinModelState.h"
#include "core/TextUtilities.h"
#include "datamodel/capture/CaptureFunction.h"
#include "datamodel/capture/CaptureParam.h"
#include "datamodel/capture/CaptureString.h"
#include "datamodel/capture/CaptureValueWrapper.h"
#include "datamodel/capture/Collection.h"
#include "datamodel/objects/Action.h"
#include "datamodel/objects/DefaultValue.h"

#include <algorithm>
#include <limits>
#include <set>
#include <type_traits>
#include <utility>

namespace Orvel::SkinEngine {

using namespace DataModel;
using namespace DataModel::Objects;
using CoreUtilities::Join;
using CoreUtilities::TDestroyAdapter;

/// Replacements for objects that do not exist.
struct CSkinModel::CFallbacks {
    // The parameter and each axis get the contents of one descriptor, whose three numbers are all
    // 0. All fallbacks are named "?", so only their comments tell a user what is missing.
    CFallbacks() {
        const CParamInfo info(kContinuous, 0.0, 0.0, 0.0, "?", "?", "", nullptr);
        param.GetInfo().Assign(info);
        curve.GetInfo().GetXInfo().Assign(info);
        curve.GetInfo().GetYInfo().Assign(info);
        surface.GetInfo().GetXInfo().Assign(info);
        surface.GetInfo().GetYInfo().Assign(info);
        surface.GetInfo().GetZInfo().Assign(info);
        string.SetText("?");
        Describe(param, "Parameter not found");
        Describe(curve, "Curve not found");
        Describe(surface, "Surface not found");
        Describe(string, "String not found");
        Describe(action, "Action not found");
    }

    static void Describe(auto& object, const char* comment) {
        object.GetInfo().SetName("?");
        object.GetInfo().SetComment(comment);
    }

    CCaptureParam param;
    CCaptureCurve curve;
    CCaptureSurface surface;
    CCaptureString string;
    CAction action{nullptr, Core::kBorrowed};
};

namespace {

/// The default, minimum or maximum of a parameter, which is published as a parameter itself.
struct CLimit {
    unsigned flag;
    const char* suffix;
    const char* name;
    double (IConstParamInfo::*get)() const;
    void (IParamInfo::*set)(double);
};

// With `kRegisterMin | kRegisterMax`, a parameter "gain" that is titled "Gain" also yields
// "gain.min" and "gain.max", titled "Gain Min" and "Gain Max".
constexpr CLimit kLimits[] = {
    {kRegisterDefault, ".default", " Default", &IConstParamInfo::GetDefault,
     &IParamInfo::SetDefault},
    {kRegisterMin, ".min", " Min", &IConstParamInfo::GetMin, &IParamInfo::SetMin},
    {kRegisterMax, ".max", " Max", &IConstParamInfo::GetMax, &IParamInfo::SetMax},
};

// For a source with the range 0 to 10 and the default 5, a read-only ".max" gets 10 as its
// default, minimum and maximum, while a read-only ".default" keeps the range 0 to 10. A writable
// limit gets the whole range of double, so that its own descriptor does not confine a new limit to
// the old range.
CParamInfo DescribeLimit(const CLimit& limit, const IConstParamInfo& source, bool isWritable) {
    const double value = (source.*limit.get)();
    CParamInfo info(source);
    info.SetName(Join({source.GetName(), limit.name}).GetString());
    info.SetDefault(value);
    if (isWritable) {
        info.SetMin(std::numeric_limits<double>::lowest());
        info.SetMax(std::numeric_limits<double>::max());
    } else if (limit.flag != kRegisterDefault) {
        info.SetMin(value);
        info.SetMax(value);
    }
    return info;
}

/// Returns the event that fires when the object's value or count changes, or null if there is none.
Core::IEventProvider* GetChangedEventProvider(Runtime::IDynamicObject& object) {
    // A value takes precedence over a count. If the object has neither, `MakePersistent` attaches
    // no listener.
    if (auto* const value = GetInterface<Core::IValueChangedEventProvider>(object)) {
        return &value->GetValueChangedEventProvider();
    }
    auto* const collection = GetInterface<ICollection>(object);
    return collection ? &collection->GetCountChangedEventProvider() : nullptr;
}

// `CaptureState` appends this to the name of a collection, and `RestoreCounts` cuts it off again:
// "bands" is stored as "bands.count".
const std::string kCount = ".count";

template <class TList, class T>
void Store(TList& list, const std::string& name, T value) {
    auto& entry = list.emplace_back();
    entry.name = name.c_str();
    entry.value = value;
}

using CNames = std::set<std::string>;

/// Restores the stored values of those objects that still exist and have the interface I, except
/// for the objects in `done`.
template <class I, class TList>
void Restore(const CDynamicObjectsDictionary& objects, const TList& list, const CNames& done = {}) {
    for (const auto& entry : list) {
        if (done.contains(entry.name.GetString())) continue;
        I* const object = objects.FindTypedObject<I>(entry.name.GetString());
        if (!object) continue;
        // Curves and surfaces are stored as pointers. For a null pointer, the object keeps its
        // present value.
        if constexpr (std::is_pointer_v<decltype(entry.value)>) {
            if (entry.value) object->SetValue(*entry.value);
        } else if constexpr (std::is_same_v<I, ICaptureString>) {
            object->SetValue(entry.value.GetString());
        } else {
            object->SetValue(entry.value);
        }
    }
}

/// Restores the counts of collections. New items may contain further collections in `counts`, so
/// this repeats until no more are found.
void RestoreCounts(const CDynamicObjectsDictionary& objects,
                   const CSkinModelState::CValues<int>& counts, const CNames& done = {}) {
    std::vector<std::pair<std::string, int>> missing;
    for (const auto& count : counts) {
        std::string name = count.name.GetString();
        // The minimum keeps the subtraction from wrapping round: a name of 3 characters, shorter
        // than the 6 of ".count", becomes empty instead of getting a huge size.
        name.resize(name.size() - std::min(name.size(), kCount.size()));
        if (done.contains(name)) continue;
        missing.emplace_back(std::move(name), count.value);
    }
    // Returns true for each collection that was found, even if its count was right already, so
    // that its entry leaves the list.
    const auto restore = [&](const auto& count) {
        auto* const collection = objects.FindTypedObject<ICollection>(count.first.c_str());
        if (collection && collection->GetCount() != count.second) {
            collection->SetCount(count.second);
        }
        return collection != nullptr;
    };
    // Each further pass needs at least one entry removed by the pass before, so the loop ends.
    // Entries whose collection never appears are dropped.
    while (std::erase_if(missing, restore) > 0) {
    }
}

// Returns a sorted set, which `std::ranges::includes` in `ApplyState` relies on.
CNames GetNames(const CDynamicObjectsDictionary& objects) {
    const auto names = objects.GetNames();
    return {names.begin(), names.end()};
}

/// Restores curves, surfaces and texts, except for those in `done`.
void RestoreFunctionsAndTexts(const CDynamicObjectsDictionary& objects,
                              const CSkinModelState& state, const CNames& done = {}) {
    Restore<ICaptureCurve>(objects, state.curves, done);
    Restore<ICaptureSurface>(objects, state.surfaces, done);
    Restore<ICaptureString>(objects, state.strings, done);
}

// Tries the writable interfaces only, so an object that can just be read is left as it is.
void SetDefault(Runtime::IDynamicObject& object) {
    const auto set = [](auto* value) {
        if (value) value->SetValue(GetDefaultValue(value->GetInfo()));
    };
    set(GetInterface<ICaptureParam>(object));
    set(GetInterface<ICaptureCurve>(object));
    set(GetInterface<ICaptureSurface>(object));
    set(GetInterface<ICaptureString>(object));
}

}  // namespace

// Only `objects_` gets the log. The model starts disabled, so `AddLink` pauses new links until
// `SetEnabled(true)` or `ApplyState`.
CSkinModel::CSkinModel(System::ITimerProvider* timers, System::IThreadInvoker* invoker,
                       Core::IMessageLog* log)
    : fallbacks_(std::make_unique<CFallbacks>()),
      timers_(timers),
      invoker_(invoker),
      objects_(log) {}

// Clears while all members still exist, so links can still reach the fallbacks as they disconnect.
// Within a destructor, the virtual calls run the versions of this class, not those of a derived
// one.
CSkinModel::~CSkinModel() { ClearAll(); }

ICaptureParam& CSkinModel::GetFallbackParam() { return fallbacks_->param; }
ICaptureCurve& CSkinModel::GetFallbackCurve() { return fallbacks_->curve; }
ICaptureSurface& CSkinModel::GetFallbackSurface() { return fallbacks_->surface; }
ICaptureString& CSkinModel::GetFallbackString() { return fallbacks_->string; }
IConstAction& CSkinModel::GetFallbackAction() { return fallbacks_->action; }

bool CSkinModel::AddObject(const char* name, CSkinObject object, unsigned flags) {
    if (flags == 0) return true;

    Runtime::CDynamicObject& interfaces = *object.interfaces;
    // The dictionary takes over the entry here, so `interfaces` is used further only if adding
    // succeeded. Without `kRegisterObject`, the entry stays in `object` and lives until this
    // function returns.
    bool isAdded = !(flags & kRegisterObject) ||
                   objects_.AddObject(name, object.interfaces.release(), Core::kOwned);
    if (isAdded && flags & kRegisterInfo) isAdded = PublishInfos(name, interfaces);
    // The limits listen to the object's descriptor, so they must be destroyed, and therefore added,
    // before the object.
    if (auto* const param = isAdded ? GetInterface<IConstCaptureParam>(interfaces) : nullptr) {
        isAdded = PublishLimits(name, param->GetInfo(), object.writableInfo, flags);
    }

    // A borrowed object that was not added may be destroyed at any time, so keep no pointer to it.
    if (!isAdded && !object.owner) return false;
    // An owned object also gets here if a name was taken: the model must still disconnect and
    // destroy it, though the result is false.
    if (object.disconnectable) disconnectables_.push_back(object.disconnectable);
    if (object.proxy) proxies_.push_back(object.proxy);
    if (object.owner) owned_.push_back(std::move(object.owner));
    return isAdded;
}

// The new entries point to the object's own descriptors instead of copying them. Publishing stops
// at the first name that is taken: if ".x_info" fails, ".y_info" is not tried. Other kinds of
// objects have nothing to publish, which counts as success.
bool CSkinModel::PublishInfos(const char* name, Runtime::IDynamicObject& object) {
    const auto publish = [&](const char* suffix, const IConstParamInfo& info) {
        auto interfaces = std::make_unique<Runtime::CDynamicObject>();
        interfaces->AddInterface<IConstParamInfo>(&info);
        return objects_.AddObject(Join({name, suffix}).GetString(), interfaces.release(),
                                  Core::kOwned);
    };
    if (const auto* const param = GetInterface<IConstCaptureParam>(object)) {
        return publish(".info", param->GetInfo());
    }
    if (const auto* const curve = GetInterface<IConstCaptureCurve>(object)) {
        const IConstCurveInfo& info = curve->GetInfo();
        return publish(".x_info", info.GetXInfo()) && publish(".y_info", info.GetYInfo());
    }
    if (const auto* const surface = GetInterface<IConstCaptureSurface>(object)) {
        const IConstSurfaceInfo& info = surface->GetInfo();
        return publish(".x_info", info.GetXInfo()) && publish(".y_info", info.GetYInfo()) &&
               publish(".z_info", info.GetZInfo());
    }
    return true;
}

bool CSkinModel::PublishLimits(const char* name, const IConstParamInfo& info,
                               IParamInfo* writableInfo, unsigned flags) {
    bool isAdded = true;
    const COwnerEvents events{&info.GetInfoChangedEventProvider()};
    for (const CLimit& limit : kLimits) {
        if (!(flags & limit.flag)) continue;
        const Core::CCharString limitName = Join({name, limit.suffix});
        const CParamInfo limitInfo = DescribeLimit(limit, info, writableInfo);
        const auto add = [&](auto wrapper) {
            // `&=` lets the loop go on after a failure: if "gain.min" is taken, "gain.max" is
            // still added, but the result is false. This leads back to `AddObject` with
            // `kRegisterObject` alone, so a limit gets no limits of its own.
            isAdded &=
                AddParam(limitName.GetString(), wrapper.release(), kRegisterObject, Core::kOwned);
        };
        if (writableInfo) {
            add(CreateCaptureValueWrapper(writableInfo, limitInfo, limit.get, limit.set, events));
        } else {
            add(CreateConstCaptureValueWrapper(&info, limitInfo, limit.get, events));
        }
    }
    return isAdded;
}

void CSkinModel::AddLink(IDisconnectAndPause* link, Core::EOwnership ownership, ELinkKind kind) {
    // `upper_bound` finds the place behind the last link of the same kind, which keeps `links_`
    // sorted and equal kinds in the order of adding. A `kSetting` link that is added after two
    // `kNormal` links goes to index 0.
    links_.insert(std::ranges::upper_bound(links_, kind, {}, &CLink::kind), {kind, link});
    if (!enabled_) link->Pause(true);
    if (ownership == Core::kOwned) TDestroyAdapter<IDisconnectAndPause>::AttachTo(*this, link);
}

void CSkinModel::AddDisconnectable(Core::IDisconnect* object, Core::EOwnership ownership) {
    disconnectables_.push_back(object);
    if (ownership == Core::kOwned) TDestroyAdapter<Core::IDisconnect>::AttachTo(*this, object);
}

// Takes ownership. The place in `owned_` decides when the object is destroyed: after everything
// that was added before it.
void CSkinModel::AddKeepAlive(Core::IDestroy* object) { owned_.emplace_back(object); }

void CSkinModel::AddConnection(std::unique_ptr<CSkinConnection> connection) {
    connections_.push_back(std::move(connection));
}

// A second call for the same name fails before any listener is attached, so one change is not
// reported twice. The entry is only borrowed, so it must leave `persistent_` before `objects_`
// gives it up.
bool CSkinModel::MakePersistent(const char* name, bool notify) {
    Runtime::IDynamicObject* const object = objects_.FindObject(name);
    if (!object || !persistent_.AddObject(name, object, Core::kBorrowed)) return false;
    if (Core::IEventProvider* const changed = GetChangedEventProvider(*object)) {
        auto& listeners = persistentListeners_[name];
        listeners.emplace_back(changed, &persistentChanged_);
        if (notify) listeners.emplace_back(changed, &notifiedChanged_);
    }
    return true;
}

bool CSkinModel::Expose(const char* name) {
    Runtime::IDynamicObject* const object = objects_.FindObject(name);
    return object && exposed_.AddObject(name, object, Core::kBorrowed);
}

void CSkinModel::RemoveObject(const char* name) {
    if (!objects_.FindObject(name)) return;
    // Detach the listeners first, while the object's event still exists, then remove the borrowed
    // entries, and only then the entry in `objects_`, which owns it.
    persistentListeners_.erase(name);
    exposed_.RemoveObject(name);
    persistent_.RemoveObject(name);
    objects_.RemoveObject(name);
}

void CSkinModel::SetEnabled(bool enabled) {
    if (enabled == enabled_) return;
    // Links resume before `enabled_` is set and pause after it is cleared, so listeners of
    // `enableChanged_` run before the pause and after the resumption. While links resume,
    // `IsEnabled` still returns false and `FinishGlides` does nothing.
    if (enabled) PauseLinks(false);
    enabled_ = enabled;
    enableChanged_.Notify();
    if (!enabled) PauseLinks(true);
}

void CSkinModel::PauseLinks(bool paused) {
    // Use an index instead of an iterator, since `links_` may change meanwhile: a resumed link can
    // set the count of a collection, and so disconnect this model.
    for (std::size_t i = 0; i < links_.size(); ++i) links_[i].link->Pause(paused);
}

void CSkinModel::FinishGlides() {
    // `links_` may change meanwhile, as in `PauseLinks`.
    for (std::size_t i = 0; enabled_ && i < links_.size(); ++i) links_[i].link->FinishGlides();
}

void CSkinModel::DisconnectAll() {
    // Pause the links and drop the listeners before the first object is disconnected, so that
    // changes on the way are not reported as changes of persistent values.
    SetEnabled(false);
    persistentListeners_.clear();
    // `std::exchange` empties the member before the loop, so code that runs during `Disconnect`
    // can change the member without disturbing the iteration, and a second call finds nothing left
    // to do.
    for (Core::IDisconnect* const object : std::exchange(disconnectables_, {})) {
        object->Disconnect();
    }
    for (const auto& [kind, link] : std::exchange(links_, {})) link->Disconnect();
    // Clear these only now: the loops above make collections remove their objects, and the
    // connections must still disconnect the users of these objects.
    connections_.clear();
    proxies_.clear();
}

void CSkinModel::ClearAll() {
    DisconnectAll();
    // The borrowing dictionaries must be emptied before `objects_`, and all three before the
    // objects themselves are destroyed.
    exposed_.RemoveAllObjects();
    persistent_.RemoveAllObjects();
    objects_.RemoveAllObjects();
    // Destroys the objects one by one from first to last, since the order in which a vector
    // destroys its elements is not specified. Limits rely on this, as they must go before the
    // parameter they listen to.
    for (std::unique_ptr<Core::IDestroy>& object : std::exchange(owned_, {})) object.reset();
}

// The interfaces are tested independently, so one object can add entries to several lists.
void CSkinModel::CaptureState(CState& state) const {
    state.Clear();
    for (const std::string& name : persistent_.GetNames()) {
        Runtime::IDynamicObject& object = *persistent_.FindObject(name.c_str());
        if (const auto* const collection = GetInterface<ICollection>(object)) {
            Store(state.collectionCounts, name + kCount, collection->GetCount());
        }
        if (const auto* const param = GetInterface<ICaptureParam>(object)) {
            Store(state.params, name, param->GetValue());
        }
        if (const auto* const curve = GetInterface<ICaptureCurve>(object)) {
            // Store a clone, so that later changes of the curve do not alter a state that was
            // captured earlier.
            Store(state.curves, name, curve->GetValue().Clone().release());
        }
        if (const auto* const surface = GetInterface<ICaptureSurface>(object)) {
            Store(state.surfaces, name, surface->GetValue().Clone().release());
        }
        if (const auto* const string = GetInterface<IConstCaptureString>(object)) {
            Store(state.strings, name, string->GetValue());
        }
    }
    state.Sort();
}

void CSkinModel::ApplyState(const CState& state) {
    // Returns true only if the value was set, so that `std::erase_if` drops exactly the entries
    // that are done. A parameter that does not exist yet counts as not fitting and stays in the
    // list.
    const auto restoreIfInRange = [this](const auto& entry) {
        auto* const param = persistent_.FindTypedObject<ICaptureParam>(entry.name.GetString());
        const bool fits = param && entry.value >= param->GetInfo().GetMin() &&
                          entry.value <= param->GetInfo().GetMax();
        if (fits) param->SetValue(entry.value);
        return fits;
    };
    SetEnabled(false);
    for (IProxyValueUpdate* const proxy : proxies_) proxy->UpdateValue();
    // Counts come first, since they create the items whose values are restored below.
    RestoreCounts(persistent_, state.collectionCounts);
    // Setting a default may remove other objects, such as the items of a collection.
    const std::set<std::string> stored = state.GetNames();
    for (const std::string& name : persistent_.GetNames()) {
        if (stored.contains(name)) continue;
        // Look the object up again, since an earlier default may have removed it after the names
        // were listed.
        if (auto* const object = persistent_.FindObject(name.c_str())) SetDefault(*object);
    }
    // Holds the values that are still waiting. If 8 is stored but the maximum is 5, the entry
    // stays in the list although `Restore` passes 8 on once. When a link later raises the maximum
    // to 10, 8 fits, is set again and leaves the list.
    CState::CValues<double> outOfRange = state.params;
    std::erase_if(outOfRange, restoreIfInRange);
    Restore<ICaptureParam>(persistent_, outOfRange);
    RestoreFunctionsAndTexts(persistent_, state);
    CNames known = GetNames(persistent_);
    const auto restoreNewObjects = [&] {
        // Taken before the counts are restored, so items that these create are still missing from
        // `known` and bring about another pass.
        const CNames names = GetNames(persistent_);
        if (std::ranges::includes(known, names)) return false;
        // Active links would copy each restored value to other objects, even outside the skin.
        PauseLinks(true);
        RestoreCounts(persistent_, state.collectionCounts, known);
        RestoreFunctionsAndTexts(persistent_, state, known);
        std::erase_if(outOfRange, restoreIfInRange);
        known.insert(names.begin(), names.end());
        PauseLinks(false);
        return true;
    };
    // Needed before the loop: only resumed links can extend ranges or create the objects that the
    // remaining entries wait for.
    SetEnabled(true);
    // The links are active now, and may have extended a range or created missing objects. Each
    // restored value may do the same, so repeat this until there is nothing more to restore.
    while (restoreNewObjects() || std::erase_if(outOfRange, restoreIfInRange) > 0) {
    }
}

bool CSkinModel::Serialize(Serialization::IWriteDataStream& stream) const {
    CState state;
    CaptureState(state);
    return stream.WriteObject("state", state);
}

bool CSkinModel::DeSerialize(const Serialization::IReadDataStream& stream) {
    CState state;
    const bool read = stream.ReadObject("state", state);
    // A failed read may leave some entries behind. With an empty state, `ApplyState` sets the
    // persistent objects to their defaults and still enables the model, while the result reports
    // the failure.
    if (!read) state.Clear();
    ApplyState(state);
    return read;
}

}  // namespace Orvel::SkinEngine
