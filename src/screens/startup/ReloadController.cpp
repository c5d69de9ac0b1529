#include "engine/scene/Component.h"
#include "screens/GameStateManager.h"
#include "screens/startup/SessionManager.h"
#include "shell/GameManager.h"

namespace Qarn {

// Component of the scene "Reload", where no menu is left that shows the old player.
class ReloadController final : public Engine::Component {
    void OnStart() override {
        const GameManager& game = *GameManager::Instance();
        const bool isScreen = game.GameStateManager()->CurrentGameState().StateId() == GameStateId::Reload;
        if (isScreen) game.SessionManager()->ReloginAtReloadScene();  // not if a test looks at all scenes
    }
};

ENGINE_COMPONENT(ReloadController);

}  // namespace Qarn
