#pragma once

#include "battle/effects/DeathRay.h"
#include "battle/effects/LightningBolt.h"

namespace Qarn {

class FightController;

// The lightning bolts and death rays of a battle. They only show: whoever draws one does the damage.
class LightningController {
public:
    explicit LightningController(FightController& fight) : fight_(fight) {}

    // These return a new one for the caller to initialize. It removes itself when it has faded.
    LightningBolt& GetLightningBolt();
    DeathRay& GetDeathRay();
    void ResetBattle();

private:
    FightController& fight_;
};

}  // namespace Qarn
