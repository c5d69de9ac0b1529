/*
 * Takes lives from the player and rates what is left. Each loss is announced with a sound and an
 * event; the last one flags the battle to end, while earlier ones may set the luck. Stars are
 * worked out from the same count when asked for.
 */
#include "battle/hub/LifeController.h"

#include <algorithm>

#include "audio/AudioManager.h"
#include "battle/hub/FightController.h"
#include "combat/BattleEvents.h"
#include "combat/BattleNumbers.h"
#include "levels/locations/BattleLocation.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

void LifeController::TakeDamage(std::int32_t amount) {
    currentLife_ = std::max(currentLife_ - amount, 0);
    Audio().PlaySfx(SFX::LIFE_LOST);
    GlobalNotifier::Instance().Trigger(LifeUpdatedEvent(currentLife_));
    if (currentLife_ == 0) {
        fight_.SetShouldEndBattleFlag();
    } else if (fight_.BattleLocation().AvatarLevel() <= LUCK_FROM_LIVES_MAX_AVATAR_LEVEL) {
        // Set anew from all lives lost so far: two give 6, four or more give 12.
        fight_.SetLuckFromLives(std::clamp(static_cast<float>(maxLife_ - currentLife_) * 3, 0.0f, 12.0f));
    }
}

std::int32_t LifeController::GetStarsEarned() const {
    if (currentLife_ == 0) return Constants::Stars::ZERO;
    if (currentLife_ >= maxLife_) return Constants::Stars::THREE;
    // The half is rounded down: of 15 lives, 7 left give two stars and 6 give one.
    return currentLife_ < maxLife_ / 2 ? Constants::Stars::ONE : Constants::Stars::TWO;
}

}  // namespace Qarn
