/*
 * Inverts Configs into a map from scene name to screens in table order, built once on the first
 * call; screens without a scene, such as Shop, are left out.
 */
#include "shell/GameStates.h"

namespace Qarn::Constants::GameStates {

const Engine::OrderedMap<std::string, std::vector<GameStateId>>& DependantStateIds() {
    static const auto ids = [] {
        Engine::OrderedMap<std::string, std::vector<GameStateId>> ids;
        for (const GameStateConfig& config : Configs) {
            if (config.sceneName) ids.GetOrAdd(*config.sceneName).push_back(config.stateId);
        }
        return ids;
    }();
    return ids;
}

}  // namespace Qarn::Constants::GameStates
