/*
 * Checks that PrintDouble and ParseDouble use a decimal point even while the process runs in a
 * locale with a decimal comma.
 */
#include "core/TextUtilities.h"

#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <clocale>
#include <cstdio>
#include <cstdlib>

using namespace Orvel::CoreUtilities;

TEST(HostLanguage, ChangesNoNumbers) {
    // A locale with a decimal comma, created for this test.
    const CTemporaryFolder folder;
    // setlocale looks for "comma" in this folder, so the variable must be set first.
    setenv("LOCPATH", folder.GetNative().c_str(), 1);
    ASSERT_EQ(std::system(R"(localedef -i de_DE -f UTF-8 "$LOCPATH/comma")"), 0);
    ASSERT_NE(std::setlocale(LC_ALL, "comma"), nullptr);

    char text[16];
    std::snprintf(text, sizeof text, "%.1f", 2.5);
    EXPECT_STREQ(text, "2,5");
    PrintDouble(text, sizeof text, "%.1f", 2.5);
    EXPECT_STREQ(text, "2.5");
    // PrintDouble must leave the locale of its caller in force.
    std::snprintf(text, sizeof text, "%.1f", 2.5);
    EXPECT_STREQ(text, "2,5");

    double value = 0;
    EXPECT_EQ(ParseDouble("2.5", value), 3);
    EXPECT_EQ(value, 2.5);
    // The locale belongs to the whole process, so later tests would inherit it.
    std::setlocale(LC_ALL, "C");
}
