#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <memory>
#include <string_view>
#include <utility>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "config/LibDefaultPlayerSaveData.h"
#include "config/LibMaterialData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonText.h"
#include "engine/App.h"
#include "engine/scene/SceneObject.h"
#include "network/NetworkTimeManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {

// Base class of tests that change the player's save: a game with an empty save and an empty configuration, and a
// server's clock that stands still.
class SaveTest : public testing::Test {
protected:
    using Configuration = GameConfigs::LibraryManager;

    explicit SaveTest(Engine::AppOptions options = {}) : app_(std::move(options)) {
        clock_.SetNetworkTimestamp({2024, 5, 1, 12, 0, 0, Engine::DateKind::Utc});
        Engine::SceneObject::Create().Add<GameManager>().LibraryManager.Build();
        Configure(Configuration::FUSE_EVOLVE_CARDS_DATA_FILE, "{}");
        GameManager::SetPlayerSave(std::make_unique<PlayerSaveData>(GameConfigs::LibDefaultPlayerSaveData()));
        Document().SetClean();
    }

    static PlayerSaveData& Document() { return *GameManager::PlayerSave(); }
    // Sets the contents of a configuration file, such as Configuration::CHESTS_DATA_FILE. Afterwards the card library
    // is built anew: call this before the save has cards.
    static void Configure(std::string_view file, std::string_view json) {
        GameManager& game = *GameManager::Instance();
        const Configuration& configuration = *game.LibraryManager();
        std::ranges::find(configuration.Files(), file, &GameConfigs::ConfigFile::name)->record->Load(ParseJson(json));
        game.FuseEvolveCardLibrary.Build(configuration.FuseEvolveCardsData(),
                                         configuration.MaterialData().MaterialDescriptorData());
    }
    void Wait(Engine::TimeSpan time) { deviceTime_ += time; }

    Engine::App app_;
    Engine::TimeSpan deviceTime_;
    NetworkTimeManager clock_{[this] { return deviceTime_; }};
};

}  // namespace Qarn
