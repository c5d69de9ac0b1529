#pragma once

#include <cstdint>

namespace Qarn {

class Card;

// A card of the deck during a battle.
class BattleCard {
public:
    explicit BattleCard(const Card& card);

    const Card& GetCard() const { return *card_; }
    std::int32_t RemainingCasts() const { return remainingCasts_; }
    float RemainingCooldown() const { return remainingCooldown_; }
    // Whether it is locked, by ice or by the tutorial.
    bool Locked() const { return locked_; }
    void SetLocked(bool locked) { locked_ = locked; }

    bool IsCastable(std::int32_t mana) const;
    void UpdateTick(float dt) { remainingCooldown_ = remainingCooldown_ > dt ? remainingCooldown_ - dt : 0; }
    // Takes one of its casts and starts its cooldown.
    void Use();

private:
    const Card* card_;
    std::int32_t remainingCasts_;
    float remainingCooldown_ = 0;
    bool locked_ = false;
};

}  // namespace Qarn
