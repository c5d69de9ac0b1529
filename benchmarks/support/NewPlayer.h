#pragma once

#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/scene/Scene.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "support/OwnServer.h"

namespace Qarn {

// Starts the game on a wide display, for a new player and always on the same day, so that screens show the same.
inline void StartAsNewPlayer(Engine::App& app) {
    Engine::Screen::Set(2400, 1080);
    Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
    ConnectToOwnServer(app, [] { return Engine::DateTime(2024, 5, 1, 12, 0, 0, Engine::DateKind::Utc); });
    Engine::Await(app, GameManager::Instance()->LoadPlayer());
}

}  // namespace Qarn
