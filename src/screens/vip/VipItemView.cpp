/*
 * Fills one row of the VIP list with the level's title, points and benefits, and marks it if the
 * player has got that far.
 */
#include "screens/vip/VipItemView.h"

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "shop/VipManager.h"
#include "ui/vip/VipBenefitsView.h"

namespace Qarn {

using Engine::Label;

ENGINE_COMPONENT(VipItemView);

void VipItemView::Init(std::int32_t level, std::int32_t playersLevel, VipBenefitCategorizer& categorizer) {
    // Lower levels count as reached, too: a player at level 3 has the rows 1 to 3 marked.
    const bool isReached = playersLevel >= level;
    Part<Label>("Title").SetKey({"UI_MENUTOPBAR_VIP_LEVEL"}, {level});
    Part<Label>("Points/Number").SetText(VipManager::GetVipPointsFormat(VipManager::GetVipPointsOfLevel(level)));
    Part<VipBenefitsView>("Benefits").DrawBenefitItems(level - 1, level, categorizer);
    Part("Check").SetActive(isReached);
    Part("Reached").SetActive(isReached);
}

}  // namespace Qarn
