/*
 * Feeds small tables to BuildRankFiles and compares the texts that it returns under their file
 * names. Rows for ranks, bonuses and twins come first and set the numbers and names that the later
 * card and upgrade rows use. A mistake in a table ends in an exception that names the line.
 */
#include "cards/CardRanks.h"

#include <gmock/gmock.h>

#include <stdexcept>

namespace Cards {
namespace {

using testing::ElementsAre;
using testing::Pair;
using testing::ThrowsMessage;

TEST(CardRanks, EachRankHasItsFiles) {
    // A star multiplies by the numbers of the rank, the first for the min file and the second for
    // the max file: score 10* gives 10 and 15 in rank 1, then 20 and 40 in rank 2. A slash gives
    // one value per rank, and a value without a star is left out of the max file. An indented line
    // continues the card above it.
    EXPECT_THAT(
        BuildRankFiles("# growth\nrank 1 1.5\nrank 2 4\nbonus b icon x\n"
                       "card tower/bow 1 b score 10* | range 80/90 |\n  png bow_{rank}.png"),
        ElementsAre(Pair("tower/bow_1.txt", "dup_bonus b icon x\n"), Pair("tower/bow_1_1_max.txt", "score 15\n"),
                    Pair("tower/bow_1_1_min.txt", "score 10\nrange 80\npng bow_1.png\n"),
                    Pair("tower/bow_1_2_max.txt", "score 40\n"),
                    Pair("tower/bow_1_2_min.txt", "score 20\nrange 90\npng bow_2.png\n")));
}

TEST(CardRanks, TwinsAreStrongerAndOtherwiseTheSame) {
    // The twin factor applies to values with a star: 10 and 20 become 15 and 30, while the range
    // stays 80.
    EXPECT_THAT(
        BuildRankFiles("rank 1 2\ntwin 1.5\nbonus b icon x\ncard tower/bow 1+3 b score 10* | range 80"),
        ElementsAre(Pair("tower/bow_1.txt", "dup_bonus b icon x\n"), Pair("tower/bow_1_1_max.txt", "score 20\n"),
                    Pair("tower/bow_1_1_min.txt", "score 10\nrange 80\n"),
                    Pair("tower/bow_3.txt", "dup_bonus b icon x\n"), Pair("tower/bow_3_1_max.txt", "score 30\n"),
                    Pair("tower/bow_3_1_min.txt", "score 15\nrange 80\n")));
}

TEST(CardRanks, UpgradesHaveAPriceUpToTheLastLevelAndRank) {
    const std::string rows =
        BuildRankFiles("rank 1 1\nrank 1 1\nupgrade common level 0/1 30/20 | rank 2 5 | convert 0 7")
            .at("upgrade/common.txt");
    const auto repeat = [](int count, std::string row) {
        std::string text;
        while (count-- > 0) text += row;
        return text;
    };
    // Rank 1 has 10 levels and rank 2 has 20, so 9 and 19 rows have a price. The last level of a
    // rank and the last rank have bare rows, as nothing follows that could be bought.
    EXPECT_EQ(rows, "rank 2 5\n" + repeat(9, "level 0 30\n") + "level\nrank\n" + repeat(19, "level 1 20\n") +
                        "level\nconvert 0 7\n");
}

TEST(CardRanks, SaysWhichLineIsWrong) {
    for (const auto& [table, message] : {
             std::pair{"rank 1 1\ncard a 1 none score 1", "line 2: there is no bonus 'none'"},
             {"rank 1 x", "line 1: 'x' is no number"},
             {"rank 1 1\nrank 1 1\nrank 1 1\nbonus b c\ncard a 1 b range 1/2", "line 5: '1/2' lacks a rank"},
         }) {
        EXPECT_THAT([&] { BuildRankFiles(table); }, ThrowsMessage<std::invalid_argument>(message));
    }
}

}  // namespace
}  // namespace Cards
