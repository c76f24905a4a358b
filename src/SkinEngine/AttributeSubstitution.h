#pragma once

#include "core/NamedAttributes.h"

namespace Orvel::SkinEngine {

// Replace each "$name$" by the value of that name. What has no value stays as it is, like all that
// would make a text longer than a million characters, and values are not looked through themselves.
// True when anything was replaced.

bool SubstituteReferences(const Containers::IConstNamedAttributes& values, Core::CCharString& text);
/// In all values of the attributes.
bool SubstituteAttributeReferences(const Containers::IConstNamedAttributes& values,
                                   Containers::INamedAttributes& attributes);

}  // namespace Orvel::SkinEngine
