#pragma once

#include <cstdint>

#include "cards/Card.h"

namespace Qarn {

// A card of the deck during a battle. It has the stats of its first moment, also if the player upgrades the card.
class BattleCard {
public:
    explicit BattleCard(const Card& card);

    const Card& GetCard() const { return card_; }
    // Negative for a card that can be played without limit.
    std::int32_t RemainingCasts() const { return remainingCasts_; }
    float RemainingCooldown() const { return remainingCooldown_; }
    bool Frozen() const { return frozenTime_ > 0; }
    bool IsLocked() const { return isLocked_; }
    bool IsCastable(std::int32_t mana) const;

    void UpdateCooldown(float dt);
    void UpdateFreeze(float dt);
    // Takes one of its casts and starts its cooldown.
    void Use();
    void Freeze(float duration) { frozenTime_ = duration; }
    // The tutorial locks cards that are not to be played yet.
    void SetLocked(bool isLocked) { isLocked_ = isLocked; }

private:
    Card card_;
    std::int32_t remainingCasts_;
    float remainingCooldown_ = 0;
    float frozenTime_ = 0;
    bool isLocked_ = false;
};

}  // namespace Qarn
