#pragma once

#include "clans/ClanQuestsManager.h"
#include "engine/scene/SceneObject.h"
#include "screens/clanquests/ClanQuestsGameStateController.h"
#include "shell/GameManager.h"

namespace Qarn {

// Base class of the panels of the clan quests' screen. One is active at a time: it draws itself in OnEnable.
class ClanQuestsPanel : public Engine::Component {
protected:
    using View = ClanQuestsGameStateController::View;

    static ClanQuestsManager& Quests() { return *GameManager::Instance()->ClanQuestsManager(); }
    // Whether there is a game around the panel. There is none where all templates are shown.
    static bool HasGame() { return GameManager::Instance() && GameManager::PlayerSave(); }
    void SwitchView(View view) const { Object().GetInParents<ClanQuestsGameStateController>()->OpenPanel(view); }
};

}  // namespace Qarn
