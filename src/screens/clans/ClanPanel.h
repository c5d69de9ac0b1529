#pragma once

#include <cstdint>

#include "engine/scene/SceneObject.h"
#include "engine/text/Markup.h"
#include "network/DefaultApiServer.h"
#include "screens/clans/ClansGameStateController.h"
#include "shell/GameManager.h"

namespace Qarn {

// Base class of the panels of the clans' screen. One is active at a time.
class ClanPanel : public Engine::Component {
protected:
    using View = ClansGameStateController::View;

    static DefaultApiServer& Server() { return *GameManager::Instance()->ApiServer(); }
    void SwitchView(View view) const { Object().GetInParents<ClansGameStateController>()->SwitchView(view); }
};

// Returns a duration in whole minutes, at least one.
Engine::Markup FormatMinutes(std::int64_t seconds, bool singleUnit = false);
// The same for how long ago something was.
Engine::Markup TimeSince(std::int64_t nanostamp, bool singleUnit = false);

}  // namespace Qarn
