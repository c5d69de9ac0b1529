#pragma once

#include <cstdint>

namespace Qarn {

class FightController;

// The player's lives in a battle. Enemies that reach the end of their path take them.
class LifeController {
public:
    // Up to this avatar level, lost lives bring luck.
    static constexpr std::int32_t LUCK_FROM_LIVES_MAX_AVATAR_LEVEL = 9;

    explicit LifeController(FightController& fight) : fight_(fight) {}

    void Init(std::int32_t maxLife) { maxLife_ = currentLife_ = maxLife; }
    std::int32_t CurrentLife() const { return currentLife_; }
    void TakeDamage(std::int32_t amount);
    // From 0 for a lost battle to 3 if no life was lost.
    std::int32_t GetStarsEarned() const;

private:
    FightController& fight_;
    std::int32_t maxLife_ = 0, currentLife_ = 0;
};

}  // namespace Qarn
