/*
 * Checks the conversion between UTF-8 and UTF-16 in both directions, and copying into a buffer of
 * limited size.
 */
#include "platform/WideText.h"

#include <gtest/gtest.h>

TEST(WideText, ConvertsAllCharactersAndReplacesMalformedOnes) {
    const std::string narrow = "a\u00E9\u20AC\U0001F600\uFFFF";
    const std::u16string wide = u"a\u00E9\u20AC\U0001F600\uFFFF";
    EXPECT_EQ(MultiByteToWideChar(narrow), wide);
    EXPECT_EQ(WideCharToMultiByte(wide), narrow);

    // A lead byte without its continuation gives one replacement, an encoded surrogate one for
    // each of its three bytes.
    EXPECT_EQ(MultiByteToWideChar("\xC3(\xED\xA0\x80"), u"\uFFFD(\uFFFD\uFFFD\uFFFD");
    const char16_t halves[] = {0xDC00, 'a', 0xD800, 'b', 0xD800, 0};
    EXPECT_EQ(WideCharToMultiByte(halves), "\uFFFDa\uFFFDb\uFFFD");
}

TEST(WideText, CutsWholeCharacters) {
    const std::pair<std::size_t, std::u16string> cases[] = {
        {1, u""}, {2, u"a"}, {3, u"a"}, {4, u"a\U0001F600"}, {5, u"a\U0001F600b"}};
    for (const auto& [size, expected] : cases) {
        char16_t buffer[] = u"......";
        Platform::CopyText(u"a\U0001F600b", buffer, size);
        EXPECT_EQ(buffer, expected);
        EXPECT_EQ(buffer[size], '.') << size;
    }
}
