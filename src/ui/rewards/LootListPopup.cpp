/*
 * Fills one list with cells from two sources, first the loose rewards and then the contents of
 * products. All cells share the interaction type of the config.
 */
#include "ui/rewards/LootListPopup.h"

#include "config/LibShopItemsData.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "ui/PopupManager.h"

namespace Qarn {

using Engine::Label;

ENGINE_COMPONENT(LootListPopup);

void LootListPopup::Init(const LootListConfig& config) {
    Part<Label>("Title").SetKey({config.titleKey});
    Part<Label>("Info").SetKey({config.infoTextKey});
    // The info text is optional; without a key its label is hidden.
    Part("Info").SetActive(!config.infoTextKey.empty());
    const auto add = [&](const RewardItem& reward, bool showsAmount) {
        AddItem().Init(reward, {.isShowAmount = showsAmount, .interactionType = config.interactionType});
    };
    for (const RewardItem& reward : config.rewards) add(reward, config.showsAmounts);
    for (const Rewardable& product : config.products) {
        for (const RewardItem& reward : product.rewards) add(reward, true);
        // An annuity adds a cell after the other rewards of its product. It shows the gems of one
        // day, not their sum, and needs a look of its own because it is no RewardItem.
        if (!product.annuity) continue;
        AddItem().Init(RewardLook{.picture = "ui/resource_ingame_crystals",
                                  .titleKey = "SHOP_SUBSCRIPTION_GEMS_TITLE",
                                  .textKey = "SHOP_SUBSCRIPTION_GEMS_INFO"},
                       product.annuity->gemsPerDay, {.isShowAmount = true, .interactionType = config.interactionType});
    }
}

ResourceItemView& LootListPopup::AddItem() {
    // The cell is only a holder: the view to fill is its part "Item".
    const auto cell = Engine::Template::Require("ui/LootCell");
    return Instantiate(cell, &Part("Loot")).Part<ResourceItemView>("Item");
}

LootListPopup& OpenLootListPopup(const LootListConfig& config) { return UI::OpenPopup<LootListPopup>(config); }

}  // namespace Qarn
