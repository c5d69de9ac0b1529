/*
 * Fills the level-up popup with its title and the benefits gained. The categorizer lives for one
 * call, so it is first led through the earlier levels; otherwise perks known from them would be
 * listed as new.
 */
#include "ui/vip/VipLevelUpPopup.h"

#include "engine/text/Label.h"
#include "ui/PopupManager.h"
#include "ui/vip/VipBenefits.h"
#include "ui/vip/VipBenefitsView.h"

namespace Qarn {

ENGINE_COMPONENT(VipLevelUpPopup);

void VipLevelUpPopup::Init(std::int32_t oldLevel, std::int32_t newLevel) {
    Part<Engine::Label>("Title").SetKey({"UI_VIP_LEVEL_UP_TITLE"}, {newLevel});
    VipBenefitCategorizer categorizer;
    categorizer.SkipToLevel(newLevel);
    Part<VipBenefitsView>("List/Items").DrawBenefitItems(oldLevel, newLevel, categorizer);
}

VipLevelUpPopup& OpenVipLevelUpPopup(std::int32_t oldLevel, std::int32_t newLevel) {
    return UI::OpenPopup<VipLevelUpPopup>(oldLevel, newLevel);
}

}  // namespace Qarn
