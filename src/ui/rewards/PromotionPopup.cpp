/*
 * Shows the league and the rewards with their amounts until the player presses the button; it only
 * displays them and gives nothing.
 */
#include "ui/rewards/PromotionPopup.h"

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "ui/PopupManager.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

ENGINE_COMPONENT(PromotionPopup);

void PromotionPopup::OnCreate() {
    // This override replaces that of the base class, whose own setup must still run.
    CustomClosablePopup::OnCreate();
    Part<Engine::Button>("Continue").Clicked.Add(this, [this] { Close(); });
}

void PromotionPopup::Init(const RewardItemList& rewards, std::int32_t league) {
    Part<Engine::Label>("Message").SetKey({"UI_CLANLAYER_PROMOTION_LEAGUE"}, {league});
    // Views are added and none removed, so a second Init() would list the rewards twice.
    for (const RewardItem& reward : rewards) AddItem(Part("Rewards"), reward, {.isShowAmount = true});
}

PromotionPopup& OpenPromotionPopup(const RewardItemList& rewards, std::int32_t league) {
    return UI::OpenPopup<PromotionPopup>(rewards, league);
}

}  // namespace Qarn
