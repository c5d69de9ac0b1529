#include "screens/shop/ShopChestsSection.h"

#include <algorithm>
#include <ranges>
#include <tuple>

#include "audio/AudioManager.h"
#include "cards/ChestEvents.h"
#include "cards/chests/ChestManager.h"
#include "cards/chests/ChestsUtils.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "save/PlayerSaveData.h"
#include "screens/shop/ChestMenuItem.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "ui/purchases/BuyWithGems.h"
#include "ui/purchases/ChestPurchaseConfirmationPopup.h"

namespace Qarn {

using GameConfigs::LibChest;

ENGINE_COMPONENT(ShopChestsSection);

// The kinds that the player can get now or has, in the order of the page.
static std::vector<const LibChest*> ListedChests() {
    const ChestsSaveData& owned = GameManager::PlayerSave()->GetChestsSaveData();
    std::vector<const LibChest*> listed;
    for (const auto& [id, chest] : GameManager::Instance()->LibraryManager()->ChestsData().GetChestsMap()) {
        const bool isOpen = ChestsUtils::IsAvailable(chest.availabilityType) && !ChestsUtils::IsIgnoredChest(id);
        if (isOpen || owned.AnyChest(id)) listed.push_back(&chest);
    }
    std::ranges::stable_sort(listed, {},
                             [](const LibChest* chest) { return std::tuple(chest->category, chest->order); });
    return listed;
}

void ShopChestsSection::OnCreate() {
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(ChestCountChangedEvent::Name, {this, &ShopChestsSection::Redraw});
}

void ShopChestsSection::PopulateItems() {
    RecycleItems();
    for (const LibChest* chest : ListedChests()) {
        auto& item =
            Instantiate(Engine::Template::Require("screens/Shop/Chest"), &ItemsParent()).Require<ChestMenuItem>();
        item.Init(*chest);
        item.ItemClicked.Add(this, [this](ChestMenuItem& clicked) {
            GlobalNotifier::Instance().TriggerAndReport(ChestCoverClickedEvent(clicked.ChestData().id));
            Asked(clicked.ChestData());
        });
        item.ItemUnlockButtonClicked.Add(this, [this](ChestMenuItem& clicked) { OpenRequested(clicked.ChestData()); });
        item.ItemBuyFromCoverButtonClicked.Add(this, [this](ChestMenuItem& clicked) {
            OpenChestPurchaseConfirmationPopup(clicked.ChestData(), {this, &ShopChestsSection::Buy});
        });
        chestMenuItems_.push_back(&item);
    }
}

void ShopChestsSection::RecycleItems() {
    for (ChestMenuItem* item : chestMenuItems_) DestroyNow(item->Object());
    chestMenuItems_.clear();
}

void ShopChestsSection::Refresh() {
    secondsSinceRefresh_ = 0;
    GameManager::Instance()->ChestManager()->UpdateChests();
    Redraw();
}

// Builds the page anew only if it has other chests than before. So a chest that is claimed meanwhile changes nothing
// but its number.
void ShopChestsSection::Redraw() {
    if (!Object().IsActive()) return;
    const auto shown =
        chestMenuItems_ | std::views::transform([](const ChestMenuItem* item) { return &item->ChestData(); });
    if (!std::ranges::equal(ListedChests(), shown)) return PopulateItems();
    for (ChestMenuItem* item : chestMenuItems_) item->Draw();
}

void ShopChestsSection::OnUpdate(float dt) {
    constexpr float RefreshInterval = 0.5f;
    MenuSection::OnUpdate(dt);
    secondsSinceRefresh_ += dt;
    if (!chestMenuItems_.empty() && secondsSinceRefresh_ >= RefreshInterval) Refresh();
}

void ShopChestsSection::FocusOnChest(ChestId id) {
    for (const ChestMenuItem* item : chestMenuItems_) {
        if (item->ChestData().id != id) continue;
        FocusOn(item->Object().GetRectTransform());
        Asked(item->ChestData());
    }
}

void ShopChestsSection::Buy(const LibChest& chest, std::int32_t quantity) {
    ConfirmGemsPurchase(
        {.gems = quantity * chest.gemCost, .logContext = "PurchaseChest", .onSucceeded = [&chest, quantity] {
             PlayerSaveData& save = *GameManager::PlayerSave();
             save.GetChestsSaveData().AddChest(chest.id, quantity);
             if (chest.id == ChestId::WITH_2_STAR_GUARANTEED) {
                 save.GetPlayerTracker().PremiumChestReport(quantity);
             }
         }});
}

}  // namespace Qarn
