/*
 * Converts text between UTF-8 and UTF-16, and copies UTF-16 text into buffers of fixed size. Both
 * conversions run the same loop: a helper takes one character off the front of a view, and the
 * loop appends it in the other encoding until the view is empty. Malformed input does not stop a
 * conversion, since the helpers return the replacement character and decoding goes on behind it.
 */
#include "platform/WideText.h"

#include <algorithm>
#include <bit>

namespace {

constexpr char32_t kReplacement = 0xFFFD;

bool IsFirstHalf(char32_t unit) { return unit >= 0xD800 && unit <= 0xDBFF; }
bool IsSecondHalf(char32_t unit) { return unit >= 0xDC00 && unit <= 0xDFFF; }

// The text must not be empty. A first half without its second half consumes only itself, so the
// unit behind it is decoded on its own.
char32_t TakeWideCharacter(std::u16string_view& text) {
    const char32_t first = text.front();
    text.remove_prefix(1);
    if (!IsFirstHalf(first)) return IsSecondHalf(first) ? kReplacement : first;
    if (text.empty() || !IsSecondHalf(text.front())) return kReplacement;
    const char32_t second = text.front();
    text.remove_prefix(1);
    // Each half carries ten bits: 0xD83D 0xDE00 gives 0x10000 + (0x3D << 10) + 0x200 = 0x1F600.
    return 0x10000 + ((first - 0xD800) << 10) + (second - 0xDC00);
}

}  // namespace

char32_t Platform::TakeCharacter(std::string_view& text) {
    // The smallest character that needs each length. It rejects overlong forms: 0xC0 0x80 decodes
    // to 0, which is below 0x80.
    constexpr char32_t kFirstOfLength[] = {0, 0, 0x80, 0x800, 0x10000};
    // The first byte of a multi-byte character begins with one set bit for each of the bytes.
    const auto byte = static_cast<unsigned char>(text.front());
    const int bits = std::countl_one(byte);
    const std::size_t length = std::max(bits, 1);
    char32_t character = byte & (0x7F >> bits);
    // A single set bit marks a continuation byte, which cannot start a character. The length is
    // checked here, before the loop reads further bytes.
    bool isValid = bits != 1 && bits <= 4 && length <= text.size();
    for (std::size_t i = 1; isValid && i < length; ++i) {
        isValid = (text[i] & 0xC0) == 0x80;
        character = character << 6 | (text[i] & 0x3F);
    }
    // `isValid` must be tested first: `length` can be up to 8, but the table ends at 4.
    isValid = isValid && character >= kFirstOfLength[length] && character <= 0x10FFFF &&
              (character < 0xD800 || character > 0xDFFF);
    // A malformed sequence loses only its first byte, so callers still advance and a good
    // character behind it survives.
    text.remove_prefix(isValid ? length : 1);
    return isValid ? character : kReplacement;
}

std::u16string MultiByteToWideChar(std::string_view text) {
    std::u16string wide;
    wide.reserve(text.size());
    while (!text.empty()) {
        const char32_t character = Platform::TakeCharacter(text);
        if (character < 0x10000) {
            wide += static_cast<char16_t>(character);
        } else {
            wide += static_cast<char16_t>(0xD800 + ((character - 0x10000) >> 10));
            wide += static_cast<char16_t>(0xDC00 + (character & 0x3FF));
        }
    }
    return wide;
}

std::string WideCharToMultiByte(std::u16string_view text) {
    std::string narrow;
    narrow.reserve(text.size());
    while (!text.empty()) {
        const char32_t character = TakeWideCharacter(text);
        const int following = character < 0x80      ? 0
                              : character < 0x800   ? 1
                              : character < 0x10000 ? 2
                                                    : 3;
        constexpr unsigned char kFirstByte[] = {0, 0xC0, 0xE0, 0xF0};
        // U+20AC has two following bytes: 0xE0 | 2 gives 0xE2, then come 0x82 and 0xAC.
        narrow += static_cast<char>(kFirstByte[following] | character >> 6 * following);
        for (int i = following - 1; i >= 0; --i) {
            narrow += static_cast<char>(0x80 | (character >> 6 * i & 0x3F));
        }
    }
    return narrow;
}

void Platform::CopyText(std::u16string_view text, char16_t* buffer, std::size_t size) {
    if (size == 0) return;
    if (text.size() >= size) {
        text = text.substr(0, size - 1);
        // The cut may have separated a pair, so a first half left at the end goes too.
        if (!text.empty() && IsFirstHalf(text.back())) text.remove_suffix(1);
    }
    *std::copy(text.begin(), text.end(), buffer) = 0;
}
