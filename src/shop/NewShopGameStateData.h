#pragma once

#include "cards/ChestId.h"
#include "shell/GameState.h"
#include "shop/ShopIds.h"
#include "shop/offers/OfferType.h"

namespace Qarn {

// Where the shop opens: GameManager::Instance()->ChangeGameState(GameStateId::Shop,
// std::make_shared<NewShopGameStateData>(ChestId::GOLD))
struct NewShopGameStateData final : IGameStateData {
    NewShopGameStateData() = default;
    explicit NewShopGameStateData(ChestId chest) : focusChestId(chest), shopCategory(ShopCategory::Chests) {}
    explicit NewShopGameStateData(ShopCategory category) : shopCategory(category) {}
    explicit NewShopGameStateData(OfferType offer) : shopCategory(ShopCategory::Offers), offerType(offer) {}

    ChestId focusChestId = ChestId::UNDEFINED;
    bool isChestExpanded = true;
    // Without one, or if the shop doesn't have this page now, it opens where there is something to do.
    ShopCategory shopCategory = ShopCategory::Undefined;
    OfferType offerType = OfferType::UNDEFINED;
};

}  // namespace Qarn
