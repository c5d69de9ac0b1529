/*
 * Checks small text helpers: finding enum values by keyword, taking parts of a row of tokens,
 * hashing texts and filtering their characters.
 */
#include <gtest/gtest.h>

#include <limits>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/base/Text.h"
#include "shell/utils/ArrayExtensions.h"
#include "shell/utils/StringExtensions.h"
#include "shell/utils/StringToEnumMapUtils.h"

namespace Qarn {
namespace {

// Lost is -1 because a lookup that finds nothing returns that value if it's given no fallback.
enum class Kind { Lost = -1, Bird = 3, None = 9 };

TEST(StringToEnumMapUtils, FindsValuesByKeyword) {
    const Engine::OrderedMap<std::string, Kind> kinds{{"bird", Kind::Bird}};
    EXPECT_EQ(StringToEnumMapUtils::GetValueForString("bird", kinds), Kind::Bird);
    // Keywords are compared with their case, so this one isn't found.
    EXPECT_EQ(StringToEnumMapUtils::GetValueForString("Bird", kinds), Kind::Lost);
    EXPECT_EQ(StringToEnumMapUtils::GetValueForString(std::nullopt, kinds, Kind::None), Kind::None);
}

TEST(ArrayExtensions, ReturnsPartsOfRows) {
    std::string_view tokens[] = {"a", "b", "c", "d"};
    const RowParams row(tokens);
    EXPECT_EQ(Engine::Join(ArrayExtensions::SubArray(row, 1, 3), " "), "b c d");
    // A part may start right behind the last token if it is empty.
    EXPECT_EQ(ArrayExtensions::SubArray(row, 4, 0).Count(), 0);
    // In the last case startIndex + length doesn't fit into an int, so a check that simply adds
    // them could miss it.
    for (const auto& [startIndex, length] :
         {std::pair(-1, 2), {0, -1}, {2, 3}, {5, 0}, {2, std::numeric_limits<int>::max()}}) {
        EXPECT_THROW(ArrayExtensions::SubArray(row, startIndex, length), std::out_of_range) << startIndex;
    }
}

TEST(StringExtensions, HashesAndFiltersTexts) {
    EXPECT_EQ(StringExtensions::ToMD5(""), "D41D8CD98F00B204E9800998ECF8427E");
    EXPECT_EQ(StringExtensions::ToMD5("message digest"), "F96B697D7CB7938D525A2F31AAF161D0");
    // Only the dragon emoji goes, as it needs two UTF-16 units. The other letters take one each,
    // even the Chinese one.
    EXPECT_EQ(StringExtensions::RemoveUTF16("Größe 龍🐉!"), "Größe 龍!");
}

}  // namespace
}  // namespace Qarn
