/*
 * Lists the goods with their price, and passes a tap on the button on as BuyAction once the popup
 * has finished closing.
 */
#include "screens/clanquests/shop/ClanQuestsShopOfferingConfirmationPopup.h"

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "localization/FormatUtils.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

ENGINE_COMPONENT(ClanQuestsShopOfferingConfirmationPopup);

void ClanQuestsShopOfferingConfirmationPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    Part<Engine::Button>("Buy").Clicked.Add(this, [this] {
        // Drops taps that arrive when the popup is no longer open, so that one purchase isn't
        // asked for twice.
        if (!IsOpen()) return;
        // Set before Close, so that it is in place however soon the closing ends.
        SetCloseFinished([this] { BuyAction(); });
        Close();
    });
}

void ClanQuestsShopOfferingConfirmationPopup::Init(const RewardItemList& rewards, std::int32_t cost) {
    for (const RewardItem& reward : rewards) {
        AddItem(Part("Goods"), reward,
                {.targetSize = Engine::Vec2(240),
                 .isShowAmount = true,
                 .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
    }
    Part<Engine::Label>("Buy/Content/Text").SetText(FormatUtils::FormatNumber(cost));
}

}  // namespace Qarn
