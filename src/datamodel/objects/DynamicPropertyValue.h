/*
 * Defines the interface through which custom property values are copied and serialized without
 * knowing their type, and an empty value that stands in until a real one is set.
 */
#pragma once

#include "runtime/ClassIds.h"
#include "runtime/DynamicObject.h"
#include "serialization/Serializable.h"

#include <memory>

namespace Orvel::DataModel::Objects {

/// The value of a custom property.
class IDynamicPropertyValue : public virtual Runtime::IDynamicObject,
                              public virtual Serialization::ITypeSerializable {
public:
    // The caller owns the copy.
    virtual std::unique_ptr<IDynamicPropertyValue> Clone() const = 0;
};

}  // namespace Orvel::DataModel::Objects

/// The empty value of a custom property that was never set.
class CDefaultDynamicPropertyValue
    : public virtual Orvel::DataModel::Objects::IDynamicPropertyValue {
public:
    static constexpr const char* kClassId = Orvel::Runtime::ClassIds::kDefaultDynamicPropertyValue;

    // Returns null for every id, so callers must check the result.
    const void* GetConstInterface(const char* /*interfaceId*/) const override { return nullptr; }
    void* GetInterface(const char* /*interfaceId*/) override { return nullptr; }

    const char* GetClassId() const override { return kClassId; }
    // Writes nothing and reports success. `DeSerialize` likewise reads nothing, so the two agree
    // and an empty value is no error.
    bool Serialize(Orvel::Serialization::IWriteDataStream& /*stream*/) const override {
        return true;
    }
    bool DeSerialize(const Orvel::Serialization::IReadDataStream& /*stream*/) override {
        return true;
    }

    // The interface needs no namespace here, because its name is found through the base class.
    std::unique_ptr<IDynamicPropertyValue> Clone() const override {
        return std::make_unique<CDefaultDynamicPropertyValue>(*this);
    }
};
