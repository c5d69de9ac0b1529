#pragma once

#include <memory>
#include <set>
#include <string>

#include "engine/draw/gpu/Texture.h"
#include "shell/GameState.h"
#include "shell/input/EscManager.h"

namespace Qarn {

class MenuGameStateController;

// A screen of the lobby, whose MenuGameStateController is in a template. The template is instantiated when the lobby is
// loaded, so that the player doesn't wait for it later. Screens without a scene are instantiated when they are first
// shown in a scene.
class LobbyMenuGameState final : public GameState, public IEscProcessor {
public:
    using GameState::GameState;

    // Whether the screen has a template.
    static bool Exists(GameStateId id);

    void LoadAssets() override;
    void UnloadAssets() override { pictures_.clear(); }
    // The menu gets the data, and again when the player comes back after a battle, because it is created anew then.
    void ObtainData(const std::shared_ptr<IGameStateData>& data) override;
    Engine::Promise<> Prepare() override;
    Engine::Promise<> LoadPictures() override;
    void Enter() override;
    void Exit() override;
    void HandleEscKey() override;

private:
    // Creates the menu, if it isn't there, and gives it the data.
    MenuGameStateController& Menu();

    Engine::Ref<MenuGameStateController> controller_;  // null while no scene has it
    Engine::Ref<Engine::SceneObject> guard_;           // takes the second touch of a double tap on the way here
    std::shared_ptr<IGameStateData> data_;
    bool isDataNew_ = false;  // until the player leaves the screen
    bool hasPassedData_ = false;
    std::set<std::shared_ptr<const Engine::Texture>> pictures_;  // that the menu has drawn when it was last open
};

}  // namespace Qarn
