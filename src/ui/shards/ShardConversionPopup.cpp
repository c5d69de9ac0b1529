/*
 * Shows the shards of a card's rarity next to the rewards they can be exchanged for, and carries
 * out the exchange. Init remembers the card and draws; after that each change of a material amount
 * draws again. Convert closes the popup and passes what the shop returned on to the display of
 * claimed rewards.
 */
#include "ui/shards/ShardConversionPopup.h"

#include "cards/CardEvents.h"
#include "cards/ShardUtils.h"
#include "engine/templates/FieldReader.h"
#include "framework/extensions/EngineExtensions.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShardShop.h"
#include "ui/PopupManager.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Interaction = ResourceItemInteractionType;

ENGINE_COMPONENT(ShardConversionPopup);

void ShardConversionPopup::Init(const FuseEvolveCardIdent& card) {
    card_ = card;
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(MaterialAmountChangedEvent::Name, {this, &ShardConversionPopup::Draw});
    // The event reports later changes, so the first drawing has to be done here, after card_ is
    // set.
    Draw();
}

// A purchase can still bring shards while the popup is open.
void ShardConversionPopup::Draw() {
    Part<ResourceItemView>("Shards").Init({RewardItemType::MATERIAL, ShardUtils::GetShardCount(card_.rarity),
                                           ShardUtils::GetShardMaterialId(card_.rarity)},
                                          {.isShowAmount = true, .interactionType = Interaction::DETAILED_POPUP});
    Engine::SceneObject& list = Part("Rewards");
    // Draw can run many times, and without this the rewards would pile up in the list.
    Brimwick::Extensions::DestroyChildrenImmediate(list);
    for (const RewardItem& reward : ShardShop::GetConversionRewards(card_)) {
        AddItem(list, reward, {.isShowAmount = true, .interactionType = Interaction::CARD_NEEDS_POPUP});
    }
}

void ShardConversionPopup::Convert() {
    // A second tap while the popup is closing must not convert again.
    if (!IsOpen()) return;
    const RewardItemList rewards = ShardShop::Convert(card_);
    Close();
    // If the shop gave nothing, the popup just closes.
    if (!rewards.empty()) ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(rewards);
}

void ShardConversionPopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    f.Operation("Convert", &ShardConversionPopup::Convert);
}

ShardConversionPopup& OpenShardConversionPopup(const FuseEvolveCardIdent& card) {
    return UI::OpenPopup<ShardConversionPopup>(card);
}

}  // namespace Qarn
