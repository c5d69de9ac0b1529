/*
 * Checks the text that Format builds from numbered placeholders, and the formats it refuses with
 * FormatError.
 */
#include "engine/base/Format.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

ENGINE_ENUM(Difficulty, std::int32_t, NORMAL, HARD)

TEST(Format, ReplacesPlaceholders) {
    EXPECT_EQ(Format("{1} of {0}, {1}", 10, "three"), "three of 10, three");
    // Doubled braces stand for single ones, so {{{0}}} gives {True}. Inserted text isn't scanned
    // again, which keeps the {0} in the last argument.
    EXPECT_EQ(Format("{{{0}}} {1} {2}", true, Difficulty::HARD, std::string("<b>{0}</b>")), "{True} HARD <b>{0}</b>");
    EXPECT_EQ(Format("no places"), "no places");
    EXPECT_EQ(Format("{0}", Vec2(1, -2.345f)), "(1.00, -2.35)");
    const std::vector<FormatArgument> gathered{1, 2.5f};
    // A vector of arguments is spread over the placeholders instead of filling {0} alone.
    EXPECT_EQ(Format("{0} {1}", gathered), "1 2.5");
}

TEST(Format, FormatsNumbers) {
    struct Case {
        const char* format;
        FormatArgument argument;
        const char* text;
    };
    // Halves round away from zero as the decimal text reads: 1.005 gives 1.01 although the double
    // lies slightly below it. A result of zero loses its minus sign, D2 doesn't count the sign as
    // a digit, # drops trailing zeros, and text ignores a number format.
    for (const auto& [format, argument, text] : {
             Case{"{0:D2}", 7, "07"},
             Case{"{0:D2}", -7, "-07"},
             Case{"{0:D2}", 123, "123"},
             Case{"{0:0.0}", 3, "3.0"},
             Case{"{0:0.0}", 0.25f, "0.3"},
             Case{"{0:0.0}", -0.35f, "-0.4"},
             Case{"{0:0.0}", 0.349f, "0.3"},
             Case{"{0:0.0}", -0.04, "0.0"},
             Case{"{0:0.00}", 1.005, "1.01"},
             Case{"{0:0.0}", 99.95f, "100.0"},
             Case{"{0:0}", 2.5, "3"},
             Case{"{0:0}", 999999999999999.0, "999999999999999"},
             Case{"{0:0.0000}", 123456789012.0, "123456789012.0000"},
             Case{"{0:0.##}", 2.5f, "2.5"},
             Case{"{0:0.##}", 2.0f, "2"},
             Case{"{0:0.0#}", 20.0f, "20.0"},
             Case{"{0}", 0.1f, "0.1"},
             Case{"{0}", 0.1 + 0.2, "0.3"},
             Case{"{0}", 16777216.0f, "16777216"},
             Case{"{0:N0}", 999, "999"},
             Case{"{0:N0}", -1234567, "-1,234,567"},
             Case{"{0:N2}", 1234.5, "1,234.50"},
             Case{"{0:0.0}", "text", "text"},
         }) {
        EXPECT_EQ(Format(format, argument), text) << format;
    }
}

TEST(Format, RejectsInvalidFormats) {
    for (const char* wrong :
         {"{1}", "{-1}", "{}", "{x}", "{0", "}", "{0}}", "{0:Q}", "{0:D}", "{0:D999}", "{0:0.0x}"}) {
        // With a single argument, {1} already points past the end.
        EXPECT_THROW(Format(wrong, 1), FormatError) << wrong;
    }
}

}  // namespace
}  // namespace Engine
