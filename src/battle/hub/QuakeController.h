#pragma once

namespace Qarn {

class FightController;

// Shakes the battlefield.
class QuakeController {
public:
    explicit QuakeController(FightController& fight) : fight_(fight) {}

    // The battlefield moves by up to `amplitude` units for each second of the quake, and less and less.
    void Shake(float duration, float amplitude);
    void UpdateTick(float dt);
    void ResetBattle() { timeLeft_ = 0; }

private:
    void MoveLevel(float offsetX, float offsetY, float zoom);

    FightController& fight_;
    float timeLeft_ = 0, amplitude_ = 0;
};

}  // namespace Qarn
