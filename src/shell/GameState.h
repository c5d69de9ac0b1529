#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "engine/async/Promise.h"
#include "engine/base/Ref.h"
#include "engine/scene/Scene.h"
#include "shell/GameStateId.h"

namespace Qarn {

// What the player has chosen for the next screen. Each screen that needs something derives its own class.
struct IGameStateData {
    virtual ~IGameStateData() = default;
};

// One of the game's screens. The object exists as long as the app; what the player sees of it belongs to a scene.
// GameStateManager calls these functions during a move from one screen to another.
class GameState : public Engine::WeakTarget {
public:
    explicit GameState(GameStateId stateId);
    GameState(const GameState&) = delete;
    virtual ~GameState() = default;

    GameStateId StateId() const { return stateId_; }
    // The scene that the screen needs. A screen without one is shown in the lobby and in the battle.
    std::optional<std::string_view> SceneName() const { return sceneName_; }

    // Called behind the loading screen when the scene has been loaded, for all of its screens. The screen that the
    // player will see has its data by then. The loading screen stays until the promise is settled.
    virtual void LoadAssets() {}
    virtual Engine::Promise<> LoadAssetsAsync() { return Engine::Promise<>::Resolved(); }
    virtual void UnloadAssets() {}

    // Called before Enter if the move has data.
    virtual void ObtainData(const std::shared_ptr<IGameStateData>& /*data*/) {}
    // Called before Enter if the loading screen covers the move. It stays until the promise is settled.
    virtual Engine::Promise<> Prepare() { return Engine::Promise<>::Resolved(); }
    // Called first if no loading screen covers the move. Until the promise is settled, the player sees the old screen.
    virtual Engine::Promise<> LoadPictures() { return Engine::Promise<>::Resolved(); }
    virtual void Enter() {}
    virtual void Restore() {}
    virtual void Appear() {}  // the player sees the screen
    virtual void Disappear() {}
    virtual void Exit() {}

protected:
    // These tell the screen that a scene where it can be shown was loaded, and when its objects were destroyed.
    virtual void ProcessLoadedStateScene(Engine::Scene& /*scene*/) {}
    virtual void ProcessUnloadedStateScene(Engine::Scene& /*scene*/) {}

private:
    bool ShouldProcessScene(const Engine::Scene& scene) const;

    const GameStateId stateId_;
    std::optional<std::string_view> sceneName_;
};

}  // namespace Qarn
