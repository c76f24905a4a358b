#pragma once

#include "core/NamedAttributes.h"
#include "graphics/Color.h"

#include <optional>

namespace Orvel::SkinEngine {

// These functions read attributes as numbers, colours or paths. Text after a number is ignored
// ("12px" is 12), and the decimal separator is a point in every locale. If the attribute is missing
// or has no number, the result is the default.

bool AttributeEquals(const Containers::IConstNamedAttributes& attributes, const char* name,
                     const char* text);
const char* ReadTextAttribute(const Containers::IConstNamedAttributes& attributes, const char* name,
                              const char* defaultText = "");
/// Clamps the number to [-1e8, 1e8], so that sums of positions and lengths cannot overflow.
int ReadIntAttribute(const Containers::IConstNamedAttributes& attributes, const char* name,
                     int defaultValue);
double ReadDoubleAttribute(const Containers::IConstNamedAttributes& attributes, const char* name,
                           double defaultValue);
float ReadFloatAttribute(const Containers::IConstNamedAttributes& attributes, const char* name,
                         float defaultValue);

/// Reads a share in [0, 1], written as "0.5" or "50%". The default is only for a missing or empty
/// attribute; a text without a number means 1.
double ReadShareAttribute(const Containers::IConstNamedAttributes& attributes, const char* name,
                          double defaultValue);

/// Reads the hexadecimal number after the first '#', as in "#FF8000". Without a '#', the colour
/// does not change.
void ParseColor(Graphics::CColor& color, const char* text);

/// Returns the path that an attribute gives relative to `folder`, or nothing if the attribute is
/// missing. An empty attribute means the folder itself.
std::optional<Core::CCharString> GetFilePathAttribute(
    const Containers::IConstNamedAttributes& attributes, const char* name, const char* folder);

}  // namespace Orvel::SkinEngine
