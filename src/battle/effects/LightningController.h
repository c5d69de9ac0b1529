#pragma once

#include "battle/effects/LightningBolt.h"

namespace Qarn {

class FightController;

// The lightning bolts of a battle. They only show: whoever draws one does the damage.
class LightningController {
public:
    explicit LightningController(FightController& fight) : fight_(fight) {}

    // Returns a new bolt for the caller to Init. It removes itself when it has faded.
    LightningBolt& GetLightningBolt();
    void ResetBattle();

private:
    FightController& fight_;
};

}  // namespace Qarn
