/*
 * Checks the table that maps each scene to its screens: the scenes in their order, and the number
 * and both ends of the lobby's list, which a new lobby screen will change.
 */
#include "shell/GameStates.h"

#include <gmock/gmock.h>

namespace Qarn::Constants::GameStates {
namespace {

using testing::ElementsAre;

TEST(GameStatesTest, ListsTheScreensOfEachScene) {
    std::vector<std::string> scenes;
    for (const auto& [scene, states] : DependantStateIds()) scenes.push_back(scene);
    EXPECT_THAT(scenes, ElementsAre("Bootstrap", "Reload", "Lobby", "Battle"));
    const auto& lobby = DependantStateIds().At("Lobby");
    EXPECT_EQ(lobby.size(), 16);
    EXPECT_EQ(lobby.front(), GameStateId::Dashboard);
    EXPECT_EQ(lobby.back(), GameStateId::ChestsProbability);
}

}  // namespace
}  // namespace Qarn::Constants::GameStates
