/*
 * Stores a copy of the default attributes for each defined element name, with "base_type" naming
 * the element that it extends. Define removes the old entry before AddDefinition checks and stores
 * the new one. ExpandDefinition later merges these defaults into the attributes of an element in
 * use.
 */
#include "SkinEngine/DefineParser.h"

#include "SkinEngine/ParseMessages.h"
#include "core/TextUtilities.h"
#include "serialization/NamedAttributesSerializer.h"

namespace Orvel::SkinEngine {

using Containers::CNamedAttributes;
using Serialization::CSerializableNamedAttributes;

void CDefineParser::Define(const char* name, const Containers::IConstNamedAttributes& attributes) {
    // Must be read before Undefine, which would make the answer false in every case.
    const bool isDefined = GetBaseType(name);
    Undefine(name);
    AddDefinition(name, attributes);
    if (isDefined) {
        LogWarning(log_, {name,
                          ": this element has already been defined. The new definition "
                          "overrides the previous one."});
    }
}

void CDefineParser::AddDefinition(const char* name,
                                  const Containers::IConstNamedAttributes& attributes) {
    const char* const baseType = attributes.GetValue("base_type");
    if (!baseType) {
        LogError(log_, {name,
                        ": invalid definition, the mandatory 'base_type' attribute is not "
                        "defined"});
    } else if (CoreUtilities::StringEquals(baseType, name)) {
        LogError(log_, {name, ": base_type cannot be the same as the defined element name."});
    } else {
        // emplace keeps an existing entry, so a new definition takes effect only because Define
        // has removed the old one.
        definitions_.emplace(name, std::make_unique<CNamedAttributes>(attributes));
    }
}

void CDefineParser::Undefine(const char* name) {
    const auto found = definitions_.find(name);
    if (found != definitions_.end()) definitions_.erase(found);
}

const char* CDefineParser::GetBaseType(const char* name) const {
    const auto found = definitions_.find(name);
    return found != definitions_.end() ? found->second->GetValue("base_type") : nullptr;
}

const char* CDefineParser::ExpandDefinition(const char* name,
                                            Containers::INamedAttributes& attributes) const {
    const auto found = definitions_.find(name);
    if (found == definitions_.end()) return nullptr;
    // The given values go over the defaults first, then the union goes back: with a default width
    // of 10 and a given width of 20, 20 stays.
    CNamedAttributes merged(*found->second);
    CopyAttributes(attributes, merged);
    CopyAttributes(merged, attributes);
    // Not read from `merged`, where a base_type given by the caller would win. One call expands
    // one level; if the result is itself a defined name, it needs another call.
    return found->second->GetValue("base_type");
}

bool CDefineParser::Serialize(Serialization::IWriteDataStream& stream) const {
    return Serialization::WriteNamedObjects<CSerializableNamedAttributes>(stream, definitions_);
}

bool CDefineParser::DeSerialize(const Serialization::IReadDataStream& stream) {
    return Serialization::ReadNamedObjects<CSerializableNamedAttributes>(stream, definitions_);
}

}  // namespace Orvel::SkinEngine
