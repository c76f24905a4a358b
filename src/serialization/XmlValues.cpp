/*
 * Numbers are written with `std::to_chars` and read with `std::from_chars`, while blocks of bytes
 * are converted by hand to and from base64. The float and bool readers first parse a double or an
 * int, so all numbers follow the rules of `ParseNumber`. A number reader leaves the value alone
 * when the text gives nothing usable, so a caller can put the default there first. The block
 * reader overwrites both of its outputs in every case.
 */
#include "serialization/XmlValues.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstring>
#include <memory>

namespace Orvel::Serialization {

namespace {

constexpr char kAlphabet[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

/// The position of each character in the base64 alphabet. All other characters count as 0.
constexpr auto kPlaces = [] {
    std::array<unsigned char, 256> places{};
    // Stops before the array's terminating zero. 'A' gets 0, 'a' 26, '0' 52 and '/' 63.
    for (unsigned char i = 0; i < 64; ++i) places[static_cast<unsigned char>(kAlphabet[i])] = i;
    return places;
}();

template <class... A>
std::string Print(A... valueAndFormat) {
    // The longest text is a negative double with 20 digits, a point and an exponent such as
    // "e-308", which takes 27 characters.
    char text[32];
    return {text, std::to_chars(text, text + sizeof text, valueAndFormat...).ptr};
}

// `text` must not be null. `std::from_chars` neither skips white space nor accepts a plus sign, so
// both are handled here. An empty text passes the check of the first digit, because `std::strchr`
// also finds the terminating zero, but then `std::from_chars` fails and does not touch the value.
template <class T>
void ParseNumber(const char* text, T& value) {
    text += std::strspn(text, " \t\n\v\f\r");
    const char* const digits = text + (*text == '-' || *text == '+');
    // Do not accept words such as "inf".
    if (!std::strchr(".0123456789", *digits)) return;
    std::from_chars(*text == '+' ? digits : text, text + std::strlen(text), value);
}

}  // namespace

// A double needs 17 significant digits to be read back exactly, and a float needs 9, so 20 and 11
// are enough.
std::string ToXmlText(double value) { return Print(value, std::chars_format::general, 20); }
std::string ToXmlText(float value) {
    return Print(static_cast<double>(value), std::chars_format::general, 11);
}
std::string ToXmlText(int value) { return Print(value); }
std::string ToXmlText(bool value) { return value ? "1" : "0"; }

std::string ToXmlText(const void* data, std::uint32_t size) {
    const auto* const bytes = static_cast<const unsigned char*>(data);
    std::string text;
    // Rounds up to whole groups: 4 bytes need (4 + 2) / 3 * 4 = 8 characters.
    text.reserve((std::size_t{size} + 2) / 3 * 4);
    for (std::size_t i = 0; i < size; i += 3) {
        const std::size_t count = std::min<std::size_t>(size - i, 3);
        // Missing bytes stay 0. The single byte 0x4D gives the group 0x4D0000, whose upper places
        // are 19 and 16, so the text is "TQ==".
        unsigned group = bytes[i] << 16;
        if (count > 1) group |= bytes[i + 1] << 8;
        if (count > 2) group |= bytes[i + 2];
        text += kAlphabet[group >> 18];
        text += kAlphabet[group >> 12 & 63];
        text += count > 1 ? kAlphabet[group >> 6 & 63] : '=';
        text += count > 2 ? kAlphabet[group & 63] : '=';
    }
    return text;
}

void FromXmlText(const char* text, double& value) { ParseNumber(text, value); }

void FromXmlText(const char* text, float& value) {
    double read = value;
    ParseNumber(text, read);
    // Check the range only after rounding, since the text of the largest float is slightly larger
    // than that float.
    const auto rounded = static_cast<float>(read);
    // "1e300" fits a double but becomes infinite as a float, so the old value stays.
    if (std::isfinite(rounded)) value = rounded;
}

void FromXmlText(const char* text, int& value) { ParseNumber(text, value); }

void FromXmlText(const char* text, bool& value) {
    // -1 stands for "no number". It is ignored below, like 2 or any other number except 0 and 1.
    int number = -1;
    ParseNumber(text, number);
    if (number == 0 || number == 1) value = number == 1;
}

void FromXmlText(const char* text, void*& data, std::uint32_t& size) {
    // An earlier block is not deleted here; it remains the caller's to free.
    data = nullptr;
    size = 0;
    // Null counts as length 1, so that the next check rejects it.
    const std::size_t length = text ? std::strlen(text) : 1;
    if (length % 4 != 0) return;

    // This is the upper limit, since padding makes `size` smaller. An empty text yields a block
    // that has size 0 but is not null, and must be freed too.
    auto bytes = std::make_unique<unsigned char[]>(length / 4 * 3);
    // Any group may end with padding, not only the last one.
    for (const char* group = text; *group; group += 4) {
        unsigned bits = 0;
        for (int i = 0; i < 4; ++i) {
            bits = bits << 6 | kPlaces[static_cast<unsigned char>(group[i])];
        }
        bytes[size++] = bits >> 16;
        // A "=" in third place counts as padding only if the fourth is one too. "TQ==" gives back
        // just 0x4D.
        if (group[2] != '=' || group[3] != '=') bytes[size++] = bits >> 8;
        if (group[3] != '=') bytes[size++] = bits;
    }
    data = bytes.release();
}

}  // namespace Orvel::Serialization
