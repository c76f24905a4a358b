#pragma once

#include "SkinEngine/SkinModel.h"
#include "core/CharString.h"
#include "datamodel/capture/CaptureValueWrapper.h"

namespace Orvel::SkinEngine {

/// Describes a number that is published; what is left out takes the usual value.
struct CPropertyInfo {
    int type = DataModel::Objects::kContinuous;
    double min = 0.0;
    double max = 1.0;
    std::optional<double> defaultValue = {};  // else what it is now
    const char* name = nullptr;               // else the name under which it is published
    const char* unit = "";
    const char* names = nullptr;   // of the whole numbers from `min` on, such as "off;on"
    const char* format = nullptr;  // of other numbers, such as "%.0f"

    DataModel::Objects::CParamInfo MakeDescriptor(const char* publishedName, double value) const;
};

/// The same for a text.
struct CTextPropertyInfo {
    const char* name = nullptr;
    const char* defaultText = "";

    DataModel::Objects::CStringInfo MakeDescriptor(const char* publishedName) const;
};

/// The model that gets a property if the skin uses its name; without `used` it gets all.
struct CPropertyTarget {
    ISkinModel& model;
    const CSkinModelExposure* used;

    // 0 also for "".
    unsigned GetParamFlags(const Core::CCharString& name) const;
    unsigned GetStringFlags(const Core::CCharString& name) const;
};

/// "id.key", or "" for an object that the skin did not name: none of its properties is published.
Core::CCharString MakePropertyName(const char* id, const char* key);

/// Publishes a number of any object as "id.key":
///
///     PublishProperty(factory, id, "zoom", {.min = 1, .max = 10}, &config,
///                     &IParamViewerConfig::GetZoom, &IParamViewerConfig::SetZoom,
///                     {&config.GetZoomChangedEventProvider()});
///
/// Without a setter it can only be read. The owner's gestures are as in
/// `CreateCaptureValueWrapper`. False when the model refuses it.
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

/// The same for a text, which can only be read.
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
