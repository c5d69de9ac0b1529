#include "analytics/AnalyticsManager.h"
#include "engine/scene/Component.h"
#include "screens/GameStateManager.h"
#include "screens/startup/SessionManager.h"
#include "shell/GameManager.h"

namespace Qarn {

// Component of the scene "Reload", where no menu is left that shows the old player.
class ReloadController final : public Engine::Component {
    void OnStart() override {
        const GameManager& game = *GameManager::Instance();
        if (game.GameStateManager()->CurrentGameState().StateId() != GameStateId::Reload) return;  // a test looks at it
        game.AnalyticsManager()->SendEvent("GameReloaded", ProviderId::AnalyticsSdk);
        game.SessionManager()->ReloginAtReloadScene();
    }
};

ENGINE_COMPONENT(ReloadController);

}  // namespace Qarn
