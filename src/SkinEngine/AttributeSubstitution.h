#pragma once

#include "core/NamedAttributes.h"

namespace Orvel::SkinEngine {

// Replace each "$name$" by the value of that name. What has no value stays as it is, and values are
// not looked through themselves. True when anything was replaced.

bool SubstituteReferences(const Containers::IConstNamedAttributes& values, Core::CCharString& text);
/// In all values of the attributes.
bool SubstituteAttributeReferences(const Containers::IConstNamedAttributes& values,
                                   Containers::INamedAttributes& attributes);

}  // namespace Orvel::SkinEngine
