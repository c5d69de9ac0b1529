#pragma once

#include "battle/autoplay/AutoplayLogic.h"
#include "engine/base/Ref.h"

namespace Qarn {

// Switches auto-play on and off. The player pays a charge for it once in a battle. Battles without a save cost none.
class AutoplayController final : public Engine::WeakTarget {
public:
    explicit AutoplayController(FightController& fight) : fight_(fight), logic_(fight) {}

    AutoplayLogic& Logic() { return logic_; }
    bool AutoplayEnabled() const { return autoplayEnabled_; }

    // The player has tapped the toggle. Before the first time in a battle, a popup asks for the charge.
    void SetAutoplayOn();
    void SetAutoplayOff() { autoplayEnabled_ = false; }
    static bool HasCharge();
    void ChargeAndEnableAutoplay();

    void UpdateTick(float dt);
    void ResetBattle();

private:
    void DisplayAutoplayPopup();
    void HandlePopupClosed();

    FightController& fight_;
    AutoplayLogic logic_;
    bool autoplayCharged_ = false, autoplayEnabled_ = false;
};

}  // namespace Qarn
