/*
 * Turns the text of named attributes into typed values: strings, numbers, shares, colors and
 * paths. The float and share readers go through the double reader, so its rejection of infinity
 * and NaN holds for them too. Nothing is kept between calls.
 */
#include "SkinEngine/AttributeReaders.h"

#include "core/Paths.h"
#include "core/TextUtilities.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;

bool AttributeEquals(const IConstNamedAttributes& attributes, const char* name, const char* text) {
    // A missing attribute equals no text, not even an empty one.
    const char* const value = attributes.GetValue(name);
    return value && CoreUtilities::StringEquals(value, text);
}

const char* ReadTextAttribute(const IConstNamedAttributes& attributes, const char* name,
                              const char* defaultText) {
    // An empty attribute counts as present and hides the default. The result is not a copy.
    const char* const text = attributes.GetValue(name);
    return text ? text : defaultText;
}

int ReadIntAttribute(const IConstNamedAttributes& attributes, const char* name, int defaultValue) {
    // Twenty times this limit still fits into a 32-bit int, which leaves callers room for sums.
    constexpr int kMax = 100'000'000;
    const char* const text = attributes.GetValue(name);
    int value = 0;
    const bool isNumber = text && CoreUtilities::ParseInt(text, value) > 0;
    return isNumber ? std::clamp(value, -kMax, kMax) : defaultValue;
}

double ReadDoubleAttribute(const IConstNamedAttributes& attributes, const char* name,
                           double defaultValue) {
    const char* const text = attributes.GetValue(name);
    double value = 0;
    const bool isNumber =
        text && CoreUtilities::ParseDouble(text, value) > 0 && std::isfinite(value);
    return isNumber ? value : defaultValue;
}

float ReadFloatAttribute(const IConstNamedAttributes& attributes, const char* name,
                         float defaultValue) {
    const auto value = static_cast<float>(ReadDoubleAttribute(attributes, name, defaultValue));
    // A finite double such as 1e39 is too large for a float.
    return std::isfinite(value) ? value : defaultValue;
}

double ReadShareAttribute(const IConstNamedAttributes& attributes, const char* name,
                          double defaultValue) {
    const char* const text = attributes.GetValue(name);
    if (!text || !*text) return defaultValue;
    // "50%" gives 50 / 100 = 0.5, and "0.5" gives 0.5 / 1. As `whole` is also the fallback below,
    // text without a readable number gives 1, not `defaultValue`.
    const double whole = std::strchr(text, '%') ? 100.0 : 1.0;
    return std::clamp(ReadDoubleAttribute(attributes, name, whole) / whole, 0.0, 1.0);
}

void ParseColor(Graphics::CColor& color, const char* text) {
    const char* const mark = text ? std::strchr(text, '#') : nullptr;
    // Without a '#', the caller's color stays as it was.
    if (!mark) return;
    // "#FF8000" becomes 0xFF8000, which splits into 255, 128 and 0.
    const unsigned long value = std::strtoul(mark + 1, nullptr, 16);
    const auto getByte = [value](int shift) {
        return static_cast<unsigned char>(value >> shift & 0xFF);
    };
    color = {getByte(16), getByte(8), getByte(0)};
}

std::optional<Core::CCharString> GetFilePathAttribute(const IConstNamedAttributes& attributes,
                                                      const char* name, const char* folder) {
    const char* const value = attributes.GetValue(name);
    if (!value) return std::nullopt;
    Core::CCharString path(folder);
    CoreUtilities::AppendToPath(path, value);
    CoreUtilities::NormalizePath(path);
    return path;
}

}  // namespace Orvel::SkinEngine
