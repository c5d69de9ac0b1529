#pragma once

#include "cards/ChestId.h"
#include "shell/GameState.h"
#include "shop/ShopIds.h"

namespace Qarn {

// Where the shop opens: GameManager::Instance()->ChangeGameState(GameStateId::Shop,
// std::make_shared<NewShopGameStateData>(ChestId::GOLD))
struct NewShopGameStateData final : IGameStateData {
    NewShopGameStateData() = default;
    explicit NewShopGameStateData(ChestId chest) : focusChestId(chest), shopCategory(ShopCategory::Chests) {}
    explicit NewShopGameStateData(ShopCategory category) : shopCategory(category) {}

    ChestId focusChestId = ChestId::UNDEFINED;
    ShopCategory shopCategory = ShopCategory::Undefined;
};

}  // namespace Qarn
