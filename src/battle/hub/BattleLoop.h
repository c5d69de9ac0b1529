#pragma once

namespace Qarn {

class FightController;

// Lets the controllers of a battle act in a fixed order, once in each step. While the battle is paused or over, nothing
// happens.
class BattleLoop {
public:
    explicit BattleLoop(FightController& fight) : fight_(fight) {}

    void Init() { isReady_ = true; }
    void ResetBattle() { isReady_ = false; }
    void UpdateTick(float dt);

private:
    FightController& fight_;
    bool isReady_ = false;  // whether a level is there
};

}  // namespace Qarn
