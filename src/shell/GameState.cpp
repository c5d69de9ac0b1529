/*
 * Ties a screen to its scene: the constructor subscribes to the loading and unloading of scenes,
 * and a filter passes on just those where this screen can be shown.
 */
#include "shell/GameState.h"

#include <algorithm>

#include "shell/GameStates.h"

namespace Qarn {

GameState::GameState(GameStateId stateId) : stateId_(stateId) {
    // The search result is used without a check, so each stateId passed in needs an entry in
    // Configs.
    sceneName_ = std::ranges::find(Constants::GameStates::Configs, stateId, &GameStateConfig::stateId)->sceneName;
    Engine::Scenes::Loaded().Add(this, [this](Engine::Scene& scene, Engine::LoadMode) {
        if (ShouldProcessScene(scene)) ProcessLoadedStateScene(scene);
    });
    Engine::Scenes::Unloaded().Add(this, [this](Engine::Scene& scene) {
        if (ShouldProcessScene(scene)) ProcessUnloadedStateScene(scene);
    });
}

bool GameState::ShouldProcessScene(const Engine::Scene& scene) const {
    if (sceneName_) return scene.Name() == *sceneName_;
    return scene.Name() == Constants::SceneNames::LOBBY || scene.Name() == Constants::SceneNames::BATTLE;
}

}  // namespace Qarn
