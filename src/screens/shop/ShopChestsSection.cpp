/*
 * Keeps the page of chests in step with the configuration and with what the player owns. The event
 * for chest counts and a refresh on a timer both end in Redraw, which either redraws the tiles in
 * place or has PopulateItems build them anew. Taps on a tile leave as events for the owner of the
 * page or open the purchase popup. An expanding tile is followed over several frames:
 * HandleItemFocus sets focusedItem_, and FollowFocus, called from OnUpdate, lets go of it.
 */
#include "screens/shop/ShopChestsSection.h"

#include <algorithm>
#include <ranges>
#include <tuple>
#include <utility>

#include "audio/AudioManager.h"
#include "cards/ChestEvents.h"
#include "cards/chests/ChestManager.h"
#include "cards/chests/ChestsUtils.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/ui/controls/ScrollView.h"
#include "save/PlayerSaveData.h"
#include "screens/shop/ChestMenuItem.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "ui/kit/TabButton.h"
#include "ui/kit/UIObjectIdHolder.h"
#include "ui/purchases/ChestPurchaseConfirmationPopup.h"

namespace Qarn {

using GameConfigs::LibChest;

ENGINE_COMPONENT(ShopChestsSection);

// The kinds that the player can get now or has, in the order of the page.
static std::vector<const LibChest*> ListedChests() {
    const ChestsSaveData& owned = PlayerSave().GetChestsSaveData();
    std::vector<const LibChest*> listed;
    for (const auto& [id, chest] : Configuration().ChestsData().GetChestsMap()) {
        // A kind that the player owns is listed even if it is no longer available or is an ignored
        // one.
        const bool isOpen = ChestsUtils::IsAvailable(chest.availabilityType) && !ChestsUtils::IsIgnoredChest(id);
        if (isOpen || owned.AnyChest(id)) listed.push_back(&chest);
    }
    // Tuples compare by category first, then by order: (1, 1), (0, 2), (0, 1) becomes (0, 1), (0,
    // 2), (1, 1). Equal pairs keep the order of the map, so the list doesn't change between calls
    // and cause a rebuild in Redraw.
    std::ranges::stable_sort(listed, {},
                             [](const LibChest* chest) { return std::tuple(chest->category, chest->order); });
    return listed;
}

void ShopChestsSection::OnCreate() {
    MenuSection::OnCreate();
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(ChestCountChangedEvent::Name, {this, &ShopChestsSection::Redraw});
}

void ShopChestsSection::PopulateItems() {
    // Has to come first, because the loop below appends to chestMenuItems_.
    RecycleItems();
    for (const LibChest* chest : ListedChests()) {
        auto& item =
            Instantiate(Engine::Template::Require("screens/Shop/Chest"), &ItemsParent()).Require<ChestMenuItem>();
        item.Init(*chest);
        // A tap on the expanded tile closes it, and a tap on another one expands that.
        item.ItemClicked.Add(this, [this](ChestMenuItem& clicked) { HandleItemFocus(clicked, !clicked.IsExpanded()); });
        item.ItemUnlockButtonClicked.Add(this, [this](ChestMenuItem& clicked) { OpenRequested(clicked.ChestData()); });
        item.ItemBuyFromCoverButtonClicked.Add(
            this, [](const ChestMenuItem& clicked) { OpenChestPurchaseConfirmationPopup(clicked.ChestData()); });
        chestMenuItems_.push_back(&item);
    }
    // The tiles are sorted by category, so the first tile of a category is where its group starts.
    // A category without tiles gives null.
    SetGroups({FirstOf(ChestCategory::REWARD), FirstOf(ChestCategory::TREASURE)});
    ItemsScrollView().SetPosition({0, 0});
}

const Engine::RectTransform* ShopChestsSection::FirstOf(ChestCategory group) const {
    const auto item =
        std::ranges::find(chestMenuItems_, group, [](auto* shown) { return shown->ChestData().category; });
    return item == chestMenuItems_.end() ? nullptr : &(*item)->Object().GetRectTransform();
}

void ShopChestsSection::RecycleItems() {
    // The tiles are destroyed at once, so the list is cleared in the same call and keeps no
    // pointers to them.
    for (ChestMenuItem* item : chestMenuItems_) DestroyNow(item->Object());
    chestMenuItems_.clear();
}

int ShopChestsSection::CountBadge() const { return GameManager::Instance()->ChestManager()->GetTotalBadgeCount(); }

void ShopChestsSection::Refresh() {
    secondsSinceRefresh_ = 0;
    // Comes before Redraw, so that the list and the badges already include what was claimed here.
    GameManager::Instance()->ChestManager()->UpdateChests();
    Redraw();
}

// Builds the page anew only if it has other chests than before. So a chest that is claimed meanwhile changes nothing
// but its number.
void ShopChestsSection::Redraw() {
    BadgeChanged();
    // A hidden page updates its badge and leaves the rest for later.
    if (!Object().IsActive()) return;
    const ChestManager& chests = *GameManager::Instance()->ChestManager();
    for (const ChestCategory group : Engine::Enum::Values<ChestCategory>()) {
        // The tab parts carry the names of the enum values, so renaming a ChestCategory means
        // renaming its part in the template too.
        Part<UI::TabButton>(Engine::Enum::Name(group)).SetRedBadge(chests.GetBadgeCountByCategory(group));
    }
    const auto shown =
        chestMenuItems_ | std::views::transform([](const ChestMenuItem* item) { return &item->ChestData(); });
    // Compares addresses one by one, so a kind that is new, gone or moved leads to a rebuild:
    // shown A, B against listed A, B, C. This relies on ChestData handing out the configuration
    // entry itself; with a copy, the page would be rebuilt at every refresh and jump to the top.
    if (!std::ranges::equal(ListedChests(), shown)) return PopulateItems();
    for (ChestMenuItem* item : chestMenuItems_) item->Draw();
}

void ShopChestsSection::OnUpdate(float dt) {
    constexpr float RefreshInterval = 0.5f;
    MenuSection::OnUpdate(dt);
    FollowFocus();
    secondsSinceRefresh_ += dt;
    // An empty page doesn't refresh itself by this timer. Refresh sets the counter to zero, so a
    // long frame of 2 seconds causes one refresh and not four.
    if (!chestMenuItems_.empty() && secondsSinceRefresh_ >= RefreshInterval) Refresh();
}

void ShopChestsSection::SetScrollingEnabled(bool enabled) {
    isScrollable_ = enabled;
    ItemsScrollView().SetEnabled(enabled);
}

void ShopChestsSection::AttachUIObjectIds() const {
    const ChestsSaveData& chests = PlayerSave().GetChestsSaveData();
    // Takes the first tile, in page order, whose kind the player owns. If they own none, no ids
    // are given.
    const auto item = std::ranges::find_if(
        chestMenuItems_, [&](const ChestMenuItem* item) { return chests.AnyChest(item->ChestData().id); });
    if (item == chestMenuItems_.end()) return;
    UIObjectIdUtils::AddHolderWithId((*item)->Part("Face/Cover"), UIObjectIdUtils::CHEST_ITEM_COVER_BUTTON);
    UIObjectIdUtils::AddHolderWithId((*item)->Part("Face/Buy"), UIObjectIdUtils::CHEST_ITEM_UNLOCK_BUTTON);
}

void ShopChestsSection::FocusOnChest(ChestId id, bool expands) {
    const auto item = std::ranges::find(chestMenuItems_, id, [](auto* shown) { return shown->ChestData().id; });
    if (item != chestMenuItems_.end()) HandleItemFocus(**item, expands);
}

// Only one item is expanded. It stays in the middle while it grows and the one before it shrinks.
void ShopChestsSection::HandleItemFocus(ChestMenuItem& item, bool isExpanded) {
    Audio().PlaySfx(SFX::BUTTON2);
    // With isExpanded false this closes all tiles, the given one included.
    for (ChestMenuItem* other : chestMenuItems_) other->SetExpanded(isExpanded && other == &item);
    GlobalNotifier::Instance().TriggerAndReport(ChestCoverClickedEvent(item.ChestData().id));
    Asked(item.ChestData());
    focusedItem_ = &item;
    FocusOn(item.Object().GetRectTransform());
}

void ShopChestsSection::FollowFocus() {
    // A drag by the player ends the following, and the finished event below is then not raised.
    if (ItemsScrollView().IsDragged()) focusedItem_ = nullptr;
    if (!focusedItem_) return;
    // While the tile grows, its place changes from frame to frame, so the scroll target is set
    // again each time.
    if (!focusedItem_->AnimationDone()) return FocusOn(focusedItem_->Object().GetRectTransform());
    if (IsScrollingToFocus()) return;
    // The focus is cleared before the event goes out. A listener can then focus another chest
    // without having it overwritten, and the event is raised once.
    const ChestId id = std::exchange(focusedItem_, nullptr)->ChestData().id;
    GlobalNotifier::Instance().TriggerAndReport(ChestItemScrollToFocusFinishedEvent(id));
}

}  // namespace Qarn
