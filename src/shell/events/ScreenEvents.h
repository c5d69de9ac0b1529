#pragma once

#include <string>
#include <utility>

#include "framework/events/Event.h"

namespace Qarn {

// A screen's scene is there: "Lobby", "Battle" or "Reload".
class GameStateSceneLoadedEvent : public Brimwick::Events::NamedEvent<"GameStateSceneLoadedEvent"> {
public:
    explicit GameStateSceneLoadedEvent(std::string sceneName) : sceneName_(std::move(sceneName)) {}
    const std::string& SceneName() const { return sceneName_; }

private:
    std::string sceneName_;
};

}  // namespace Qarn
