/*
 * Turns experience into avatar levels in the player's save, and keeps the experience of the month
 * once the server has told it. Adding experience changes the save at once and tells listeners
 * through events. The monthly value arrives later, so callers have to ask for it again.
 */
#include "cards/avatar/ExperienceManager.h"

#include "cards/CurrencyUtils.h"
#include "cards/avatar/AvatarLevels.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"

namespace Qarn {

std::int32_t ExperienceManager::AvatarLevel() const { return Qarn::AvatarLevel(); }

std::int32_t ExperienceManager::AvatarExperience() const {
    return PlayerSave().GetAvatarSaveData().GetAvatarExperience();
}

std::int32_t ExperienceManager::AvatarLevelUpThreshold() const { return Qarn::AvatarLevelUpThreshold(AvatarLevel()); }

void ExperienceManager::AddAvatarExperience(std::int32_t experience, bool useUpdateEvent) {
    PlayerSaveData& save = PlayerSave();
    AvatarSaveData& avatar = save.GetAvatarSaveData();
    std::int32_t total = avatar.GetAvatarExperience() + experience;
    // Each round uses the threshold of the level reached so far. At level 1, a total of 4000 pays
    // 1300 and then 1500, which leaves 1200 at level 3, where 3000 are needed.
    while (total >= AvatarLevelUpThreshold()) {
        // Must come before the new level is set, as that changes the threshold.
        total -= AvatarLevelUpThreshold();
        const std::int32_t newLevel = AvatarLevel() + 1;
        avatar.SetAvatarLevel(newLevel);
        GlobalNotifier::Instance().TriggerAndReport(AvatarLevelUpEvent(newLevel, AvatarLevelUpThreshold()));
        if (newLevel < 2) continue;  // the first level is where players start
        const std::int32_t energy = CurrencyUtils::GetMaxCurrencyForAvatarLevel(CurrencyType::Energy, newLevel);
        save.AddCurrency(CurrencyType::Energy, energy, "AvatarLevelUp", useUpdateEvent);
    }
    // Until here the save holds the old experience, also while the events for new levels go out.
    avatar.SetAvatarExperience(total);
    if (useUpdateEvent) GlobalNotifier::Instance().TriggerAndReport(ExperienceUpdatedEvent(total));
}

std::int32_t ExperienceManager::MonthlyXp() {
    if (monthlyXpTracker_) return monthlyXpTracker_->xpGain;
    UpdateMonthlyXp();
    return -1;
}

void ExperienceManager::UpdateMonthlyXp() {
    if (isMonthlyXpRequested_) return;
    const auto answer = requestMonthlyXp_();
    // Set after the request is made, so a request that throws doesn't block later ones.
    isMonthlyXpRequested_ = true;
    // A failure also drops an older value, which makes MonthlyXp ask again. The flag is cleared
    // after either outcome.
    answer.Then(this, [this](const MonthlyXpTracker& tracker) { monthlyXpTracker_ = tracker; })
        .Catch(this, [this](std::exception_ptr) { monthlyXpTracker_.reset(); })
        .Finally(this, [this] { isMonthlyXpRequested_ = false; });
}

}  // namespace Qarn
