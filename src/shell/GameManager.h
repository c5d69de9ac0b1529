#pragma once

#include <memory>

#include "engine/templates/Template.h"
#include "framework/SceneSingleton.h"

namespace Qarn {

class AudioManager;
class CoroutinesManager;
class DelayedExecutionManager;
class EscManager;
class HintManager;
class LevelAssetContainer;
class ScmlUiManager;
class TouchBlockingManager;
class WaitingForNetworkManager;

// The root of the game. It stands in the scene "Bootstrap", and owns the managers that live as long as the app.
class GameManager final : public Brimwick::SceneSingleton<GameManager> {
public:
    GameManager();
    ~GameManager() override;

    // None before it has been built.
    Qarn::LevelAssetContainer* LevelAssetContainer() const { return levelAssetContainer_.Get(); }
    Qarn::CoroutinesManager* CoroutinesManager() const { return coroutinesManager_.Get(); }
    Qarn::AudioManager* AudioManager() const { return audioManager_.get(); }
    Qarn::HintManager* HintManager() const { return hintManager_.get(); }
    Qarn::ScmlUiManager* ScmlUiManager() const { return scmlUiManager_.get(); }
    Qarn::EscManager* EscManager() const { return escManager_.get(); }
    Qarn::TouchBlockingManager* TouchBlockingManager() const { return touchBlockingManager_.get(); }
    Qarn::DelayedExecutionManager* DelayedExecutionManager() const { return delayedExecutionManager_.get(); }
    Qarn::WaitingForNetworkManager* WaitingForNetworkManager() const { return waitingForNetworkManager_.get(); }

    void Fields(Engine::FieldReader& f) override;

private:
    void OnRegister() override;
    void ConstructManagers();

    Engine::Ref<Qarn::LevelAssetContainer> levelAssetContainer_;
    Engine::Ref<Qarn::CoroutinesManager> coroutinesManager_;
    Engine::Template waitingForNetworkPrefab_;

    std::unique_ptr<Qarn::AudioManager> audioManager_;
    std::unique_ptr<Qarn::HintManager> hintManager_;
    std::unique_ptr<Qarn::ScmlUiManager> scmlUiManager_;
    std::unique_ptr<Qarn::EscManager> escManager_;
    std::unique_ptr<Qarn::TouchBlockingManager> touchBlockingManager_;
    std::unique_ptr<Qarn::DelayedExecutionManager> delayedExecutionManager_;
    std::unique_ptr<Qarn::WaitingForNetworkManager> waitingForNetworkManager_;
};

}  // namespace Qarn
