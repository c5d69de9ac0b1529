/*
 * Checks which cards an invasion allows and how its battle location behaves once the invasion is
 * over or another has begun. Card selection is tested as a plain function of pools, a flag,
 * generation, difficulty and library. The other tests start an invasion in the player's save, make
 * a location for one of its grades and choose a map node. Stars then travel from the node's
 * progress into the save, where a second location or the save's own records show whether they
 * arrived.
 */
#include "levels/locations/InvasionBattleLocation.h"

#include <gmock/gmock.h>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibInvasionsData.h"
#include "levels/LevelDataLoader.h"
#include "map/WorldMapData.h"
#include "support/PlayerTest.h"
#include "support/RunningInvasion.h"

namespace Qarn {
namespace {

using CardBaseId::TOWER_ARCHER, CardBaseId::TOWER_MOONLIGHT, CardBaseId::SPELL_FREEZE;
using enum CardRarity;
using testing::Contains, testing::ElementsAre, testing::Not, testing::Optional;

class InvasionBattleLocationTest : public PlayerTest {
protected:
    const FuseEvolveCardLibrary& Cards() const { return *GameManager::Instance()->FuseEvolveCardLibrary(); }
};

TEST_F(InvasionBattleLocationTest, EventsAllowTheCardsOfTheirGeneration) {
    // The keys are generations. Generation 7 has no entry and takes that of 3, the last one, from
    // which UNDEFINED is dropped.
    const GameConfigs::CardPools pools{{1, {TOWER_ARCHER}}, {3, {SPELL_FREEZE, CardBaseId::UNDEFINED}}};
    const auto select = [&](std::int32_t generation, CampaignDifficulty difficulty) {
        // With the flag set, the selection is limited to the generation's pool. A missing result
        // makes value() throw, which fails the test.
        return SelectCardPool(pools, true, generation, difficulty, Cards()).value();
    };
    EXPECT_THAT(select(1, CampaignDifficulty::NORMAL), ElementsAre(FuseEvolveCardIdent{TOWER_ARCHER, COMMON}));
    // A hard campaign raises the rarity: the archer that is COMMON at normal difficulty is RARE
    // here.
    EXPECT_THAT(select(1, CampaignDifficulty::HARD), ElementsAre(FuseEvolveCardIdent{TOWER_ARCHER, RARE}));
    EXPECT_THAT(select(7, CampaignDifficulty::NORMAL), ElementsAre(FuseEvolveCardIdent{SPELL_FREEZE, COMMON}))
        << "as the last one";

    // Without the flag the pools don't limit the choice: the moonlight tower is in neither of them
    // and still appears. The archer comes at its raised rarity alone, not at both.
    const auto all = SelectCardPool(pools, false, 1, CampaignDifficulty::HARD, Cards());
    EXPECT_THAT(all, Optional(Contains(FuseEvolveCardIdent{TOWER_MOONLIGHT, UNCOMMON})));
    EXPECT_THAT(all, Optional(Contains(FuseEvolveCardIdent{TOWER_ARCHER, RARE})));
    EXPECT_THAT(all, Optional(Not(Contains(FuseEvolveCardIdent{TOWER_ARCHER, COMMON}))));

    const GameConfigs::CardPools empty;
    // Empty pools and absent pools differ. Empty ones still give the full selection when the flag
    // is off and nothing when it is on, while absent ones give nothing even with the flag off.
    EXPECT_EQ(SelectCardPool(empty, false, 1, CampaignDifficulty::HARD, Cards()), all);
    EXPECT_FALSE(SelectCardPool(empty, true, 1, CampaignDifficulty::HARD, Cards()));
    EXPECT_FALSE(SelectCardPool(std::nullopt, false, 1, CampaignDifficulty::HARD, Cards()));
}

// A login replaces the save, and another invasion may begin during the battle.
TEST_F(InvasionBattleLocationTest, OutlivesWhatTheSaveKnowsOfTheInvasion) {
    const GameConfigs::LibInvasion& invasion = RunInvasion(7);
    const GameConfigs::LibInvasionGrade& grade = invasion.grades.front();
    const auto location = InvasionBattleLocation::Enter(invasion, grade);
    location->SetMapNode(location->WorldMapData()->MapNodes().front());
    location->GetMapNodeProgress()->SetStarsEarned(2);
    // A second location for the same grade finds the stars, so they were written to the save and
    // not just kept in the first location.
    EXPECT_EQ(InvasionBattleLocation::Enter(invasion, grade)->WorldProgress()->GetTotalStar(), 2);
    EXPECT_GT(location->Countdown()->left, Engine::TimeSpan());

    EndInvasion();
    EXPECT_EQ(location->Countdown()->left, Engine::TimeSpan());
    // The total becomes 3 and not 5, because the new result replaces the 2 stars of the same node.
    location->GetMapNodeProgress()->SetStarsEarned(3);
    InvasionsProgress& invasions = Save().GetInvasionsProgress();
    InvasionProgress& played = *invasions.GetAllInvasionProgresses().Find(invasion.id);
    EXPECT_EQ(played.GetGradeProgress(grade.id)->worldProgress.GetTotalStar(), 3)
        << "a battle that was begun in time counts";

    // The same invasion runs again under another number. The old location must not take the new
    // run's time for its own, and the new run starts without stars.
    RunInvasion(8);
    EXPECT_EQ(location->Countdown()->left, Engine::TimeSpan());
    EXPECT_EQ(InvasionBattleLocation::Enter(invasion, grade)->WorldProgress()->GetTotalStar(), 0);
    // The old location still accepts the result, but it must not end up in the progress of the new
    // run.
    location->GetMapNodeProgress()->SetStarsEarned(1);
    EXPECT_EQ(invasions.GetInvasionProgress(invasion)->GetGradeProgress(grade.id)->worldProgress.GetTotalStar(), 0);
}

TEST_F(InvasionBattleLocationTest, CrashReportsNameTheInvasion) {
    const GameConfigs::LibInvasion& invasion = RunInvasion(7);
    // Built directly instead of through Enter(), so the number 7 is passed by hand. The grade at
    // index 1 is the one reported as "Hard".
    InvasionBattleLocation location(invasion, invasion.grades.at(1), 7);
    location.SetMapNode(location.WorldMapData()->MapNodes().front());
    const auto values = location.CrashReportValues();
    EXPECT_EQ(values.At("InvasionBattleLocationInvasionId"), "Slime");
    EXPECT_EQ(values.At("InvasionBattleLocationInvasionGradeKey"), "Hard");
    EXPECT_EQ(values.At("InvasionBattleLocationLevelFilePath"), location.LevelFilePath());
}

}  // namespace
}  // namespace Qarn
