#pragma once

#include "core/MessageLog.h"
#include "core/NamedAttributes.h"
#include "serialization/NamedObjects.h"

namespace Orvel::SkinEngine {

/// The elements that a skin defines. Each definition gives a new name and default attributes to
/// another element, the "base_type".
class CDefineParser : public virtual Serialization::ISerializable {
public:
    explicit CDefineParser(Core::IMessageLog* log) : log_(log) {}

    /// Replaces any existing definition of this name. The old definition is removed even if the new
    /// one is invalid.
    void Define(const char* name, const Containers::IConstNamedAttributes& attributes);
    void Undefine(const char* name);
    void Clear() { definitions_.clear(); }
    int GetCount() const { return static_cast<int>(definitions_.size()); }

    /// Returns null if the name is not defined.
    const char* GetBaseType(const char* name) const;
    /// Adds each missing attribute that has a default value, and returns the base type. Returns
    /// null if the name is not defined.
    const char* ExpandDefinition(const char* name, Containers::INamedAttributes& attributes) const;

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    void AddDefinition(const char* name, const Containers::IConstNamedAttributes& attributes);

    Core::IMessageLog* const log_;
    Serialization::TNamedObjects<Containers::CNamedAttributes> definitions_;
};

}  // namespace Orvel::SkinEngine
