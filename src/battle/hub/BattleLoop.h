#pragma once

#include <cstdint>
#include <optional>

#include "engine/Time.h"

namespace Qarn {

class FightController;

// Lets the controllers of a battle act in a fixed order, once in each step.
//
// A step that has begun is played whole, also if something pauses the battle in it. Then the pause makes no difference
// to the fight.
class BattleLoop {
public:
    explicit BattleLoop(FightController& fight) : fight_(fight) {}

    // A level is there.
    void Init() { startFrame_ = Engine::Time::Frame(); }
    void ResetBattle() { startFrame_.reset(); }
    void UpdateTick(float dt);

private:
    // What only happens until the battle's end.
    void Decide(float dt);

    FightController& fight_;
    std::optional<std::int64_t> startFrame_;  // none without a level
};

}  // namespace Qarn
