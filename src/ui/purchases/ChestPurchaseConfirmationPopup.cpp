/*
 * Fills a popup with one offer for each quantity, showing a growing heap of chests, the price and
 * a button that pays on the second tap. The quantities are read through Fields, so they must be
 * there before Init runs. ChestPurchase supplies the price and the goods, and the popup closes
 * both after a sale and when gems are missing.
 */
#include "ui/purchases/ChestPurchaseConfirmationPopup.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstddef>

#include "config/LibChestsData.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "localization/FormatUtils.h"
#include "ui/PopupManager.h"
#include "ui/purchases/Purchase.h"
#include "ui/rewards/ChestLook.h"

namespace Qarn {

using Engine::Button, Engine::Label;

ENGINE_COMPONENT(ChestPurchaseConfirmationPopup);

void ChestPurchaseConfirmationPopup::Init(const GameConfigs::LibChest& chest) {
    Part<Label>("Title").SetKey({chest.titleKey});
    const ChestLook& look = LookOfChest(chest.id);
    std::size_t heap = 0;  // each offer shows one chest more than the one before
    for (const std::int32_t quantity : quantities_) {
        const Engine::SceneObject& offer = Instantiate(Engine::Template::Require("ui/ChestOffer"), &Part("Offers"));
        offer.Require<Engine::Image>().SetSprite(Engine::Sprite::Find(fmt::format("ui/menu_box_{}", look.box)));
        offer.Part<Engine::Image>("Glow").SetColor(look.halo);
        offer.Part<Label>("Title").SetText(fmt::format("x{}", quantity));
        const auto& figures = offer.Part("Heap").Children();
        // Stops at the number of figures in the template: with 3 figures, four offers show 1, 2, 3
        // and 3 chests.
        heap = std::min(heap + 1, figures.size());
        for (std::size_t i = 0; i < figures.size(); ++i) {
            // Shows the last figures of the heap. With 5 figures and a heap of 2, only i = 3 and i
            // = 4 reach 5.
            figures[i]->SetActive(i + heap >= figures.size());  // the last one stands in front
            ShowChest(figures[i]->Require<Engine::FigureGraphic>(), chest.id);
        }
        offer.Part<Label>("Buy/Content/Text").SetText(FormatUtils::FormatNumber(quantity * chest.gemCost));
        // The chest is held by reference for later taps, so it must outlive the popup.
        PayOnSecondTap(offer.Part<Button>("Buy"), [this, &chest, quantity] {
            Purchase purchase = ChestPurchase(chest, quantity, [this] { Close(); });
            purchase.onRefused = [this] { Close(); };
            return purchase;
        });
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
