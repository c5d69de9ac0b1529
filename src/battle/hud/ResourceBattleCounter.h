#pragma once

#include "engine/scene/Component.h"
#include "framework/events/Slot.h"

namespace Qarn {

// Component at the upper edge of a battle for the clan's quests: the reward, which grows as long as the player lasts.
// In other battles it is hidden.
class ResourceBattleCounter final : public Engine::Component {
public:
    void OnCreate() override;

private:
    void Init();
    void UpdateCounter() const;

    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
