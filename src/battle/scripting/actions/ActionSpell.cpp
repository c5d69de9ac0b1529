/*
 * Casts one card at the positions of tagged markers, tagged units or both. Parse only stores the
 * numbers that identify the card; Execute looks it up when it is first needed. The spell bits
 * choose the kinds of target, and On() chooses between all targets of a kind and one of them.
 */
#include "battle/hub/FightController.h"
#include "battle/scripting/AllOrOne.h"
#include "battle/units/UnitsController.h"
#include "cards/Card.h"
#include "framework/Logging.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"
#include "shell/GameManager.h"

namespace Qarn {
namespace {

// Casts a spell at markers and units.
class ActionSpell final : public ActionKind<ActionSpell, ActionOnTags> {
    static constexpr std::int32_t SPELL_BIT_UNITS = 1, SPELL_BIT_MARKERS = 2;

public:
    void Parse(RowReader& row) override {
        ActionOnTags::Parse(row);
        cardIdentifier_.baseId = static_cast<CardBaseId>(row.Int());
        cardIdentifier_.rarity = static_cast<CardRarity>(row.Int());
        rank_ = row.Int();
        level_ = row.Int();
        spellBits_ = row.Int();
        ReadValue(row, casterAllegiance_);
    }

    void Execute(FightController& fight) override {
        const FuseEvolveCardLibrary* library = GameManager::Instance()->FuseEvolveCardLibrary();
        // A card that was found is reused by later runs. While there is no library or no card,
        // `card_` stays empty, so the next run tries again.
        if (!card_ && library) card_ = Card::GetCard(*library, cardIdentifier_, rank_, level_);
        if (!card_) {
            return Brimwick::Logging::LogErrorFormat(
                "Failed to execute Action Spell: {0}, with Rarity: {1}, Rank: {2}, Level: {3}",
                static_cast<std::int32_t>(cardIdentifier_.baseId), static_cast<std::int32_t>(cardIdentifier_.rarity),
                rank_, level_);
        }
        Engine::Random& random = fight.Random();
        // The bits are tested separately: 3 casts at markers and then at units. Without On() each
        // kind makes its own choice, so 3 can give two casts.
        if (spellBits_ & SPELL_BIT_MARKERS) {
            for (const LevelItemMarker* marker : AllOrOne(fight.Level().GetMarkersWithTags(Tags()), On(), random)) {
                fight.CastSpellCard(*card_, casterAllegiance_, marker->GetRandomPosition(random));
            }
        }
        if (spellBits_ & SPELL_BIT_UNITS) {
            for (const UnitModel* unit : AllOrOne(fight.UnitsController().GetUnitsWithTags(Tags()), On(), random)) {
                // The spell gets the point where the unit stands now, not the unit itself.
                fight.CastSpellCard(*card_, casterAllegiance_, unit->LevelPosition());
            }
        }
    }

private:
    FuseEvolveCardIdent cardIdentifier_;
    std::int32_t rank_ = 0, level_ = 0;
    std::int32_t spellBits_ = 0;
    Allegiance casterAllegiance_ = Allegiance::END;
    std::shared_ptr<const Card> card_;  // kept as long as the battle, because projectiles point at it
};

const BattleActionPart<ActionSpell, Constants::BattleActionNames::SPELL_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
