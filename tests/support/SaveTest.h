#pragma once

#include <gtest/gtest.h>

#include <memory>

#include "config/LibDefaultPlayerSaveData.h"
#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {

// Base class of tests that change the player's save: a game with an empty save, and a server's clock that stands still.
class SaveTest : public testing::Test {
protected:
    SaveTest() {
        clock_.SetNetworkTimestamp({2024, 5, 1, 12, 0, 0, Engine::DateKind::Utc});
        Engine::SceneObject::Create().Add<GameManager>();
        GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(GameConfigs::LibDefaultPlayerSaveData()));
        Document().SetClean();
    }

    static PlayerSaveData& Document() { return *GameManager::PlayerSave(); }
    void Wait(Engine::TimeSpan time) { deviceTime_ += time; }

    Engine::App app_;
    Engine::TimeSpan deviceTime_;
    NetworkTimeManager clock_{[this] { return deviceTime_; }};
};

}  // namespace Qarn
