/*
 * Checks how the client turns an answer of the server into objects, by parsing JSON text and
 * handing it straight to the type that reads it, without a connection.
 */
#include <gtest/gtest.h>

#include "data/json/JsonText.h"
#include "network/FriendDetailsData.h"
#include "network/MonthlyXpTracker.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

class AnswersTest : public SaveTest {};

TEST_F(AnswersTest, AFriendHasCards) {
    // The friend's card names only a base and a rarity, so the card library is given a RARE archer
    // first.
    Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, R"({"CardBases": {"TOWER_ARCHER": {
        "BaseDescriptor": {"BaseId": "TOWER_ARCHER", "Group": "TOWER"}, "DescriptorInfos": [{"Rarity": "RARE"}]}}})");
    FriendDetailsData answer(ParseJson(R"({"Avatar": {"AvatarLevel": 5}, "TotalStars": 30,
        "Cards": {"CardLumps": [{"Base": "TOWER_ARCHER", "Rarity": "RARE", "Level": 7}]}})"));
    EXPECT_EQ(answer.avatarSaveData.GetAvatarLevel(), 5);
    ASSERT_EQ(answer.cards.GetAllCards().size(), 1u);
    EXPECT_EQ(answer.cards.GetAllCards()[0]->Level(), 7);
}

TEST_F(AnswersTest, TheExperienceOfAnotherUserIsIgnored) {
    // The same answer is read for two users: "ann" gets her 500, while "bob" gets the marker for
    // an unknown gain.
    const Json answer = ParseJson(R"({"UserId": "ann", "XpGain": 500})");
    EXPECT_EQ(MonthlyXpTracker(answer, "ann").xpGain, 500);
    EXPECT_EQ(MonthlyXpTracker(answer, "bob").xpGain, MonthlyXpTracker::UNKNOWN_XP_GAIN);
}

}  // namespace
}  // namespace Qarn
