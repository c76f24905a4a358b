/*
 * Keeps a parameter's descriptor consistent while it changes. Setters store first and notify last,
 * so a listener that reads the descriptor gets the new state. The type and the range also go to a
 * built-in linear mapper, which a new descriptor lends to its position mapper slot. Copying clones
 * the converter and the mapper instead of sharing them.
 */
#include "datamodel/objects/ParamInfo.h"

#include "core/Change.h"
#include "core/TextUtilities.h"

namespace Orvel::DataModel::Objects {

namespace {

/// The caller owns the converter.
IParamValueToText* MakeValueToText(int type) {
    // Booleans and integers print without decimals. The other types, including kTwoState, get two.
    return new CParamValueToText(type <= kInteger ? "%.0f" : "%.2f", "{value}");
}

template <class T>
std::unique_ptr<T> CloneIfAny(const T* object) {
    return object ? object->Clone() : nullptr;
}

}  // namespace

// The position mapper points into this object and is only borrowed, so the setters below can
// adjust it through linearMapper_. A copied pointer would refer to the source's member, which is
// why copies clone.
CParamInfo::CParamInfo(int type, double min, double max, double defaultValue, const char* name,
                       const char* unit, const char* comment, IParamValueToText* converter)
    : CInfoBase(name, comment),
      type_(type),
      min_(min),
      max_(max),
      default_(defaultValue),
      unit_(unit),
      linearMapper_(type, min, max),
      valueToText_(converter ? converter : MakeValueToText(type)),
      positionMapper_(&linearMapper_, Core::kBorrowed) {}

// The type and the range are declared before linearMapper_, so they are set when its initializer
// reads them.
CParamInfo::CParamInfo(const IConstParamInfo& source)
    : CInfoBase(source.GetName(), source.GetComment()),
      type_(source.GetType()),
      min_(source.GetMin()),
      max_(source.GetMax()),
      default_(source.GetDefault()),
      unit_(source.GetUnit()),
      linearMapper_(type_, min_, max_),
      valueToText_(CloneIfAny(source.GetValueToText())),
      positionMapper_(CloneIfAny(source.GetPositionMapper())) {}

void CParamInfo::SetType(int type) {
    if (type == type_) return;
    type_ = type;
    linearMapper_.SetType(type);
    NotifyChanged();
}

void CParamInfo::SetUnit(const char* unit) {
    StoreUnit(unit);
    NotifyChanged();
}

void CParamInfo::SetMin(double min) {
    if (!Core::Differs(min, min_)) return;
    min_ = min;
    // Reaches GetPositionMapper() only while linearMapper_ is still the borrowed mapper, not after
    // a copy or SetPositionMapper.
    linearMapper_.SetMin(min);
    NotifyChanged();
}

void CParamInfo::SetDefault(double value) {
    if (!Core::Differs(value, default_)) return;
    default_ = value;
    NotifyChanged();
}

void CParamInfo::SetMax(double max) {
    if (!Core::Differs(max, max_)) return;
    max_ = max;
    linearMapper_.SetMax(max);
    NotifyChanged();
}

void CParamInfo::SetValueToText(IParamValueToText* converter, Core::EOwnership ownership) {
    valueToText_.Set(converter, ownership);
    NotifyChanged();
}

void CParamInfo::SetPositionMapper(IParamPositionMapper* mapper, Core::EOwnership ownership) {
    positionMapper_.Set(mapper, ownership);
    NotifyChanged();
}

void CParamInfo::Assign(const IConstParamInfo& source) {
    // Assigning a descriptor to itself must skip this block: it would replace the borrowed linear
    // mapper with a clone that no longer follows the range. The notification is still sent.
    if (&source != this) {
        StoreName(source.GetName());
        StoreComment(source.GetComment());
        StoreUnit(source.GetUnit());
        type_ = source.GetType();
        min_ = source.GetMin();
        max_ = source.GetMax();
        default_ = source.GetDefault();
        linearMapper_ = CLinearPositionMapper(type_, min_, max_);
        valueToText_.Set(CloneIfAny(source.GetValueToText()));
        positionMapper_.Set(CloneIfAny(source.GetPositionMapper()));
    }
    NotifyChanged();
}

int ParseParamTypeName(const char* name) {
    if (CoreUtilities::StringEquals(name, "boolean")) return kBoolean;
    if (CoreUtilities::StringEquals(name, "integer")) return kInteger;
    // An enumeration is handled as an integer. No name leads to kTwoState.
    if (CoreUtilities::StringEquals(name, "enumeration")) return kInteger;
    return kContinuous;
}

}  // namespace Orvel::DataModel::Objects
