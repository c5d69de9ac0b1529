/*
 * Checks how grade, day, affinity and resets of a play shape an assault battle: its map, levels,
 * rewards, lent card, card pool and strength. A location is built from a play directly or entered
 * through the save, where its progress is kept. Its map node has to be set before a level is
 * loaded for it. One test goes on using a location after its play has been replaced.
 */
#include "levels/locations/AssaultBattleLocation.h"

#include <gmock/gmock.h>

#include <set>
#include <string>

#include "cards/Card.h"
#include "config/LibAssaultsData.h"
#include "levels/LevelDataLoader.h"
#include "map/WorldMapData.h"
#include "support/OpenAssault.h"
#include "support/PlayerTest.h"

namespace Qarn {
namespace {

using enum AssaultGradeId;
using Play = AssaultBattleLocation::Play;

class AssaultBattleLocationTest : public PlayerTest {
protected:
    static const GameConfigs::LibAssault& Pibbin() {
        return *GameManager::Instance()->LibraryManager()->AssaultsData().GetAssault(AssaultId::Pibbin);
    }
};

TEST_F(AssaultBattleLocationTest, GradesResetsAndDaysHaveDifferentMaps) {
    // On day 20460 Hard has the map that Easy gets a day later, so the grades differ within a day.
    // A reset changes the map without a new day, from lake to grove for Easy.
    const struct {
        AssaultGradeId grade;
        std::int32_t day, resets;
        std::string map;
    } cases[] = {
        {Easy, 20'460, 0, "lake"},   {Hard, 20'460, 0, "canyon"},  {Vorrel, 20'460, 0, "forest"},
        {Easy, 20'461, 0, "canyon"}, {Easy, 20'463, 0, "glacier"}, {Easy, 20'460, 1, "grove"},
        {Vorrel, 20'460, 2, "lake"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(std::string(Engine::Enum::Name(each.grade)) + ' ' + std::to_string(each.day) + ' ' +
                     std::to_string(each.resets));
        const AssaultBattleLocation location(Pibbin(), each.grade,
                                             {.dailyGeneration = each.day, .resetCount = each.resets});
        // Addresses are compared, so a location must use the shared map data and not a copy.
        EXPECT_EQ(location.WorldMapData(), &WorldMapData::Get("worldmap/raid_" + each.map));
    }
}

// On each day of two weeks, at each node of each grade, under each affinity.
TEST_F(AssaultBattleLocationTest, EveryBattleHasEnemiesRewardsAndASuitableScore) {
    constexpr std::size_t Stars = 3;
    // The highest rating of the grade before, over all its days and nodes, so even the easiest
    // battle of a grade must surpass it. This needs the grades in order from easy to hard.
    std::int32_t lastRating = 0;
    for (const auto& [id, grade] : Pibbin().grades) {
        std::int32_t highest = 0;
        for (std::int32_t day = 20'460; day < 20'474; ++day) {
            const auto affinity = static_cast<AffinityDomain>(day % 4);
            AssaultBattleLocation location(Pibbin(), id, {.dailyGeneration = day, .affinity = affinity});
            std::set<std::string> levels;
            for (const MapNodeData& node : location.WorldMapData()->MapNodes()) {
                SCOPED_TRACE(std::string(Engine::Enum::Name(id)) + ' ' + std::to_string(day) + ' ' +
                             std::to_string(node.tag));
                // The node has to be set first, as the level path, the level, its rewards and the
                // lent card are asked of the location for this node.
                location.SetMapNode(node);
                levels.insert(location.LevelFilePath());
                const auto level = LevelDataLoader::LoadLevel(location, LevelDataLoadMode::Battle);
                EXPECT_EQ(location.GetLevelRewards(*level).size(), Stars);
                EXPECT_GT(level->DifficultyRating(), lastRating) << "a grade is harder than the one before";
                highest = std::max(highest, level->DifficultyRating());
                const auto lent = location.LentCard();
                ASSERT_TRUE(lent);
                EXPECT_TRUE(level->HasCardInCardPool(lent->CardDescriptor().Ident()));
                EXPECT_LT(lent->Score(), level->DifficultyRating() / 3) << "the other cards matter, too";
            }
            EXPECT_GE(levels.size(), 4u) << "a map has different battles";
        }
        lastRating = highest;
    }
}

TEST_F(AssaultBattleLocationTest, GradesAskForRaritiesAndAffinities) {
    using enum CardRarity;
    // The affinity of the play gets the factor 1.3 and the next one 0.7: places 1 and 2 for Sun, 2
    // and 3 for Moon. Easy keeps the defaults even under Sun, and so does Hard in a neutral play.
    const struct {
        AssaultGradeId grade;
        AffinityDomain affinity;
        std::set<CardRarity> rarities;
        AffinityFactors factors;
    } cases[] = {
        {Easy, AffinityDomain::Sun, {COMMON, UNCOMMON}, {}},
        {Hard, AffinityDomain::Sun, {UNCOMMON, RARE}, {1, 1.3f, 0.7f, 1}},
        {Hard, AffinityDomain::Neutral, {UNCOMMON, RARE}, {}},
        {Vorrel, AffinityDomain::Moon, {RARE, EPIC}, {1, 1, 1.3f, 0.7f}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        const AssaultBattleLocation location(Pibbin(), each.grade, {.affinity = each.affinity});
        EXPECT_EQ(location.AffinityFactorsOverride(), each.factors);
        std::set<CardRarity> rarities;
        std::set<CardBaseId> cards;
        const auto pool = location.CardPoolsOverride();
        ASSERT_TRUE(pool);
        for (const FuseEvolveCardIdent& card : *pool) {
            rarities.insert(card.rarity);
            // The set counts a card once, however many variants of it are in the pool.
            cards.insert(card.baseId);
        }
        EXPECT_EQ(rarities, each.rarities);
        EXPECT_GT(cards.size(), 50u) << "nobody is locked out";
    }
}

TEST_F(AssaultBattleLocationTest, ANodeHasItsOwnStrength) {
    const GameConfigs::LibAssaultGrade& grade = Pibbin().grades.At(Hard);
    AssaultBattleLocation location(Pibbin(), Hard, {.dailyGeneration = 20'460});
    EXPECT_EQ(location.PowerLevelAdjustment(), grade.powerLevelAdjustment.front()) << "no node is chosen yet";
    for (const std::int32_t tag : {1, 4}) {
        location.SetMapNode(*location.WorldMapData()->GetMapNode(tag));
        const auto level = LevelDataLoader::LoadLevel(location, LevelDataLoadMode::LevelPreparationPopup);
        // Tags count from 1 and the list from 0, so tag 4 takes the entry at index 3.
        EXPECT_EQ(location.PowerLevelAdjustment(), grade.powerLevelAdjustment[tag - 1]);
        // A shift by level and node is added: a level id of 100 and tag 4 give 104 % 32 - 16 = -8.
        // For ids from 0 up it stays between -16 and 15.
        EXPECT_EQ(location.GetDifficultyRatingAdjustment(*level),
                  grade.difficultyRatingAdjustment[tag - 1] + (level->LevelId() + tag) % 32 - 16);
    }
}

// A login replaces the save, and the next assault removes what is left of this one.
TEST_F(AssaultBattleLocationTest, OutlivesItsDayAndItsEvent) {
    const GameConfigs::LibAssault& assault = OpenAssault({.left = Engine::TimeSpan::FromHours(1)});
    const auto location = AssaultBattleLocation::Enter(assault, Easy);
    location->SetMapNode(*location->WorldMapData()->GetMapNode(1));
    location->GetMapNodeProgress()->SetStarsEarned(2);
    // Entering again finds the same progress in the save, while another grade has its own.
    EXPECT_EQ(AssaultBattleLocation::Enter(assault, Easy)->WorldProgress()->GetTotalStar(), 2);
    EXPECT_EQ(AssaultBattleLocation::Enter(assault, Hard)->WorldProgress()->GetTotalStar(), 0);
    EXPECT_LE(location->Countdown()->left, Engine::TimeSpan::FromHours(1));
    EXPECT_GT(location->Countdown()->left, Engine::TimeSpan());

    AssaultsProgress& assaults = Save().GetAssaultsProgress();
    // A new play takes the place of the old one in the save. The location goes on writing to its
    // old progress, which therefore has to outlive the replacement and must not reach the new
    // play.
    assaults.BeginDay(assault).InsertGradeProgress(Easy);
    EXPECT_EQ(AssaultBattleLocation::Enter(assault, Easy)->WorldProgress()->GetTotalStar(), 0) << "a reset";
    location->GetMapNodeProgress()->SetStarsEarned(3);
    EXPECT_EQ(AssaultBattleLocation::Enter(assault, Easy)->WorldProgress()->GetTotalStar(), 0);
    EXPECT_EQ(location->WorldProgress()->GetTotalStar(), 3) << "the battle belongs to the play before";

    // An event that is over, and then one of another generation, must both give zero and not a
    // negative time.
    OpenAssault({.left = -Engine::TimeSpan::FromHours(1)});
    EXPECT_EQ(location->Countdown()->left, Engine::TimeSpan());
    OpenAssault({.generation = 4});
    EXPECT_EQ(location->Countdown()->left, Engine::TimeSpan());
    // Entering in generation 4 starts without stars; the one earned late in the old location must
    // not show up there.
    AssaultBattleLocation::Enter(assault, Easy);
    location->GetMapNodeProgress()->SetStarsEarned(1);
    EXPECT_EQ(AssaultBattleLocation::Enter(assault, Easy)->WorldProgress()->GetTotalStar(), 0);
}

TEST_F(AssaultBattleLocationTest, CrashReportsNameTheAssault) {
    AssaultBattleLocation location(Pibbin(), Hard, {.dailyGeneration = 750, .resetCount = 1});
    location.SetMapNode(*location.WorldMapData()->GetMapNode(1));
    const auto values = location.CrashReportValues();
    // One reset raises the reported generation from 750 to 761, so it isn't simply the day.
    EXPECT_EQ(values.At("AssaultBattleLocationAssaultGeneration"), "761");
    EXPECT_EQ(values.At("AssaultBattleLocationAssaultId"), "Pibbin");
    EXPECT_EQ(values.At("AssaultBattleLocationAssaultGradeId"), "Hard");
    EXPECT_EQ(values.At("AssaultBattleLocationLevelFilePath"), location.LevelFilePath());
}

}  // namespace
}  // namespace Qarn
