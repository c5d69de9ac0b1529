#pragma once

#include <memory>

#include "config/LibraryManager.h"
#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/scene/Scene.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "support/Await.h"

namespace Qarn {

// Starts the game on a wide display, for a new player and always on the same day, so that screens show the same.
inline void StartAsNewPlayer(Engine::App& app) {
    Engine::Screen::Set(2400, 1080);
    NetworkTimeManager::Instance().SetNetworkTimestamp({2024, 5, 1, 12, 0, 0, Engine::DateKind::Utc});
    Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
    Engine::Await(app, GameManager::Instance()->ConfigurationLoaded());
    GameManager::SetPlayerSave(
        std::make_unique<PlayerSaveData>(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData()));
}

}  // namespace Qarn
