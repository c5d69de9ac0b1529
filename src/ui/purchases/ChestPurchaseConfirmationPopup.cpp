#include "ui/purchases/ChestPurchaseConfirmationPopup.h"

#include <fmt/format.h>

#include "config/LibChestsData.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "localization/FormatUtils.h"
#include "ui/PopupManager.h"
#include "ui/purchases/Purchase.h"

namespace Qarn {

using Engine::Button, Engine::Label;

ENGINE_COMPONENT(ChestPurchaseConfirmationPopup);

void ChestPurchaseConfirmationPopup::Init(const GameConfigs::LibChest& chest) {
    Part<Label>("Title").SetKey({chest.titleKey});
    for (const std::int32_t quantity : quantities_) {
        const Engine::SceneObject& offer = Instantiate(Engine::Template::Require("ui/Offer"), &Part("Offers"));
        offer.Part<Label>("Title").SetText(fmt::format("x{}", quantity));
        offer.Part<Engine::Image>("Picture").SetSprite(Engine::Sprite::Find("ui/" + chest.rewardSpriteName));
        offer.Find("Text")->SetActive(false);
        offer.Part<Label>("Buy/Content/Text").SetText(FormatUtils::FormatNumber(quantity * chest.gemCost));
        PayOnSecondTap(offer.Part<Button>("Buy"),
                       [this, &chest, quantity] { return ChestPurchase(chest, quantity, [this] { Close(); }); });
    }
}

void ChestPurchaseConfirmationPopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    f("quantities", quantities_);
}

ChestPurchaseConfirmationPopup& OpenChestPurchaseConfirmationPopup(const GameConfigs::LibChest& chest) {
    return UI::OpenPopup<ChestPurchaseConfirmationPopup>(chest);
}

}  // namespace Qarn
