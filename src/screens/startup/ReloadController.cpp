#include "engine/scene/Component.h"
#include "screens/startup/SessionManager.h"
#include "shell/GameManager.h"

namespace Qarn {

// Component of the scene "Reload", where no menu is left that shows the old player.
class ReloadController final : public Engine::Component {
    void OnStart() override { GameManager::Instance()->SessionManager()->ReloginAtReloadScene(); }
};

ENGINE_COMPONENT(ReloadController);

}  // namespace Qarn
