#pragma once

#include <vector>

#include "cards/AffinityDomain.h"
#include "cards/CardGroup.h"
#include "cards/ChestId.h"
#include "cards/EquipmentSlot.h"
#include "combat/DamageType.h"
#include "combat/FactionType.h"
#include "combat/TowerSlugUpgradeType.h"
#include "combat/UnitActionType.h"
#include "map/CampaignDifficulty.h"
#include "shell/LocalNotificationIds.h"

// All members of enumerations, by their values; negative ones come last.
namespace Qarn::Constants {

const std::vector<CampaignDifficulty>& CampaignDifficulties();
const std::vector<CardGroup>& CardGroups();
const std::vector<AffinityDomain>& AffinityDomains();
const std::vector<EquipmentSlot>& EquipmentSlots();
const std::vector<DamageType>& DamageTypes();
const std::vector<LocalNotificationCategoryId>& LocalNotificationCategoryIds();
// Without NONE and ALL.
const std::vector<FactionType>& FactionMultiplierTypes();
const std::vector<UnitActionType>& UnitActionTypes();
const std::vector<ChestId>& ChestIds();
// Without UNKNOWN.
const std::vector<TowerSlugUpgradeType>& TowerSlugUpgradeTypes();

}  // namespace Qarn::Constants
