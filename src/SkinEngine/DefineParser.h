#pragma once

#include "core/MessageLog.h"
#include "core/NamedAttributes.h"
#include "serialization/NamedObjects.h"

namespace Orvel::SkinEngine {

/// Names that a skin gives to elements, each with default attributes. The attribute "base_type"
/// tells which element it is.
class CDefineParser : public virtual Serialization::ISerializable {
public:
    explicit CDefineParser(Core::IMessageLog* log) : log_(log) {}

    /// Replaces the definition of the same name. A refused one leaves none.
    void Define(const char* name, const Containers::IConstNamedAttributes& attributes);
    void Undefine(const char* name);
    void Clear() { definitions_.clear(); }
    int GetCount() const { return static_cast<int>(definitions_.size()); }

    /// Null when the name is not defined.
    const char* GetBaseType(const char* name) const;
    /// Adds the defaults that the attributes lack, and returns the base type.
    const char* ExpandDefinition(const char* name, Containers::INamedAttributes& attributes) const;

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    void AddDefinition(const char* name, const Containers::IConstNamedAttributes& attributes);

    Core::IMessageLog* const log_;
    Serialization::TNamedObjects<Containers::CNamedAttributes> definitions_;
};

}  // namespace Orvel::SkinEngine
