/*
 * Describes a custom property by the usual object information and a default value of any dynamic
 * type. The value is held as a clone, and is replaced as a whole, never edited in place.
 */
#pragma once

#include "core/Ownership.h"
#include "datamodel/objects/DynamicPropertyValue.h"
#include "datamodel/objects/ObjectInfo.h"

namespace Orvel::DataModel::Objects {

class IConstCustomPropertyInfo : public virtual IConstObjectInfo {
public:
    virtual const IDynamicPropertyValue& GetDefaultValue() const = 0;
};

class CCustomPropertyInfo : public CObjectInfo, public virtual IConstCustomPropertyInfo {
public:
    // Starts with the empty value, so that `GetDefaultValue` has an object to return.
    CCustomPropertyInfo() : defaultValue_(new CDefaultDynamicPropertyValue, Core::kOwned) {}
    // The source is known only by its interface, so its value is copied through `Clone`.
    explicit CCustomPropertyInfo(const IConstCustomPropertyInfo& source)
        : CObjectInfo(source), defaultValue_(source.GetDefaultValue().Clone()) {}
    CCustomPropertyInfo(const CCustomPropertyInfo& other) = default;
    CCustomPropertyInfo& operator=(const CCustomPropertyInfo& other) {
        Assign(other);
        return *this;
    }

    // Dereferences without a check, so a `Clone` must not return null. The reference is valid
    // until the value is replaced.
    const IDynamicPropertyValue& GetDefaultValue() const override { return *defaultValue_; }
    /// Stores a copy, and fires no event.
    void SetDefaultValue(const IDynamicPropertyValue& value);

    using CObjectInfo::Assign;
    /// Also copies the default value, and notifies once.
    void Assign(const IConstCustomPropertyInfo& source);

private:
    // The defaulted copy constructor leaves copying the value to this type.
    Core::TOwnershipWithClone<const IDynamicPropertyValue> defaultValue_;
};

}  // namespace Orvel::DataModel::Objects
