/*
 * One card's lock, casts, cooldown and freeze time, which change independently of each other and
 * must all permit a cast.
 */
#include "battle/deck/BattleCard.h"

#include <algorithm>

namespace Qarn {

BattleCard::BattleCard(const Card& card) : card_(card), remainingCasts_(card_.TypeObject().CastingCount()) {}

bool BattleCard::IsCastable(std::int32_t mana) const {
    return !isLocked_ && remainingCasts_ != 0 && remainingCooldown_ <= 0 && !Frozen() &&
           mana >= card_.TypeObject().CastingCost();
}

void BattleCard::UpdateCooldown(float dt) { remainingCooldown_ = std::max(remainingCooldown_ - dt, 0.0f); }

void BattleCard::UpdateFreeze(float dt) { frozenTime_ = std::max(frozenTime_ - dt, 0.0f); }

void BattleCard::Use() {
    // A negative count only moves further from 0, so a card without limit stays castable.
    --remainingCasts_;
    remainingCooldown_ = card_.GetCooldown();
}

}  // namespace Qarn
