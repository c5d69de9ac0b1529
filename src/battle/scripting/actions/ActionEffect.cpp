/*
 * Plays a named effect at markers, on units, or both, as the bits of the row tell. Execute first
 * makes sure that the effect exists, then looks up markers and units by the same tags.
 */
#include "battle/effects/EffectPlayer.h"
#include "battle/hub/FightController.h"
#include "battle/scripting/AllOrOne.h"
#include "battle/units/UnitsController.h"
#include "engine/base/Chance.h"
#include "framework/Logging.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"
#include "shell/GameManager.h"
#include "spells/effects/EffectManager.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

// With 7 the effect plays at all tagged markers and on all tagged units, with 6 at one marker and
// on one unit. ALL_TAGS alone plays nothing, as it names no target.
enum EffectBitsMask : std::int32_t { ALL_TAGS = 1, MARKERS = 2, UNITS = 4 };

// Plays an effect at markers and on units.
class ActionEffect final : public ActionKind<ActionEffect> {
public:
    void Parse(RowReader& row) override {
        BattleAction::Parse(row);
        effectName_ = row.Text();
        effectBits_ = row.Int();
        // Unlike other lists, this one has no ";" at its end.
        while (row.HasMore()) tags_.Add(row.Int());
    }

    void Execute(FightController& fight) override {
        // An unknown name is logged once here, before any marker or unit is chosen.
        if (!GameManager::Instance()->EffectManager()->GetEffectData(effectName_)) {
            return Logging::LogErrorFormat("Action effect run fail, Invalid/Null effect");
        }
        Engine::Random& random = Engine::Chance::Generator();
        const bool all = effectBits_ & ALL_TAGS;
        if (effectBits_ & MARKERS) {
            for (const LevelItemMarker* marker : AllOrOne(fight.Level().GetMarkersWithTags(tags_), all, random)) {
                // The effect gets a random position of the marker, whereas for units it gets the
                // unit itself.
                fight.EffectPlayer().PlayEffect(effectName_, marker->GetRandomPosition(random));
            }
        }
        if (effectBits_ & UNITS) {
            for (UnitModel* unit : AllOrOne(fight.UnitsController().GetUnitsWithTags(tags_), all, random)) {
                fight.EffectPlayer().PlayEffect(*unit, effectName_);
            }
        }
    }

private:
    std::string effectName_;
    std::int32_t effectBits_ = 0;
    Engine::OrderedSet<std::int32_t> tags_;
};

const BattleActionPart<ActionEffect, Constants::BattleActionNames::EFFECT_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
