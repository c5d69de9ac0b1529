/*
 * Checks how chests are claimed, opened and given seeds, and how their cooldowns run. Each test
 * works on the chests of the current player's document through chests_, and moves time with Wait
 * or sets reset times relative to clock_. The steps within a test build on each other, so their
 * order matters.
 */
#include "save/ChestsSaveData.h"

#include <gmock/gmock.h>

#include <string>

#include "support/CapturedLog.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using enum ChestId;
using enum MaterialId;
using Engine::TimeSpan;
using testing::ElementsAre;
using testing::IsEmpty;

class ChestsSaveDataTest : public SaveTest {
protected:
    ChestsSaveDataTest() {
        // One chest for each way to earn it, and VIDEO without a generator, which can therefore
        // never be claimed.
        Configure(Configuration::CHESTS_DATA_FILE, R"({"Chests": {
            "DAILY": {"Id": "DAILY", "Generator": {"GeneratorType": "COOLDOWN", "Cooldown": 3600}},
            "GOLD": {"Id": "GOLD", "Generator": {"GeneratorType": "MATERIAL", "MaterialId": "WOOD_1", "Count": 3}},
            "STAR": {"Id": "STAR", "Generator": {"GeneratorType": "STARS", "Cooldown": 3600, "StarAmount": 2}},
            "VIDEO": {"Id": "VIDEO"}}})");
    }

    ChestsSaveData& chests_ = Document().GetChestsSaveData();
};

TEST_F(ChestsSaveDataTest, GivesEachChestTheNextSeed) {
    chests_.Load(ParseJson(R"({"RandomSeedBase": 1000})"));
    EXPECT_THAT(chests_.OpenChests(STAR, 1), IsEmpty());
    EXPECT_EQ(Document().DataDirtiness(), PlayerSaveData::Dirtiness::NotDirty);

    chests_.AddChest(STAR, 5);
    // A first seed is the base plus 10002 for this chest: 1000 + 10002 = 11002. Each opened chest
    // takes the next number.
    EXPECT_THAT(chests_.OpenChests(STAR, 2), ElementsAre(11002, 11003));
    EXPECT_EQ(chests_.FindChestSaveSlot(STAR)->seed, 11004);
    // Three of the five chests are left, so asking for nine opens three, and the opened count ends
    // at 2 + 3 = 5.
    EXPECT_THAT(chests_.OpenChests(STAR, 9), ElementsAre(11004, 11005, 11006));
    EXPECT_THAT(chests_.OpenChests(STAR, 1), IsEmpty());
    EXPECT_EQ(chests_.GetChestOpenedFrequency(STAR), 5);
    EXPECT_FALSE(chests_.HasChests());

    // The remainder is below the largest 32-bit integer, so the cast loses nothing.
    const auto seed = static_cast<std::int32_t>(clock_.CurrentTime().Ticks() % 2147483647);
    // A missing base and a base of 0 both count as none. The base is then taken from the clock,
    // and the stored seed is replaced.
    for (const char* withoutSeeds :
         {R"({"Chests": {"STAR": {"Seed": 5}}})", R"({"Chests": {"STAR": {"Seed": 10002}}, "RandomSeedBase": 0})"}) {
        chests_.Load(ParseJson(withoutSeeds));
        EXPECT_EQ(chests_.FindChestSaveSlot(STAR)->seed, 10002 + seed) << withoutSeeds;
    }
}

TEST_F(ChestsSaveDataTest, ChestsAreClaimedForWaitingMaterialsAndStars) {
    EXPECT_FALSE(chests_.AnyChestToClaim(VIDEO));

    EXPECT_TRUE(chests_.AnyChestToClaim(DAILY));
    chests_.Claim(DAILY);
    EXPECT_FALSE(chests_.AnyChestToClaim(DAILY)) << "while the player has one";
    // Opening the chest leaves the cooldown as the one thing that can still prevent a claim.
    chests_.OpenChests(DAILY, 1);
    chests_.SetChestResetTime(DAILY, clock_.CurrentTime() + TimeSpan::FromHours(1));
    EXPECT_FALSE(chests_.AnyChestToClaim(DAILY));
    Wait(TimeSpan::FromHours(1));
    EXPECT_TRUE(chests_.AnyChestToClaim(DAILY));

    Document().AddMaterial(WOOD_1, 7);
    // 7 / 3 gives two chests. One Claim takes both and leaves 7 - 6 = 1 wood.
    EXPECT_EQ(chests_.GetClaimableCount(GOLD), 2);
    chests_.Claim(GOLD);
    EXPECT_EQ(chests_.GetChestCount(GOLD), 2);
    EXPECT_EQ(Document().GetMaterial(WOOD_1), 1);

    StarChestProgress& stars = chests_.GetStarChestProgress();
    stars.AddUnassignedStars(3);
    stars.AddOneCurrentStar();
    // Three unassigned stars don't help: the chest needs two current ones, and there is one.
    EXPECT_FALSE(chests_.AnyChestToClaim(STAR));
    stars.AddOneCurrentStar();
    chests_.Claim(STAR);
    EXPECT_EQ(chests_.GetChestCount(STAR), 1);
    EXPECT_EQ(stars.CurrentStars() + stars.UnassignedStars(), 0);
    EXPECT_EQ(chests_.GetCooldownLeft(STAR), TimeSpan::FromHours(1));
}

TEST_F(ChestsSaveDataTest, ACooldownBeginsAnewWhenTheServersClockWasAhead) {
    chests_.SetChestResetTime(DAILY, clock_.CurrentTime() + TimeSpan::FromDays(400));
    EXPECT_EQ(chests_.GetCooldownLeft(DAILY), TimeSpan::FromHours(1));
    // If just the answer were cut to an hour, the stored date would still be far ahead now and the
    // chest would still be waiting. The new hour must really run out.
    Wait(TimeSpan::FromMinutes(61));
    EXPECT_FALSE(chests_.IsCooldowning(DAILY));
}

}  // namespace
}  // namespace Qarn
