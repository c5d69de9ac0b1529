#include "gallery/RewardPopups.h"

#include "cards/ChestId.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "engine/templates/FieldReader.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "ui/purchases/BuyWithGems.h"
#include "ui/purchases/ChestPurchaseConfirmationPopup.h"
#include "ui/purchases/NotEnoughEnergyPopup.h"

namespace Gallery {

using namespace Qarn;

ENGINE_COMPONENT(RewardPopups);

void RewardPopups::OnStart() {
    if (GameManager::Instance()) StartRoutine(LoadPlayer());
}

Engine::Routine RewardPopups::LoadPlayer() {
    if (!GameManager::PlayerSave()) co_await GameManager::Instance()->LoadPlayer();
    Object().Find("Buttons")->SetActive(true);
}

void RewardPopups::LackEnergy() {
    PlayerSaveData& save = *GameManager::PlayerSave();
    for (const MaterialId potion : {MaterialId::ITEM_ENERGY_1, MaterialId::ITEM_ENERGY_3}) save.AddMaterial(potion, 1);
    OpenNotEnoughEnergyPopup();
}

void RewardPopups::BuyChests() {
    const auto& chests = GameManager::Instance()->LibraryManager()->ChestsData();
    OpenChestPurchaseConfirmationPopup(
        *chests.GetChestData(ChestId::GOLD), [](const GameConfigs::LibChest& chest, std::int32_t quantity) {
            ConfirmGemsPurchase(
                {.gems = quantity * chest.gemCost, .logContext = "PurchaseChest", .onSucceeded = [&chest, quantity] {
                     GameManager::PlayerSave()->GetChestsSaveData().AddChest(chest.id, quantity);
                 }});
        });
}

void RewardPopups::Fields(Engine::FieldReader& f) {
    f.Operation("LackEnergy", &RewardPopups::LackEnergy).Operation("BuyChests", &RewardPopups::BuyChests);
}

}  // namespace Gallery
