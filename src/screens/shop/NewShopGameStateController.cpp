#include "screens/shop/NewShopGameStateController.h"

#include "audio/AudioManager.h"
#include "cards/ChestEvents.h"
#include "cards/chests/ChestManager.h"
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
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(ChestCountChangedEvent::Name, {this, &NewShopGameStateController::DrawChestsBadge});
}

void NewShopGameStateController::ObtainData(const std::shared_ptr<IGameStateData>& data) {
    if (const auto* shop = dynamic_cast<const NewShopGameStateData*>(data.get())) focusChestId_ = shop->focusChestId;
}

void NewShopGameStateController::ShowMenu() {
    GameManager::Instance()->SpecialOffersManager()->EraseExpiredOffers();
    MenuGameStateController::ShowMenu();
    auto& chests = Part<ShopChestsSection>("Chests");
    chests.Refresh();
    DrawChestsBadge();
    OfferwallManager::Instance().GetCredits();
    chests.FocusOnChest(std::exchange(focusChestId_, ChestId::UNDEFINED));
}

void NewShopGameStateController::HideMenu() {
    CloseOverlay();
    Part<ShopChestsSection>("Chests").RecycleItems();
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

void NewShopGameStateController::DrawChestsBadge() {
    if (!Object().IsActive()) return;
    Part<UI::TabButton>("ChestsTab").SetRedBadge(GameManager::Instance()->ChestManager()->GetTotalBadgeCount());
}

// It covers the top panel, so that nothing leads away while a chest opens. The bars count up when the player sees them
// again.
void NewShopGameStateController::ShowOverlay(const char* name) {
    Engine::SceneObject& overlay = Brimwick::Extensions::RequireBelow(Object(), name);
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
        Engine::SceneObject& overlay = Brimwick::Extensions::RequireBelow(Object(), name);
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
    DrawChestsBadge();
}

void NewShopGameStateController::Fields(Engine::FieldReader& f) {
    MenuGameStateController::Fields(f);
    f.Operation("ShowOdds", &NewShopGameStateController::ShowOdds);
}

}  // namespace Qarn
