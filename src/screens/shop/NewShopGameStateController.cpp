/*
 * Runs the shop's tabs and the overlay in which a chest is opened. ObtainData keeps a wish for a
 * page until ShowMenu uses it, and a toggle that is switched on leads to ShowPage. A chest goes
 * from OpenChest either straight to the "Opening" overlay, or first to the "Wheel", whose claim is
 * then shown in "Opening". ShowOverlay and CloseOverlay belong together: what the first one
 * freezes, overrides or holds, the second one gives back.
 */
#include "screens/shop/NewShopGameStateController.h"

#include <utility>

#include "audio/AudioManager.h"
#include "cards/ChestEvents.h"
#include "config/LibChestsData.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Toggle.h"
#include "screens/shop/ChestMultiRewardWheelSpinner.h"
#include "screens/shop/NewestChestLock.h"
#include "screens/shop/ShopChestsSection.h"
#include "screens/shop/ShopClanShopSection.h"
#include "screens/shop/ShopOffersSection.h"
#include "screens/shop/ShopShardShopSection.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/ads/OfferwallManager.h"
#include "shop/offers/SpecialOffersManager.h"
#include "ui/kit/EachSecond.h"
#include "ui/kit/TabButton.h"
#include "ui/kit/UIObjectIdHolder.h"
#include "ui/notifications/NotificationPermission.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"

namespace Qarn {

ENGINE_COMPONENT(NewShopGameStateController);

void NewShopGameStateController::OnCreate() {
    auto& chests = Part<ShopChestsSection>("Chests");
    chests.OpenRequested.Add(this, &NewShopGameStateController::OpenChest);
    chests.Asked.Add(this, &NewShopGameStateController::Say);
    Part<NewestChestLock>("Opening").Closed.Add(this, &NewShopGameStateController::HandleRewardsGiverFinished);
    auto& wheel = Part<ChestMultiRewardWheelSpinner>("Wheel");
    wheel.OnClaimReward.Add(this, &NewShopGameStateController::HandleMultiRewardClaim);
    wheel.Closed.Add(this, &NewShopGameStateController::CloseOverlay);
    for (UI::TabButton* tab : Tabs()) {
        tab->Section()->BadgeChanged.Add(this, [this, tab] { HandleBadgeChanged(*tab); });
        tab->Object().Require<Engine::Toggle>().Changed.Add(this, [this, tab](bool isOn) {
            // Changed is raised for the tab that goes off as well, and can come while the shop is
            // hidden. Neither may refresh a page.
            if (isOn && Object().IsActive()) ShowPage(*tab);
        });
    }
    // Offers end by themselves, and the store can answer late.
    UI::EachSecond(*this, [this] {
        // Redrawing the tabs each second also moves the player away from a page that has just
        // become unavailable.
        for (UI::TabButton* tab : Tabs()) HandleBadgeChanged(*tab);
    });
}

void NewShopGameStateController::ObtainData(const std::shared_ptr<IGameStateData>& data) {
    // Data of another type, or none, leaves the earlier wish as it is.
    if (const auto* shop = dynamic_cast<const NewShopGameStateData*>(data.get())) data_ = *shop;
}

void NewShopGameStateController::ShowMenu() {
    // Expired offers are erased before the sections are drawn, so that they don't count in a page
    // or a badge.
    GameManager::Instance()->SpecialOffersManager()->EraseExpiredOffers();
    MenuGameStateController::ShowMenu();
    for (UI::TabButton* tab : Tabs()) tab->DrawSection();
    Part<ShopClanShopSection>("ClanShop").MarkSeen();
    Part<ShopShardShopSection>("Shards").MarkSeen();
    OfferwallManager::Instance().GetCredits();

    // The wish is taken out and replaced by a default one, so it holds for one visit only. The
    // next ShowMenu without new data doesn't jump to the same chest again.
    const NewShopGameStateData wanted = std::exchange(data_, {});
    UI::TabButton* tab = FindTab(wanted.shopCategory);
    OpenPage(tab ? *tab : FindTabWithBadge());
    // Without the wanted page, the focus on a chest or an offer is dropped too.
    if (!tab) return;
    Part<ShopChestsSection>("Chests").FocusOnChest(wanted.focusChestId, wanted.isChestExpanded);
    Part<ShopOffersSection>("Offers").FocusOnItem(wanted.offerType);
}

std::vector<UI::TabButton*> NewShopGameStateController::Tabs() const {
    return Part("Tabs").GetAllInChildren<UI::TabButton>(Engine::Search::All);
}

UI::TabButton* NewShopGameStateController::FindTab(ShopCategory page) const {
    for (UI::TabButton* tab : Tabs()) {
        const MenuSection& section = *tab->Section();
        // The link between a page and its tab is the name of the section's object, which must be
        // spelled like the enumerator. Renaming either one alone makes the page impossible to
        // find.
        if (section.Object().Name() == Engine::Enum::Name(page) && section.IsAvailable()) return tab;
    }
    return nullptr;
}

UI::TabButton& NewShopGameStateController::FindTabWithBadge() const {
    using enum ShopCategory;
    // The order of this list is the priority. If both Offers and Gems have a badge, Offers is
    // opened.
    for (const ShopCategory page : {Chests, Offers, ClanShop, Shards, Gems, Vip}) {
        UI::TabButton* tab = FindTab(page);
        if (tab && tab->BadgeCount() > 0) return *tab;
    }
    // With no badge anywhere the chests page is used, which therefore has to be present and
    // available at all times.
    return *FindTab(Chests);
}

void NewShopGameStateController::OpenPage(UI::TabButton& tab) {
    // A toggle that is already on has no change to report, so the page is shown directly.
    // Otherwise the handler added in OnCreate calls ShowPage.
    if (tab.Object().Require<Engine::Toggle>().IsOn()) return ShowPage(tab);
    tab.SetActive(true);
}

void NewShopGameStateController::ShowPage(const UI::TabButton& tab) {
    tab.Section()->Refresh();
    const auto page = Engine::Enum::Parse<ShopCategory>(tab.Section()->Object().Name());
    // A page without a remark keeps the text that is there.
    if (page && remarks_.Contains(*page)) Part<Engine::Label>("Remark/Text").SetKey({remarks_.At(*page).name});
    // The ids depend on which page is open, so during the tutorial they are attached again after
    // each change of page.
    if (isExplained_) AttachUIObjectIds();
}

void NewShopGameStateController::AttachUIObjectIds() {
    isExplained_ = true;
    auto& chests = Part<ShopChestsSection>("Chests");
    const bool isOpen = chests.Object().IsActive();
    // The tab carries the id of the unlock button while the chests page is closed. Once that page
    // is open, the section places the ids itself.
    UIObjectIdUtils::AddHolderWithId(Part("Tabs/ChestsTab"), isOpen ? "" : UIObjectIdUtils::CHEST_ITEM_UNLOCK_BUTTON);
    if (isOpen) chests.AttachUIObjectIds();
}

// The player doesn't stay on a page that the shop has no more.
void NewShopGameStateController::HandleBadgeChanged(UI::TabButton& tab) {
    if (!Object().IsActive()) return;
    tab.DrawSection();
    if (tab.Object().Require<Engine::Toggle>().IsOn() && !tab.Section()->IsAvailable()) OpenPage(FindTabWithBadge());
}

void NewShopGameStateController::HideMenu() {
    isExplained_ = false;
    // CloseOverlay refreshes the chests section, so it has to run before the sections recycle
    // their items.
    CloseOverlay();
    for (const UI::TabButton* tab : Tabs()) tab->Section()->RecycleItems();
    MenuGameStateController::HideMenu();
}

// The merchant has an opinion about each of his chests.
void NewShopGameStateController::Say(const GameConfigs::LibChest& chest) {
    Part<Engine::Label>("Remark/Text").SetKey({chest.infoKey.empty() ? chest.textKey : chest.infoKey});
}

// Two fingers can touch two chests in the same frame.
void NewShopGameStateController::OpenChest(const GameConfigs::LibChest& chest) {
    if (Part<NewestChestLock>("Opening").Object().IsActiveSelf()) return;
    if (Part<ChestMultiRewardWheelSpinner>("Wheel").Object().IsActiveSelf()) return;
    // A chest with picks lets the player choose, so its rewards are taken only after the wheel's
    // claim. The others are opened by NewestChestLock itself.
    if (chest.picks > 0) {
        ShowOverlay("Wheel");
        Part<ChestMultiRewardWheelSpinner>("Wheel").InitCardWheel(chest.id);
    } else {
        ShowOverlay("Opening");
        Part<NewestChestLock>("Opening").Enter(chest.id);
    }
}

void NewShopGameStateController::HandleMultiRewardClaim(const ChestOpener::Choice& choice,
                                                        const std::vector<std::size_t>& picked) {
    const ChestOpener::Loot loot = ChestOpener::Take(choice, picked);
    if (loot.rewards.empty()) return CloseOverlay();
    // Only the wheel's object is switched off here. CloseOverlay would also thaw the bars, start
    // the map music and report the panel as hidden, in the middle of an opening.
    Part<ChestMultiRewardWheelSpinner>("Wheel").Object().SetActive(false);
    ShowOverlay("Opening");
    Part<NewestChestLock>("Opening").DisplayReward(choice.id, loot);
}

// A player who has got something for nothing is asked whether they want to be told when there is more.
void NewShopGameStateController::HandleRewardsGiverFinished(ChestId opened) {
    CloseOverlay();
    // NewestChestLock passes UNDEFINED if it was left without opening anything, so just looking at
    // the daily chest asks nothing.
    if (opened == ChestId::DAILY) TryRequestNotificationPermissionWithChest();
}

// It covers the top panel, so that nothing leads away while a chest opens. The bars count up when the player sees them
// again.
void NewShopGameStateController::ShowOverlay(const char* name) {
    Engine::SceneObject& overlay = Part(name);
    overlay.SetSiblingIndex(static_cast<int>(Object().Children().size()));
    overlay.SetActive(true);
    TopPanel& panel = PanelsManager::Instance()->TopPanel();
    panel.FreezeResourceBars();
    panel.OverrideBackButtonAction({this, [this] {
                                        auto& opening = Part<NewestChestLock>("Opening");
                                        // The back button goes through Close for "Opening", which
                                        // refuses while a chest is busy and otherwise ends in
                                        // CloseOverlay through the Closed event. The wheel can be
                                        // left at once.
                                        opening.Object().IsActiveSelf() ? opening.Close() : CloseOverlay();
                                    }});
    // On the way from the wheel to "Opening" there is a hold already. It is replaced, so a single
    // reset in CloseOverlay is enough.
    holdPrompts_.emplace();
    GlobalNotifier::Instance().TriggerAndReport(ChestUnlockPanelShownEvent());
}

void NewShopGameStateController::CloseOverlay() {
    bool wasOpen = false;
    for (const char* name : {"Opening", "Wheel"}) {
        Engine::SceneObject& overlay = Part(name);
        wasOpen = wasOpen || overlay.IsActiveSelf();
        overlay.SetActive(false);
    }
    // HideMenu calls this whether or not a chest was being opened. Without an overlay there is
    // nothing to give back, and the music and the hidden event would be wrong.
    if (!wasOpen) return;
    holdPrompts_.reset();
    TopPanel& panel = PanelsManager::Instance()->TopPanel();
    panel.OverrideBackButtonAction({});
    panel.ThawResourceBars();
    Audio().FadePlayMusic("map");
    Part<ShopChestsSection>("Chests").Refresh();
    GlobalNotifier::Instance().TriggerAndReport(ChestUnlockPanelHiddenEvent());
}

void NewShopGameStateController::Fields(Engine::FieldReader& f) {
    MenuGameStateController::Fields(f);
    f("remarks", remarks_);
}

}  // namespace Qarn
