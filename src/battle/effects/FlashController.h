#pragma once

#include <cstdint>

namespace Qarn {

class FightController;

// Lets the whole screen flash white: for lightning, and for the hits of some projectiles.
//
// More than three flashes a second can cause seizures. So one that would come too early is left out, whoever asks for
// it, and at any speed of the battle.
class FlashController {
public:
    explicit FlashController(FightController& fight) : fight_(fight) {}

    // `intensity` is the opacity of a flash, up to 255. It and the number of flashes are raised by a random part of
    // their variation. More than four flashes are a thunderstorm, which is heard, too.
    void DoFlash(std::int32_t intensity, std::int32_t intensityVariation = 0, std::int32_t count = 1,
                 std::int32_t countVariation = 0);
    void ResetBattle();

private:
    void Flash(float alpha, bool hasSound);

    FightController& fight_;
    double nextFlashTime_ = 0;  // in real time
};

}  // namespace Qarn
