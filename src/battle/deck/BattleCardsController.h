#pragma once

#include <deque>
#include <vector>

#include "battle/deck/BattleCard.h"
#include "engine/base/Event.h"

namespace Qarn {

class FightController;
class UnitModel;
struct UnitType;

// The cards that the player can play in a battle, and the one in hand. The card bar shows them.
class BattleCardsController {
public:
    // Raised with the new card in hand, or null.
    Engine::Event<const Card*> ActiveCardChanged;

    explicit BattleCardsController(FightController& fight) : fight_(fight) {}

    void Init(std::vector<BattleCard> cards);
    void ResetBattle();
    // Cards cool down only once the battle has started.
    void UpdateTick(float dt);

    const std::deque<BattleCard>& BattleCards() const { return cards_; }
    // Null if the player holds no card.
    const BattleCard* ActiveCard() const { return activeCard_; }
    void SetActiveCard(const BattleCard* card);
    // Pays for the card in hand. The last cast takes the card from the deck.
    void UseActiveCard();

    // Lets the unit play its action if there are cards for it to freeze.
    void FreezeCardsBySpecialUnit(UnitModel& unit);
    void FreezeCardsByUnitType(const UnitType& type);

private:
    FightController& fight_;
    std::deque<BattleCard> cards_;
    BattleCard* activeCard_ = nullptr;
};

}  // namespace Qarn
