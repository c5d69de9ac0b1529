/*
 * Saves which enemies are known and derives known factions from them.
 */
#include "save/BestiaryProgress.h"

#include <algorithm>

#include "combat/units/UnitType.h"
#include "data/json/JsonFields.h"

namespace Qarn {

void BestiaryProgress::Fields(JsonFields& f) { f("KnownEnemyIds", knownEnemyIds_); }

bool BestiaryProgress::IsFactionKnown(FactionType faction) const {
    return std::ranges::any_of(knownEnemyIds_, [&](const std::string& id) {
        // Saved ids without a bestiary unit are skipped, so they make no faction known.
        const UnitType* enemy = UnitType::HasBestiaryUnitType(id) ? UnitType::GetBestiaryUnitType(id) : nullptr;
        return enemy && enemy->BestiaryFaction() == faction;
    });
}

}  // namespace Qarn
