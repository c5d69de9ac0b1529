/*
 * Pins the scene table and the lists of enum values by some of their sizes and end entries, so
 * that an accidental change there shows up here and a wanted one needs new numbers.
 */
#include <gmock/gmock.h>

#include "shell/constants/BattleActionNames.h"
#include "shell/constants/BattleNumbers.h"
#include "shell/constants/ClanQuests.h"
#include "shell/constants/EnumLists.h"
#include "shell/constants/GameStates.h"
#include "shell/constants/QuestId.h"
#include "shell/constants/SpellKey.h"
#include "shell/constants/TextureNames.h"

namespace Qarn::Constants {
namespace {

using testing::ElementsAre;

TEST(ConstantsTest, EachSceneKnowsItsScreens) {
    // The names are collected in the table's own order, as ElementsAre compares the order too.
    std::vector<std::string> scenes;
    for (const auto& [scene, states] : GameStates::DependantStateIds()) scenes.push_back(scene);
    EXPECT_THAT(scenes, ElementsAre("Bootstrap", "Reload", "Lobby", "Battle"));
    const auto& lobby = GameStates::DependantStateIds().At("Lobby");
    EXPECT_EQ(lobby.size(), 16);
    EXPECT_EQ(lobby.front(), GameStateId::Dashboard);
    EXPECT_EQ(lobby.back(), GameStateId::ChestsProbability);
}

TEST(ConstantsTest, ListsLeaveOutWhatStandsForNoneOrAll) {
    EXPECT_EQ(FactionMultiplierTypes().size(), 15);
    // FactionMultiplierTypes starts with UNKNOWN and UnitActionTypes ends with ALL, so a loop over
    // either list meets these values too.
    EXPECT_EQ(FactionMultiplierTypes().front(), FactionType::UNKNOWN);
    EXPECT_EQ(TowerSlugUpgradeTypes().size(), 52);
    EXPECT_EQ(UnitActionTypes().front(), UnitActionType::READY);
    EXPECT_EQ(UnitActionTypes().back(), UnitActionType::ALL);
    EXPECT_EQ(ChestIds().size(), 169);
}

}  // namespace
}  // namespace Qarn::Constants
