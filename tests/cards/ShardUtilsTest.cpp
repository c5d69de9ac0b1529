/*
 * Checks when shards and shard chests of an assault expire, which chests count as shard chests,
 * and how strong a lent card is made. The first two tests use a schedule with two assaults and
 * move the clock with Wait, while the player's materials and chests live in the save document. The
 * last one works with the cards of a PlayerTest and compares scores.
 */
#include "cards/ShardUtils.h"

#include <gmock/gmock.h>

#include "map/AssaultManager.h"
#include "support/PlayerTest.h"
#include "support/SaveTest.h"

namespace Qarn {
namespace {

using Engine::TimeSpan;
using enum MaterialId;

// An assault on 2 and 3 May, whose shop closes on 5 May, and the next one from 10 May on. The clock stands at noon on
// 1 May.
class ShardUtilsTest : public SaveTest {
protected:
    ShardUtilsTest() {
        Configure(Configuration::ASSAULTS_DATA_FILE, R"({"ShardValues": {},
            "Assaults": [{"Id": "Pibbin", "Scheduler": {}, "Levels": {}, "WorldMaps": {}}]})");
        Configure(Configuration::CHESTS_DATA_FILE, R"({"Chests": {
            "DAILY": {"Id": "DAILY", "ContentClasses": [{"Rewards": [{"Rewards": {"RewardItems": [
                {"Type": "MATERIAL", "Params": {"MaterialId": "WOOD_1"}},
                {"Type": "MATERIAL", "Params": {"MaterialId": "SHARD_RARE"}}]}}]}]},
            "ASSAULT_PIBBIN_EASY": {"Id": "ASSAULT_PIBBIN_EASY", "ContentClasses": [{"Rewards": [
                {"Rewards": {"RewardItems": [{"Type": "GOLD"}]}},
                {"Rewards": {"RewardItems": [{"Type": "MATERIAL", "Params": {"MaterialId": "SHARD_RARE"}}]}}]}]}}})");
        // The library must have its configuration by now, since Build takes the assaults from
        // there. The schedules come after it, as they are set on the manager that Build makes.
        assaults_.Build(GameManager::Instance()->LibraryManager()->AssaultsData());
        assaults_()->SetSchedules(ParseJson(R"({
            "CurrentAssault": {"AssaultId": "Pibbin", "Generation": 3, "StartDate": "2024-05-02T00:00:00Z",
                "EndDate": "2024-05-04T00:00:00Z", "ClearanceDate": "2024-05-06T00:00:00Z"},
            "UpcomingAssault": {"AssaultId": "Pibbin", "Generation": 4, "StartDate": "2024-05-10T00:00:00Z",
                "EndDate": "2024-05-12T00:00:00Z", "ClearanceDate": "2024-05-14T00:00:00Z"}})"));
    }
    GameManager::Manager<AssaultManager>& assaults_ = GameManager::Instance()->AssaultManager;
};

TEST_F(ShardUtilsTest, ShardsExpireWithTheShopOfTheirAssault) {
    Document().AddMaterial(SHARD_RARE, 1);
    Document().GetChestsSaveData().AddChest(ChestId::ASSAULT_PIBBIN_EASY, 1);
    // The clock now stands at noon on 2 May, day 2.5, when the first assault is running.
    Wait(TimeSpan::FromDays(1));
    EXPECT_FALSE(ShardUtils::HasExpiredShards()) << "they wait for the first assault that the player sees";
    EXPECT_FALSE(ShardUtils::HasExpiredShardChests());
    ShardUtils::MarkShardShopSeen();
    EXPECT_TRUE(ShardUtils::HasSeenShardShop());
    struct Case {
        double day;  // of May
        bool hasExpired;
    };
    double today = 2.5;
    // The shop is open until the clearance date, midnight before 6 May, so day 5 is still in time
    // although the assault ended on 4 May, and day 7 is too late. On day 11 the next assault is
    // running, but the old shards don't become valid again.
    for (const auto& [day, hasExpired] : {Case{3, false}, {5, false}, {7, true}, {11, true}}) {
        Wait(TimeSpan::FromDays(day - today));
        today = day;
        assaults_()->GetUpcomingAssault();  // begins the next one
        EXPECT_EQ(ShardUtils::HasExpiredShards(), hasExpired) << day;
        EXPECT_EQ(ShardUtils::HasExpiredShardChests(), hasExpired) << day;
    }
    // With the chest gone, one old shard alone is enough to keep the mark at the old assault. Once
    // that is gone too, the mark moves on and a new shard belongs to the running assault.
    Document().GetChestsSaveData().OpenChests(ChestId::ASSAULT_PIBBIN_EASY, 1);
    ShardUtils::MarkShardShopSeen();
    EXPECT_TRUE(ShardUtils::HasExpiredShards()) << "the next assault waits until they are converted";
    Document().SubtractMaterial(SHARD_RARE, 1);
    ShardUtils::MarkShardShopSeen();
    Document().AddMaterial(SHARD_RARE, 1);
    EXPECT_FALSE(ShardUtils::HasExpiredShards());
}

TEST_F(ShardUtilsTest, TheFirstMaterialSaysWhatAChestIsFor) {
    // The daily chest can contain SHARD_RARE, but its first material is WOOD_1. In the assault
    // chest the gold before the shards is no material and is passed over.
    EXPECT_FALSE(ShardUtils::ContainsShards(ChestId::DAILY));
    EXPECT_FALSE(ShardUtils::ContainsShards(ChestId::GOLD)) << "it has no configuration";
    ChestsSaveData& chests = Document().GetChestsSaveData();
    for (const ChestId id : {ChestId::DAILY, ChestId::ASSAULT_PIBBIN_EASY}) chests.AddChest(id, 1);
    EXPECT_THAT(ShardUtils::GetShardChests(), testing::ElementsAre(ChestId::ASSAULT_PIBBIN_EASY));
}

TEST(ShardCardTest, IsAsStrongAsTheStageAsksUnlessTheOwnOneIsStronger) {
    // PlayerTest serves as a plain object here. It needs an empty TestBody, which is pure virtual
    // in GoogleTest, and the using declaration makes Save accessible.
    struct Game : PlayerTest {
        using PlayerTest::Save;
        void TestBody() override {}
    } game;
    const FuseEvolveCardDescriptor& archer = *GameManager::Instance()->FuseEvolveCardLibrary()->GetCardDescriptor(
        {CardBaseId::TOWER_ARCHER, CardRarity::COMMON});
    Card previous(archer);
    const std::int32_t firstScore = previous.Score();
    // The level of the card passed in doesn't matter: a first-level card already beats this score,
    // so the result goes down from level 3 to 1.
    EXPECT_EQ(ShardUtils::AdjustShardCard(Card(archer, 2, 3, 4), firstScore - 1).Level(), 1);

    Card own(archer, 2, 2);
    const std::int32_t ownScore = own.Score();
    // No own archer may be in the save for the next checks, as it would change the result.
    game.Save().GetFuseEvolveCardSaveData().ClearAllLumps();
    const Card lent = ShardUtils::AdjustShardCard(previous, ownScore);
    // Without an own card, the score that is asked for has to be exceeded. Level 2 of rank 2 would
    // just equal it, so the card goes on to level 3.
    EXPECT_GT(lent.Score(), ownScore);
    EXPECT_EQ(lent.Rank(), 2);
    EXPECT_EQ(lent.Level(), 3) << "the first one that is stronger";
    // No card reaches this score, so the climb must stop at the last level of the last rank.
    EXPECT_TRUE(ShardUtils::AdjustShardCard(previous, 1'000'000).IsMaxed());

    game.Save().GetFuseEvolveCardSaveData().GetAllLumps().Add(FuseEvolveCardSaveLump(own));
    // An own card that equals the score is enough, so the lent one has its level 2. One point more
    // and the own one falls short, which leads to level 3 as before.
    EXPECT_EQ(ShardUtils::AdjustShardCard(previous, ownScore).Level(), 2);
    EXPECT_EQ(ShardUtils::AdjustShardCard(previous, ownScore + 1).Level(), 3);
}

}  // namespace
}  // namespace Qarn
