#pragma once

#include "core/NamedAttributes.h"

namespace Orvel::SkinEngine {

// These functions replace each "$name$" with the value that `values` has for the name, and return
// true if they replaced anything. References without a value stay as they are, and values are not
// searched for further references. When the text would become longer than a million characters, the
// remaining references stay, too.

bool SubstituteReferences(const Containers::IConstNamedAttributes& values, Core::CCharString& text);
/// Replaces the references in the values of all `attributes`.
bool SubstituteAttributeReferences(const Containers::IConstNamedAttributes& values,
                                   Containers::INamedAttributes& attributes);

}  // namespace Orvel::SkinEngine
