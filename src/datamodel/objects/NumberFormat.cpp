#include "datamodel/objects/NumberFormat.h"

#include <cstring>

namespace Orvel::DataModel::Objects {

namespace {

const char* Skip(const char* text, const char* characters, std::size_t atMost = -1) {
    const std::size_t count = std::strspn(text, characters);
    return text + (count < atMost ? count : atMost);
}

/// `text` begins after the '%' of a conversion. Returns the text after the conversion, or null if
/// the conversion is not allowed.
const char* SkipConversion(const char* text) {
    static constexpr char kDigits[] = "0123456789";
    text = Skip(text, "-+ 0#");
    text = Skip(text, kDigits, 2);
    if (*text == '.') text = Skip(text + 1, kDigits, 2);
    text = Skip(text, "l", 1);
    return *text && std::strchr("fFeEgG", *text) ? text + 1 : nullptr;
}

}  // namespace

bool IsNumberFormat(const char* format) {
    int conversions = 0;
    while (format && (format = std::strchr(format, '%'))) {
        if (format[1] == '%') {
            format += 2;
            continue;
        }
        format = SkipConversion(format + 1);
        if (!format || ++conversions > 1) return false;
    }
    return conversions == 1;
}

}  // namespace Orvel::DataModel::Objects
