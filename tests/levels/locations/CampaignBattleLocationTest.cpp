/*
 * Checks how a campaign location shapes its battles: which cards a map node allows, how much mana
 * a kill gives and how much luck the player starts with. The fixture installs a default save and a
 * campaign with two milestones, which the tests combine with nodes of a real map. The battle tests
 * follow one path: choose a node, load the level through the location, hand both to the fight and
 * then measure. The node comes first because the level file is the node's.
 */
#include "config/LibCampaignsData.h"
#include "levels/locations/CampaignBattleLocation.h"

#include "battle/hub/LifeController.h"
#include "battle/hub/ManaController.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibraryManager.h"
#include "map/WorldMapData.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/BattleTest.h"

namespace Qarn {
namespace {

class CampaignBattleLocationTest : public BattleTest {
protected:
    CampaignBattleLocationTest() {
        // The default save is made from the library, so the configuration has to be loaded before
        // the next line runs.
        Await(app, game.ConfigurationLoaded());
        GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(game.LibraryManager()->DefaultPlayerSaveData()));
        campaign.milestones.resize(2);
        campaign.milestones[0].mapNode = 3;
        campaign.milestones[0].cardPool = {CardBaseId::TOWER_ARCHER};
        campaign.milestones[1].mapNode = 6;
        // UNDEFINED stands in the pool to show that it is dropped: the override for this milestone
        // is expected to hold the freeze spell alone.
        campaign.milestones[1].cardPool = {CardBaseId::UNDEFINED, CardBaseId::SPELL_FREEZE};
    }

    GameManager& game = *GameManager::Instance();
    GameConfigs::LibCampaign campaign;
    // Members are initialised before the constructor's body, so the map is fetched before the wait
    // for the configuration.
    const WorldMapData& map = WorldMapData::Get("worldmap/meadow");
};

TEST_F(CampaignBattleLocationTest, OnlyCardsOfTheNextMilestoneMayBePlayed) {
    CampaignBattleLocation location(campaign, map, CampaignDifficulty::NORMAL, *game.FuseEvolveCardLibrary());
    EXPECT_FALSE(location.CardPoolsOverride());
    const auto pool = [&](std::int32_t tag) {
        location.SetMapNode(*map.GetMapNode(tag));
        return location.CardPoolsOverride();
    };
    const std::vector<FuseEvolveCardIdent> archer{{CardBaseId::TOWER_ARCHER, CardRarity::COMMON}},
        freeze{{CardBaseId::SPELL_FREEZE, CardRarity::COMMON}};
    // A milestone's pool covers the nodes up to and including its own: nodes 1 and 3 belong to the
    // milestone at 3, node 4 to the one at 6, and node 8 lies behind both and has no restriction.
    EXPECT_EQ(pool(1), archer);
    EXPECT_EQ(pool(3), archer);
    EXPECT_EQ(pool(4), freeze);
    EXPECT_EQ(pool(8), std::nullopt) << "after the last milestone";
    // The last call of pool() left the location at node 8.
    EXPECT_EQ(location.LevelFilePath(), "level/" + map.GetMapNode(8)->levelFileName);
}

TEST_F(CampaignBattleLocationTest, KilledEnemiesGiveMoreManaInHardCampaigns) {
    // A copy, so that the changed bonus doesn't reach the library's type.
    UnitType type = TypeOf("mino/grunt");
    type.manaBonusOnDefeat = 5;
    // The first element names std::pair to give the list its type, which the second then takes
    // over. A bonus of 5 becomes 6 in a hard campaign.
    for (const auto& [difficulty, mana] : {std::pair{CampaignDifficulty::NORMAL, 5}, {CampaignDifficulty::HARD, 6}}) {
        const auto location =
            std::make_shared<CampaignBattleLocation>(campaign, map, difficulty, *game.FuseEvolveCardLibrary());
        location->SetMapNode(*map.GetMapNode(1));
        fight->InitAndRenderLevel(LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::Battle), location, 1);
        fight->StartFight({});
        // Read after the start of the fight, so that the mana the player begins with doesn't count
        // as a bonus.
        const std::int32_t before = fight->ManaController().CurrentMana();
        UnitModel& enemy = Enemy(type, {400, 440});
        enemy.HurtDirect(enemy.MaxHealth(), HurtType::MELEE, {});
        EXPECT_EQ(fight->ManaController().CurrentMana() - before, mana);
        fight->ResetBattle();
    }
}

TEST_F(CampaignBattleLocationTest, AnotherTryBringsBeginnersLuck) {
    struct {
        // The counts 9, 3 and 6 give a luck of 5 at avatar level 1 but none at level 7, while
        // level 6 still gets 4 after a loss. One play with neither a win nor a loss gives 3, more
        // than the 2 after a win.
        int avatarLevel, played, won, lost;
        float luck;
    } const cases[] = {{1, 0, 0, 0, 0}, {1, 1, 1, 0, 2}, {6, 1, 0, 1, 4},
                       {1, 1, 0, 0, 3}, {1, 9, 3, 6, 5}, {7, 9, 3, 6, 0}};
    int tag = 0;
    for (const auto& [avatarLevel, played, won, lost, luck] : cases) {
        const auto location = std::make_shared<CampaignBattleLocation>(campaign, map, CampaignDifficulty::NORMAL,
                                                                       *game.FuseEvolveCardLibrary());
        // Another node for each case, since the counters are only incremented here and would add
        // up on a node used twice.
        location->SetMapNode(*map.GetMapNode(++tag));
        GameManager::PlayerSave()->GetAvatarSaveData().SetAvatarLevel(avatarLevel);
        MapNodeProgress& node = *location->GetMapNodeProgress();
        for (int i = 0; i < played; ++i) node.IncrementPlayCount();
        for (int i = 0; i < won; ++i) node.IncrementWonCount();
        for (int i = 0; i < lost; ++i) node.IncrementLostCount();
        fight->InitAndRenderLevel(LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::Battle), location, 1);
        fight->StartFight({});
        EXPECT_EQ(fight->Luck(), luck) << tag;
        fight->ResetBattle();
    }
}

TEST_F(CampaignBattleLocationTest, LostLivesBringBeginnersLuck) {
    const auto location = std::make_shared<CampaignBattleLocation>(campaign, map, CampaignDifficulty::NORMAL,
                                                                   *game.FuseEvolveCardLibrary());
    location->SetMapNode(*map.GetMapNode(1));
    struct {
        // Three points of luck for each lost life, so 3 lives give 9 and 4 give 12. Level 9 still
        // gets them and level 10 doesn't, a higher limit than the one for another try.
        int avatarLevel, lostLives;
        float luck;
    } const cases[] = {{5, 3, 9}, {9, 4, 12}, {10, 3, 0}};
    for (const auto& [avatarLevel, lostLives, luck] : cases) {
        GameManager::PlayerSave()->GetAvatarSaveData().SetAvatarLevel(avatarLevel);
        fight->InitAndRenderLevel(LevelDataLoader::LoadLevel(*location, LevelDataLoadMode::Battle), location, 1);
        // The lives are set after the level is loaded and before the damage, so the loss is
        // counted from ten. The node has no plays, which keeps the luck for another try out of the
        // result.
        fight->LifeController().Init(10);
        fight->LifeController().TakeDamage(lostLives);
        EXPECT_EQ(fight->Luck(), luck) << avatarLevel;
    }
}

}  // namespace
}  // namespace Qarn
