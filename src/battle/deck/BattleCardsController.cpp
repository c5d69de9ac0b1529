/*
 * Keeps the battle's cards and tells the rest of the game which one is in hand and which are used,
 * locked or frozen. The active card is a pointer into the vector of cards, so that vector is
 * replaced only after the hand is emptied. Callers get const cards from here and hand them back,
 * and the controller finds its own mutable one by address.
 */
#include "battle/deck/BattleCardsController.h"

#include <algorithm>
#include <utility>

#include "battle/hub/FightController.h"
#include "battle/hub/ManaController.h"
#include "battle/input/BattleTouchHandler.h"
#include "battle/towers/TowersController.h"
#include "battle/units/UnitModel.h"
#include "cards/Card.h"
#include "combat/BattleEvents.h"
#include "framework/RandomPickup.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

static constexpr float DEFAULT_FROZEN_CARD_RELOAD_TIME = 1;
static constexpr float FROZEN_UNLOCK_DURATION = 0.66f;  // the ice melts after the time of the unit's type

void BattleCardsController::Init(std::vector<BattleCard> cards) {
    // This comes first because the deactivation event still reads the old card, which the next
    // line destroys.
    SetActiveCard(nullptr);
    cards_ = std::move(cards);
}

void BattleCardsController::UpdateTick(float dt) {
    if (fight_.BattleStarted()) ReduceCooldowns(dt);
    for (BattleCard& card : cards_) card.UpdateFreeze(dt);
}

void BattleCardsController::ReduceCooldowns(float seconds) {
    // A bonus of 0.25 makes 1 second count as 1.25 seconds of cooldown.
    const float speed = 1 + fight_.TowersController().CardCooldownSpeedBonus();
    for (BattleCard& card : cards_) card.UpdateCooldown(seconds * speed);
}

void BattleCardsController::SetActiveCard(const BattleCard* card) {
    // Setting the same card again still sends the deactivated and activated events, but
    // ActiveCardChanged is raised only for a real change.
    const bool changed = card != activeCard_;
    if (activeCard_) {
        const auto ident = activeCard_->GetCard().CardDescriptor().Ident();
        GlobalNotifier::Instance().Trigger(BattleCardDeactivatedEvent(ident));
    }
    // The card must be an element of cards_, as Own computes its index from its address.
    activeCard_ = card ? &Own(*card) : nullptr;
    if (card) GlobalNotifier::Instance().Trigger(BattleCardActivatedEvent(card->GetCard().CardDescriptor().Ident()));
    if (changed) ActiveCardChanged(card ? &card->GetCard() : nullptr);
}

void BattleCardsController::UseCard(const BattleCard& battleCard) {
    const Card& card = battleCard.GetCard();
    fight_.ManaController().TrySpendMana(card.TypeObject().CastingCost());
    Own(battleCard).Use();
    fight_.TrackUsedActiveCard(card);
    GlobalNotifier::Instance().Trigger(BattleCardUsedEvent(card.CardDescriptor().Ident()));
    // The count is read after Use, so 0 means that this was the last cast.
    if (&battleCard != activeCard_ || battleCard.RemainingCasts() != 0) return;
    fight_.BattleTouchHandler().CancelTouch();
    fight_.CloseContext();
}

void BattleCardsController::SetAllLocked(bool areLocked) {
    for (BattleCard& card : cards_) card.SetLocked(areLocked);
    if (areLocked) SetActiveCard(nullptr);
}

void BattleCardsController::Unlock(const FuseEvolveCardIdent& ident) {
    const auto card = std::ranges::find(cards_, ident,
                                        [](const BattleCard& card) { return card.GetCard().CardDescriptor().Ident(); });
    // An ident that isn't in the deck is ignored.
    if (card != cards_.end()) card->SetLocked(false);
}

std::vector<BattleCard*> BattleCardsController::FreezableCards() {
    std::vector<BattleCard*> cards;
    for (BattleCard& card : cards_) {
        if (!card.Frozen() && !card.IsLocked() && card.RemainingCasts() != 0) cards.push_back(&card);
    }
    return cards;
}

void BattleCardsController::FreezeCardsBySpecialUnit(UnitModel& unit) {
    // With nothing to freeze, the unit skips its action and tries again after 1 second instead of
    // its type's full reload.
    if (FreezableCards().empty()) {
        unit.specialReload = DEFAULT_FROZEN_CARD_RELOAD_TIME;
        return;
    }
    unit.FreezeCards();
    unit.specialReload = unit.Type().freezeCardsReload;
}

void BattleCardsController::FreezeCardsByUnitType(const UnitType& type) {
    for (BattleCard* card :
         Brimwick::RandomPickup::SelectionSampling(FreezableCards(), type.freezeCardsCount, fight_.Random())) {
        // A type with 5 seconds freezes the card for 5.66 seconds.
        card->Freeze(type.freezeCardsDuration + FROZEN_UNLOCK_DURATION);
    }
}

}  // namespace Qarn
