/*
 * Parses one skin fifty times on each of two threads while the process uses a locale with a
 * decimal comma, and expects the sum 0.5+0.75 to be read and written with a point.
 */
#include "tests/SkinEngine/SkinCalls.h"

#include <gtest/gtest.h>

#include <clocale>
#include <cstdlib>
#include <thread>

using namespace Orvel::SkinEngine;

TEST(SkinParserThreads, ReadTheSameNumbersInEveryLocale) {
    // Creates a locale with a decimal comma.
    const CTemporaryFolder folder;
    setenv("LOCPATH", folder.GetNative().c_str(), 1);
    // LOCPATH has to be set first, because both this command and setlocale use it to locate the
    // folder.
    ASSERT_EQ(std::system(R"(localedef -i de_DE -f UTF-8 "$LOCPATH/comma")"), 0);
    ASSERT_NE(std::setlocale(LC_ALL, "comma"), nullptr);

    const auto parse = [] {
        CSkinCalls skin;
        for (int i = 0; i < 50; ++i) {
            EXPECT_TRUE(
                skin.Parse("<MODEL><VARIABLE id='v' formula='0.5+0.75'/>"
                           "<X a='$v$'/></MODEL>"));
            EXPECT_EQ(skin.calls, "MODEL; X a=1.25; /X; /MODEL; ");
            EXPECT_STREQ(std::setlocale(LC_ALL, nullptr), "comma");
        }
    };
    std::thread other(parse);
    parse();
    other.join();
    // The locale belongs to the whole process, so later tests would inherit the comma.
    std::setlocale(LC_ALL, "C");
}
