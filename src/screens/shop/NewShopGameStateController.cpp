#include "screens/shop/NewShopGameStateController.h"

#include <algorithm>
#include <utility>

#include "audio/AudioManager.h"
#include "cards/ChestEvents.h"
#include "config/LibChestsData.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "screens/shop/ChestMultiRewardWheelSpinner.h"
#include "screens/shop/NewestChestLock.h"
#include "screens/shop/ShopChestsSection.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/ads/OfferwallManager.h"
#include "shop/offers/SpecialOffersManager.h"
#include "ui/kit/TabButton.h"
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
    for (UI::TabButton* tab : Tabs()) tab->Section()->BadgeChanged.Add(tab, &UI::TabButton::DrawSection);
}

void NewShopGameStateController::ObtainData(const std::shared_ptr<IGameStateData>& data) {
    if (const auto* shop = dynamic_cast<const NewShopGameStateData*>(data.get())) data_ = *shop;
}

void NewShopGameStateController::ShowMenu() {
    GameManager::Instance()->SpecialOffersManager()->EraseExpiredOffers();
    MenuGameStateController::ShowMenu();
    for (UI::TabButton* tab : Tabs()) {
        tab->Section()->Refresh();
        tab->DrawSection();
    }
    OfferwallManager::Instance().GetCredits();
    OpenPage();
}

std::vector<UI::TabButton*> NewShopGameStateController::Tabs() const {
    return Object().GetAllInChildren<UI::TabButton>(Engine::Search::All);
}

void NewShopGameStateController::OpenPage() {
    const NewShopGameStateData wanted = std::exchange(data_, {});
    const std::vector<UI::TabButton*> tabs = Tabs();
    const auto isWanted = [&](const UI::TabButton* tab) {
        return tab->Section()->Object().Name() == Engine::Enum::Name(wanted.shopCategory);
    };
    auto tab = std::ranges::find_if(tabs, isWanted);
    if (tab == tabs.end()) {
        tab =
            std::ranges::find_if(tabs, [](auto* each) { return each->Object().IsActive() && each->BadgeCount() > 0; });
    }
    if (tab != tabs.end()) (*tab)->SetActive(true);
    Part<ShopChestsSection>("Chests").FocusOnChest(wanted.focusChestId);
}

void NewShopGameStateController::HideMenu() {
    CloseOverlay();
    for (const UI::TabButton* tab : Tabs()) tab->Section()->RecycleItems();
    MenuGameStateController::HideMenu();
}

void NewShopGameStateController::ShowOdds() {
    GameManager::Instance()->ChangeGameState(GameStateId::ChestsProbability);
}

// The merchant has an opinion about each of his chests.
void NewShopGameStateController::Say(const GameConfigs::LibChest& chest) {
    Part<Engine::Label>("Remark/Text").SetKey({chest.infoKey.empty() ? chest.textKey : chest.infoKey});
}

// Two fingers can touch two chests in the same frame.
void NewShopGameStateController::OpenChest(const GameConfigs::LibChest& chest) {
    if (Part<NewestChestLock>("Opening").Object().IsActiveSelf()) return;
    if (Part<ChestMultiRewardWheelSpinner>("Wheel").Object().IsActiveSelf()) return;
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
    Part<ChestMultiRewardWheelSpinner>("Wheel").Object().SetActive(false);
    ShowOverlay("Opening");
    Part<NewestChestLock>("Opening").DisplayReward(choice.id, loot);
}

// A player who has got something for nothing is asked whether they want to be told when there is more.
void NewShopGameStateController::HandleRewardsGiverFinished(ChestId opened) {
    CloseOverlay();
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
                                        opening.Object().IsActiveSelf() ? opening.Close() : CloseOverlay();
                                    }});
    GlobalNotifier::Instance().TriggerAndReport(ChestUnlockPanelShownEvent());
}

void NewShopGameStateController::CloseOverlay() {
    bool wasOpen = false;
    for (const char* name : {"Opening", "Wheel"}) {
        Engine::SceneObject& overlay = Part(name);
        wasOpen = wasOpen || overlay.IsActiveSelf();
        overlay.SetActive(false);
    }
    if (!wasOpen) return;
    TopPanel& panel = PanelsManager::Instance()->TopPanel();
    panel.OverrideBackButtonAction({});
    panel.ThawResourceBars();
    GameManager::Instance()->AudioManager()->FadePlayMusic("map");
    Part<ShopChestsSection>("Chests").Refresh();
    GlobalNotifier::Instance().TriggerAndReport(ChestUnlockPanelHiddenEvent());
}

void NewShopGameStateController::Fields(Engine::FieldReader& f) {
    MenuGameStateController::Fields(f);
    f.Operation("ShowOdds", &NewShopGameStateController::ShowOdds);
}

}  // namespace Qarn
