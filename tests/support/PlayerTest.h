/*
 * Boots the real game inside a test: the constructor loads the Bootstrap scene, waits for the
 * configuration and only then copies the default save out of it, so the order matters. Tests then
 * change that save and let the app run.
 */
#pragma once

#include <gtest/gtest.h>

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

// Base class of tests with the game's own files and a new player, but without a server. Its clock stands still.
class PlayerTest : public testing::Test {
protected:
    PlayerTest() {
        Engine::Screen::Set(2048, 1536);
        clock_.SetNetworkTimestamp({2024, 5, 1, 12, 0, 0, Engine::DateKind::Utc});
        Engine::Await(app_, Engine::Scenes::Load("Bootstrap"));
        Engine::Await(app_, GameManager::Instance()->ConfigurationLoaded());
        GameManager::SetPlayerSave(
            std::make_unique<PlayerSaveData>(GameManager::Instance()->LibraryManager()->DefaultPlayerSaveData()));
    }

    static PlayerSaveData& Save() { return *GameManager::PlayerSave(); }
    static int Gems() { return Save().GetCurrency(CurrencyType::Gems); }
    void Wait(float seconds) {
        // Steps the app in twentieths of a second, and leaves deviceTime_ as it is.
        for (float time = 0; time < seconds; time += 0.05f) app_.Step(0.05f);
    }

    // Declared before clock_, whose function reads it through `this`.
    Engine::TimeSpan deviceTime_;
    Engine::App app_;
    NetworkTimeManager clock_{[this] { return deviceTime_; }};
};

}  // namespace Qarn
