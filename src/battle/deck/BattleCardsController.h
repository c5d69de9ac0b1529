#pragma once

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
    void ResetBattle() { Init({}); }
    // Cards cool down only once the battle has started.
    void UpdateTick(float dt);
    void ReduceCooldowns(float seconds);

    // In the order of the deck. Cards stay here after their last cast.
    const std::vector<BattleCard>& BattleCards() const { return cards_; }
    // Null if the player holds no card.
    const BattleCard* ActiveCard() const { return activeCard_; }
    void SetActiveCard(const BattleCard* card);
    // Pays for the card. The player keeps the card in hand, except if this was its last cast.
    void UseCard(const BattleCard& card);

    void SetAllLocked(bool areLocked);
    void Unlock(const FuseEvolveCardIdent& ident);

    // Lets the unit play its action if there are cards for it to freeze.
    void FreezeCardsBySpecialUnit(UnitModel& unit);
    void FreezeCardsByUnitType(const UnitType& type);

private:
    BattleCard& Own(const BattleCard& card) { return cards_.at(static_cast<std::size_t>(&card - cards_.data())); }
    std::vector<BattleCard*> FreezableCards();

    FightController& fight_;
    std::vector<BattleCard> cards_;
    BattleCard* activeCard_ = nullptr;
};

}  // namespace Qarn
