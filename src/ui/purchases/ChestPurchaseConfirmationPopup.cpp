#include "ui/purchases/ChestPurchaseConfirmationPopup.h"

#include <fmt/format.h>

#include "config/LibChestsData.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "ui/PopupManager.h"
#include "ui/purchases/BuyWithGems.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

using Engine::Button, Engine::Label;

ENGINE_COMPONENT(ChestPurchaseConfirmationPopup);

void ChestPurchaseConfirmationPopup::Init(const GameConfigs::LibChest& chest) {
    Part<Label>("Title").SetKey({chest.titleKey});
    for (const std::int32_t quantity : quantities_) {
        const Engine::SceneObject& offer = Instantiate(Engine::Template::Require("ui/Offer"), &PartObject("Offers"));
        offer.Find("Title")->Require<Label>().SetText(fmt::format("x{}", quantity));
        offer.Find("Picture")->Require<Engine::Image>().SetSprite(Engine::Sprite::Find("ui/" + chest.rewardSpriteName));
        offer.Find("Text")->SetActive(false);
        auto& buy = offer.Find("Buy")->Require<Button>();
        offer.Find("Buy/Content/Text")->Require<Label>().SetText(fmt::to_string(quantity * chest.gemCost));
        buy.Clicked.Add(this, [this, &chest, &buy, quantity] {
            if (!UI::TooltipManager::Instance()->ConfirmToolTip(buy)) return;
            Close();
            BuyChests(chest, quantity);
        });
    }
}

void ChestPurchaseConfirmationPopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    f("quantities", quantities_);
}

ChestPurchaseConfirmationPopup& OpenChestPurchaseConfirmationPopup(const GameConfigs::LibChest& chest) {
    auto& popup = UI::PopupManager::Instance()->CreatePopup<ChestPurchaseConfirmationPopup>(
        UI::PopupType::ChestPurchaseConfirmationPopup);
    popup.Init(chest);
    popup.Open();
    return popup;
}

}  // namespace Qarn
