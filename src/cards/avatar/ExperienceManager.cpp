#include "cards/avatar/ExperienceManager.h"

#include "cards/CurrencyUtils.h"
#include "cards/avatar/AvatarLevels.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"

namespace Qarn {

std::int32_t ExperienceManager::AvatarLevel() const {
    return GameManager::PlayerSave()->GetAvatarSaveData().GetAvatarLevel();
}

std::int32_t ExperienceManager::AvatarExperience() const {
    return GameManager::PlayerSave()->GetAvatarSaveData().GetAvatarExperience();
}

std::int32_t ExperienceManager::AvatarLevelUpThreshold() const { return Qarn::AvatarLevelUpThreshold(AvatarLevel()); }

void ExperienceManager::AddAvatarExperience(std::int32_t experience, bool useUpdateEvent) {
    PlayerSaveData& save = *GameManager::PlayerSave();
    AvatarSaveData& avatar = save.GetAvatarSaveData();
    std::int32_t total = avatar.GetAvatarExperience() + experience;
    while (total >= AvatarLevelUpThreshold()) {
        total -= AvatarLevelUpThreshold();
        const std::int32_t newLevel = AvatarLevel() + 1;
        avatar.SetAvatarLevel(newLevel);
        GlobalNotifier::Instance().TriggerAndReport(AvatarLevelUpEvent(newLevel, AvatarLevelUpThreshold()));
        if (newLevel < 2) continue;  // the first level is where players start
        const std::int32_t energy = CurrencyUtils::GetMaxCurrencyForAvatarLevel(CurrencyType::Energy, newLevel);
        save.AddCurrency(CurrencyType::Energy, energy, "AvatarLevelUp", useUpdateEvent);
    }
    avatar.SetAvatarExperience(total);
    if (useUpdateEvent) GlobalNotifier::Instance().TriggerAndReport(ExperienceUpdatedEvent(total));
}

}  // namespace Qarn
