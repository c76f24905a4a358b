#pragma once

#include "SkinEngine/SkinModel.h"
#include "core/CharString.h"
#include "datamodel/capture/CaptureValueWrapper.h"

namespace Orvel::SkinEngine {

/// Describes a numeric property that is published in a model. All members are optional.
struct CPropertyInfo {
    int type = DataModel::Objects::kContinuous;
    double min = 0.0;
    double max = 1.0;
    std::optional<double> defaultValue = {};  // if not set, the current value
    const char* name = nullptr;               // if null, the published name, "id.key"
    const char* unit = "";
    const char* names = nullptr;   // texts for `min`, `min` + 1 and so on: "off;on"
    const char* format = nullptr;  // used if `names` is null, such as "%.0f"

    DataModel::Objects::CParamInfo MakeDescriptor(const char* publishedName, double value) const;
};

/// Describes a text property that is published in a model.
struct CTextPropertyInfo {
    const char* name = nullptr;
    const char* defaultText = "";

    DataModel::Objects::CStringInfo MakeDescriptor(const char* publishedName) const;
};

/// The model that properties are published in. If `used` is not null, only properties whose names
/// it contains are published.
struct CPropertyTarget {
    ISkinModel& model;
    const CSkinModelExposure* used;

    // These functions return the `ESkinObjectFlags` for the property with this name, or 0 if the
    // name is "".
    unsigned GetParamFlags(const Core::CCharString& name) const;
    unsigned GetStringFlags(const Core::CCharString& name) const;
};

/// Returns "id.key", or "" if the object has no identifier. A property with the name "" is not
/// published.
Core::CCharString MakePropertyName(const char* id, const char* key);

/// Publishes a numeric property of any object under the name "id.key":
///
///     PublishProperty(factory, id, "zoom", {.min = 1, .max = 10}, &config,
///                     &IParamViewerConfig::GetZoom, &IParamViewerConfig::SetZoom,
///                     {&config.GetZoomChangedEventProvider()});
///
/// Without a setter, the property can only be read. `beginCapture` and `endCapture` are as in
/// `CreateCaptureValueWrapper`. Returns false if the name is already taken.
template <class TOwner, class TGetter, class TSetter = std::nullptr_t,
          class TGesture = std::nullptr_t>
bool PublishProperty(const CPropertyTarget& target, const char* id, const char* key,
                     const CPropertyInfo& info, TOwner* owner, TGetter getter, TSetter setter = {},
                     const DataModel::COwnerEvents& events = {}, TGesture beginCapture = {},
                     TGesture endCapture = {}) {
    const Core::CCharString name = MakePropertyName(id, key);
    const unsigned flags = target.GetParamFlags(name);
    if (flags == 0) return true;

    const DataModel::Objects::CParamInfo descriptor =
        info.MakeDescriptor(name.GetString(), DataModel::BindGetter<double>(owner, getter)());
    const auto add = [&](auto wrapper) {
        return target.model.AddParam(name.GetString(), wrapper.release(), flags, Core::kOwned);
    };
    if constexpr (std::is_null_pointer_v<TSetter>) {
        return add(DataModel::CreateConstCaptureValueWrapper(owner, descriptor, getter, events));
    } else {
        return add(DataModel::CreateCaptureValueWrapper(owner, descriptor, getter, setter, events,
                                                        beginCapture, endCapture));
    }
}

/// Publishes a text property, which can only be read.
template <class TOwner, class TGetter>
bool PublishProperty(const CPropertyTarget& target, const char* id, const char* key,
                     const CTextPropertyInfo& info, TOwner* owner, TGetter getter,
                     const DataModel::COwnerEvents& events = {}) {
    const Core::CCharString name = MakePropertyName(id, key);
    const unsigned flags = target.GetStringFlags(name);
    if (flags == 0) return true;
    auto wrapper = DataModel::CreateConstCaptureValueWrapper(
        owner, info.MakeDescriptor(name.GetString()), getter, events);
    return target.model.AddString(name.GetString(), wrapper.release(), flags, Core::kOwned);
}

}  // namespace Orvel::SkinEngine
