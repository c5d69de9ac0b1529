#pragma once

#include <string>
#include <vector>

#include "engine/async/Routine.h"
#include "engine/scene/Component.h"
#include "framework/events/Slot.h"
#include "shell/ScreenEvents.h"

namespace Qarn {

// Component of the first scene. While the player sees its picture, it starts the game: the scene "Bootstrap" with all
// managers, and then the player's login.
class StartupController final : public Engine::Component {
public:
    // Settings of the device, which the player can change.
    static constexpr const char* MAXIMUM_FPS_KEY = "MAXIMUM_FPS";
    static constexpr const char* TEXTURE_QUALITY_KEY = "TEXTURE_QUALITY";
    static constexpr int DEFAULT_TARGET_FPS = 60, LOWEST_TARGET_FPS = 30;

    // The server to play on, as GameManager::LoadPlayer takes it. Has to be set in the frame that loads the scene.
    void SetServerAddress(std::string address) { serverAddress_ = std::move(address); }

    void OnCreate() override;
    void OnStart() override { StartRoutine(GoToBootstrap()); }
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Routine GoToBootstrap();
    void HandleTransitionStarted(const LoadingScreenTransitionStartedEvent& event);

    Engine::Ref<Engine::SceneObject> picture_;
    std::vector<std::string> assetsToBeCached_;
    std::string serverAddress_;
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
