#pragma once

#include "core/NamedAttributes.h"
#include "graphics/Color.h"

#include <optional>

namespace Orvel::SkinEngine {

// Attributes as what they stand for. Numbers are read as far as they go ("12px" is 12), with a
// point whatever the host's language. Without a number, or without the attribute, the result is the
// default.

bool AttributeEquals(const Containers::IConstNamedAttributes& attributes, const char* name,
                     const char* text);
/// Within 100 million, so that sums of lengths and positions are numbers still.
int ReadIntAttribute(const Containers::IConstNamedAttributes& attributes, const char* name,
                     int defaultValue);
double ReadDoubleAttribute(const Containers::IConstNamedAttributes& attributes, const char* name,
                           double defaultValue);
float ReadFloatAttribute(const Containers::IConstNamedAttributes& attributes, const char* name,
                         float defaultValue);

/// From 0 to 1, written like that or as "50%". All of it when the text holds no number.
double ReadShareAttribute(const Containers::IConstNamedAttributes& attributes, const char* name,
                          double defaultValue);

/// Reads the hexadecimal number behind the first '#', as in "#FF8000". Without a '#' the colour
/// stays as it is.
void ParseColor(Graphics::CColor& color, const char* text);

/// The path of a file that an attribute names, seen from a folder. None without the attribute; an
/// empty one names the folder.
std::optional<Core::CCharString> GetFilePathAttribute(
    const Containers::IConstNamedAttributes& attributes, const char* name, const char* folder);

}  // namespace Orvel::SkinEngine
