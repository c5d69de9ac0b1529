#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "shell/Constants.h"
#include "shell/GameStateId.h"

namespace Qarn {

// The scene that a screen needs. A screen without one is shown in the current scene.
struct GameStateConfig {
    GameStateId stateId;
    std::optional<std::string_view> sceneName;
};

namespace Constants::GameStates {

// The first screen of the lobby, at which the way back ends.
inline constexpr GameStateId Home = GameStateId::Dashboard;

inline constexpr GameStateConfig Configs[] = {
    {GameStateId::Bootstrap, SceneNames::BOOTSTRAP},
    {GameStateId::Reload, SceneNames::RELOAD},
    {GameStateId::Dashboard, SceneNames::LOBBY},
    {GameStateId::Battle, SceneNames::BATTLE},
    {GameStateId::Campaigns, SceneNames::LOBBY},
    {GameStateId::WorldMap, SceneNames::LOBBY},
    {GameStateId::Scavenge, std::nullopt},
    {GameStateId::Raid, SceneNames::LOBBY},
    {GameStateId::Invasion, SceneNames::LOBBY},
    {GameStateId::Assault, SceneNames::LOBBY},
    {GameStateId::Cards, std::nullopt},
    {GameStateId::Inventory, SceneNames::LOBBY},
    {GameStateId::AvatarView, std::nullopt},
    {GameStateId::Quests, SceneNames::LOBBY},
    {GameStateId::Missions, SceneNames::LOBBY},
    {GameStateId::Chests, SceneNames::LOBBY},
    {GameStateId::Clans, SceneNames::LOBBY},
    {GameStateId::ClanQuests, SceneNames::LOBBY},
    {GameStateId::Merchant, SceneNames::LOBBY},
    {GameStateId::Shop, std::nullopt},
    {GameStateId::Bestiary, std::nullopt},
    {GameStateId::Login, SceneNames::LOBBY},
    {GameStateId::VIP, SceneNames::LOBBY},
    {GameStateId::ChestsProbability, SceneNames::LOBBY},
};

// The screens of each scene.
const Engine::OrderedMap<std::string, std::vector<GameStateId>>& DependantStateIds();

}  // namespace Constants::GameStates
}  // namespace Qarn
