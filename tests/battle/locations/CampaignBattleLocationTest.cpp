/*
 * Checks what a campaign adds to a battle: the cards that may be played at a map node and the mana
 * for kills. The fixture loads the game's configuration for the card library but makes up a
 * campaign with milestones at nodes 3 and 6, so the expected pools don't depend on the configured
 * campaigns.
 */
#include "battle/locations/CampaignBattleLocation.h"

#include <gmock/gmock.h>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibraryManager.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

class CampaignBattleLocationTest : public BattleTest {
protected:
    CampaignBattleLocationTest() {
        Await(app, configuration.Load());
        // The card library is an optional member because its data is there only once the loading
        // above is done.
        cards.emplace(configuration.FuseEvolveCardsData(), configuration.MaterialData().MaterialDescriptorData());
        campaign.milestones.resize(2);
        campaign.milestones[0].mapNode = 3;
        campaign.milestones[0].cardPool = {CardBaseId::TOWER_ARCHER};
        campaign.milestones[1].mapNode = 6;
        campaign.milestones[1].cardPool = {CardBaseId::UNDEFINED, CardBaseId::SPELL_FREEZE};
    }

    GameConfigs::LibraryManager configuration;
    std::optional<FuseEvolveCardLibrary> cards;
    GameConfigs::LibCampaign campaign;
};

// Before a node is set nothing is overridden. Nodes 1 and 3 get the pool of the milestone at 3,
// which counts itself; node 4 is past it and gets that of 6, without its UNDEFINED entry.
TEST_F(CampaignBattleLocationTest, OnlyCardsOfTheNextMilestoneMayBePlayed) {
    CampaignBattleLocation location(campaign, CampaignDifficulty::NORMAL, "level", 5, *cards);
    EXPECT_FALSE(location.CardPoolsOverride());
    const auto pool = [&](std::int32_t tag) {
        location.SetMapNode(tag, "first_steps");
        return location.CardPoolsOverride();
    };
    const std::vector<FuseEvolveCardIdent> archer{{CardBaseId::TOWER_ARCHER, CardRarity::COMMON}},
        freeze{{CardBaseId::SPELL_FREEZE, CardRarity::COMMON}};
    EXPECT_EQ(pool(1), archer);
    EXPECT_EQ(pool(3), archer);
    EXPECT_EQ(pool(4), freeze);
    EXPECT_EQ(pool(7), freeze) << "after the last milestone";
    EXPECT_EQ(location.LevelFilePath(), "level/first_steps");
}

TEST_F(CampaignBattleLocationTest, KilledEnemiesGiveMoreManaInHardCampaigns) {
    UnitType type = TypeOf("mino/grunt");
    type.manaBonusOnDefeat = 5;
    for (const auto& [difficulty, mana] : {std::pair{CampaignDifficulty::NORMAL, 5}, {CampaignDifficulty::HARD, 6}}) {
        const auto location = std::make_shared<CampaignBattleLocation>(campaign, difficulty, "level", 5, *cards);
        location->SetMapNode(1, "first_steps");
        fight->InitAndRenderLevel(LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::Battle), location, 1);
        fight->StartFight({});
        const std::int32_t before = fight->CurrentMana();
        UnitModel& enemy = Enemy(type, {400, 440});
        enemy.HurtDirect(enemy.MaxHealth(), HurtType::MELEE, {});
        // A difference is compared, since the fight may begin with mana of its own.
        EXPECT_EQ(fight->CurrentMana() - before, mana);
        fight->ResetBattle();
    }
}

}  // namespace
}  // namespace Qarn
