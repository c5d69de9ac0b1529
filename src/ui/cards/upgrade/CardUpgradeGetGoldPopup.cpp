/*
 * Shows the gold still missing for one upgrade and keeps the number current. Init stores the cost
 * and picks the buttons once, while each gold event reruns only DrawMissingGold, which closes the
 * popup when nothing is missing. The two ways out change the game state and pass along that gold
 * is wanted.
 */
#include "ui/cards/upgrade/CardUpgradeGetGoldPopup.h"

#include <memory>

#include "cards/Card.h"
#include "cards/chests/ChestsUtils.h"
#include "engine/templates/FieldReader.h"
#include "map/ScavengeGameStateData.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "shop/NewShopGameStateData.h"
#include "ui/PopupManager.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

ENGINE_COMPONENT(CardUpgradeGetGoldPopup);

void CardUpgradeGetGoldPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(GoldUpdatedEvent::Name, {this, &CardUpgradeGetGoldPopup::DrawMissingGold});
}

void CardUpgradeGetGoldPopup::Init(const Card& card) {
    // Has to be set before DrawMissingGold runs. With the initial 0, nothing would be missing and
    // the popup would close.
    cost_ = card.GetUpgradeCost().gold;
    const GameManager& game = *GameManager::Instance();
    const bool isInShop = game.IsIn(GameStateId::Shop);  // who is there stays
    const bool leadsToShop = !isInShop && ChestsUtils::IsAvailable(ChestAvailabilityType::GOLD);
    const bool canScavenge = !isInShop && game.CanEnterState(GameStateId::Scavenge);
    Part("Shop").SetActive(leadsToShop);
    Part("Scavenge").SetActive(canScavenge);
    // Ok appears only when neither way out does, so there is a button in each case. In the shop
    // both are ruled out and Ok remains.
    Part("Ok").SetActive(!leadsToShop && !canScavenge);
    DrawMissingGold();
}

void CardUpgradeGetGoldPopup::DrawMissingGold() {
    const std::int32_t missing = cost_ - PlayerSave().GetCurrency(CurrencyType::Gold);
    // With a cost of 500 and 380 gold, 120 is shown. From 500 gold on, the difference is 0 or
    // negative and the popup closes.
    if (missing <= 0) return Close();
    Part<ResourceItemView>("Gold").Init({RewardItemType::GOLD, missing, {}}, {.isShowAmount = true});
}

void CardUpgradeGetGoldPopup::GoToShop() {
    GameManager::Instance()->ChangeGameState(GameStateId::Shop, std::make_shared<NewShopGameStateData>(ChestId::GOLD));
}

void CardUpgradeGetGoldPopup::GoToScavenge() {
    GameManager::Instance()->ChangeGameState(GameStateId::Scavenge,
                                             std::make_shared<ScavengeGameStateData>(RewardItemType::GOLD));
}

void CardUpgradeGetGoldPopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    f.Operation("GoToShop", &CardUpgradeGetGoldPopup::GoToShop);
    f.Operation("GoToScavenge", &CardUpgradeGetGoldPopup::GoToScavenge);
}

CardUpgradeGetGoldPopup& OpenCardUpgradeGetGoldPopup(const Card& card) {
    return UI::OpenPopup<CardUpgradeGetGoldPopup>(card);
}

}  // namespace Qarn
