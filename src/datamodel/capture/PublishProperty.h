#pragma once

#include "core/CharString.h"
#include "datamodel/capture/CaptureValueWrapper.h"

namespace Orvel::DataModel {

/// Describes a number that is published; what is left out takes the usual value.
struct CPropertyInfo {
    int type = Objects::kContinuous;
    double min = 0.0;
    double max = 1.0;
    std::optional<double> defaultValue = {};  // else what it is now
    const char* name = nullptr;               // else the name under which it is published
    const char* unit = "";
    const char* names = nullptr;   // of the whole numbers from `min` on, such as "off;on"
    const char* format = nullptr;  // of other numbers, such as "%.0f"

    Objects::CParamInfo MakeDescriptor(const char* publishedName, double value) const;
};

/// The same for a text.
struct CTextPropertyInfo {
    const char* name = nullptr;
    const char* defaultText = "";

    Objects::CStringInfo MakeDescriptor(const char* publishedName) const;
};

/// "id.key", or "" for an object that the skin did not name: none of its properties is published.
Core::CCharString MakePropertyName(const char* id, const char* key);

/// Gives a wrapper to a model by `add`. What the model refuses it keeps as well, but it would not
/// disconnect it from an owner that dies earlier.
template <class TWrapper, class TAdd>
bool HandOverWrapper(std::unique_ptr<TWrapper> wrapper, TAdd add) {
    TWrapper* const kept = wrapper.release();
    if (add(kept)) return true;
    kept->Disconnect();
    return false;
}

/// Publishes a number of any object in a skin's model as "id.key", if the skin uses that name:
///
///     PublishProperty(model, id, "zoom", {.min = 1, .max = 10}, &config,
///                     &IParamViewerConfig::GetZoom, &IParamViewerConfig::SetZoom,
///                     {&config.GetZoomChangedEventProvider()});
///
/// Without a setter it can only be read. The owner's gestures are as in
/// `CreateCaptureValueWrapper`. False when the model refuses it.
template <class TModel, class TOwner, class TGetter, class TSetter = std::nullptr_t,
          class TGesture = std::nullptr_t>
bool PublishProperty(TModel& model, const char* id, const char* key, const CPropertyInfo& info,
                     TOwner* owner, TGetter getter, TSetter setter = {},
                     const COwnerEvents& events = {}, TGesture beginCapture = {},
                     TGesture endCapture = {}) {
    const Core::CCharString name = MakePropertyName(id, key);
    const unsigned flags = name == "" ? 0 : model.GetExposure().GetParamFlags(name.GetString());
    if (flags == 0) return true;

    const Objects::CParamInfo descriptor =
        info.MakeDescriptor(name.GetString(), BindGetter<double>(owner, getter)());
    const auto add = [&](auto* wrapper) {
        return model.AddParam(name.GetString(), wrapper, flags, Core::kOwned);
    };
    if constexpr (std::is_null_pointer_v<TSetter>) {
        return HandOverWrapper(CreateConstCaptureValueWrapper(owner, descriptor, getter, events),
                               add);
    } else {
        return HandOverWrapper(CreateCaptureValueWrapper(owner, descriptor, getter, setter, events,
                                                         beginCapture, endCapture),
                               add);
    }
}

/// The same for a text, which can only be read.
template <class TModel, class TOwner, class TGetter>
bool PublishProperty(TModel& model, const char* id, const char* key, const CTextPropertyInfo& info,
                     TOwner* owner, TGetter getter, const COwnerEvents& events = {}) {
    const Core::CCharString name = MakePropertyName(id, key);
    const unsigned flags = name == "" ? 0 : model.GetExposure().GetStringFlags(name.GetString());
    if (flags == 0) return true;

    return HandOverWrapper(CreateConstCaptureValueWrapper(
                               owner, info.MakeDescriptor(name.GetString()), getter, events),
                           [&](auto* wrapper) {
                               return model.AddString(name.GetString(), wrapper, flags,
                                                      Core::kOwned);
                           });
}

}  // namespace Orvel::DataModel
