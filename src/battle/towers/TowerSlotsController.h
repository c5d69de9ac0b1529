#pragma once

#include <utility>
#include <vector>

namespace Qarn {

class FightController;
class TowerSlot;

// The places of a battle where a tower can still be built.
class TowerSlotsController final {
public:
    explicit TowerSlotsController(FightController& fight) : fight_(fight) {}

    // Takes the slots of a new level.
    void Init(std::vector<TowerSlot*> slots) { towerSlots_ = std::move(slots); }
    const std::vector<TowerSlot*>& TowerSlots() const { return towerSlots_; }
    // To be called when a tower was built there.
    void DestroySlot(TowerSlot& slot);

    // The slots glow while the player holds a tower card.
    void SetSlotsReady() { SwitchGlow(true); }
    void SetSlotsIdle() { SwitchGlow(false); }

    void ResetBattle();

private:
    void SwitchGlow(bool active);

    FightController& fight_;
    std::vector<TowerSlot*> towerSlots_;
};

}  // namespace Qarn
