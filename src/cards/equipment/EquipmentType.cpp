/*
 * Reads the stats of equipment from rows of keywords and works out those of one card. Parse passes
 * each row to the open substitute, to the common card data or to the keyword table, in this order.
 * Lerp blends the values that depend on the level, and ApplyDuplicateBonuses raises the result.
 * FuseEvolveLoad applies the bonuses last, because percentages must act on the stats of the card's
 * level. Unknown keys are logged and skipped, so one bad row doesn't stop the loading.
 */
#include "cards/equipment/EquipmentType.h"

#include "cards/FuseEvolveCardType.h"
#include "cards/equipment/EquipmentTypeUtils.h"
#include "combat/LevelInterpolation.h"
#include "combat/units/UnitAction.h"
#include "data/rowformat/RowKeywords.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

using E = EquipmentType;
using Substitute = FuseEvolveEquipmentTypeUnitActionSubstitute;

// Checks the stats once the base constructor has run. Errors are logged with the name of the
// equipment, and the card stays usable.
struct FuseEvolveEquipmentType : FuseEvolveCardType<EquipmentType> {
    FuseEvolveEquipmentType(const std::string& name, std::int32_t rarity, std::int32_t rank)
        : FuseEvolveCardType(CardGroup::EQUIPMENT, name, rarity, rank) {
        if (max_.IsSubstituteOpen()) Logging::LogErrorFormat("A substitute of the equipment {0} has no end", name);
        for (const Substitute& substitute : max_.unitActionSubstitutes) {
            // The cooldown is 0 unless a row sets it, so this also finds substitutes without such
            // a row.
            if (substitute.cooldown > 0) continue;
            Logging::LogErrorFormat("A substitute of the equipment {0} has no cooldown", name);
        }
        if (min_.aura && min_.auraInterval <= 0) {
            // Without a positive interval the aura is switched off, while the other stats stay.
            min_.aura = false;
            Logging::LogErrorFormat("The equipment {0} has an aura, but no aura_interval", name);
        }
    }
};

void ReadHitDelays(Substitute& substitute, RowReader& row) {
    // Delays are appended, so a second such row continues the first. Values beyond the maximum are
    // dropped and logged.
    while (row.HasMore() && substitute.hitDelay.size() < UnitAction::MAX_HIT_COUNT) {
        substitute.hitDelay.push_back(row.Float());
    }
    if (row.HasMore()) Logging::LogError("Too many hits in one action");
}

void ReadSlot(E& equipment, RowReader& row) {
    const std::string_view name = row.Word();
    if (const auto slot = EquipmentTypeUtils::GetEquipmentSlotForString(name)) {
        equipment.slot = *slot;
    } else {
        // The slot then keeps its earlier value, which is HELMET if no row has set it.
        Logging::LogErrorFormat("No equipment slot is called {0}", name);
    }
}

void ReadThreshold(E& equipment, RowReader& row) {
    const float distance = row.Float();
    // Squared once here, so a row with 5 is stored as 25, to be compared with squared distances.
    equipment.sqRelocateTeleportThreshold = distance * distance;
}

void ReadMultiplierRow(E& equipment, RowReader& row) {
    // A later row replaces the multipliers of an earlier one. Rows for resist and pierce are
    // instead combined with what is already there.
    equipment.factionMultipliers = {};
    ReadMultipliers(row, equipment.factionMultipliers);
}

const RowKeywords<E>& Keywords() {
    // Built at the first call and then shared by all equipment. Evasion is written in percent, so
    // 15 is stored as 0.15.
    static const RowKeywords<E> keywords = {
        {"slot", ReadSlot},
        {"cmaps", &E::cmaps},
        {"health", &E::health},
        {"velocity", &E::velocity},
        {"regenerate", &E::regenerate},
        {"generate_mana", &E::generateMana},
        {"range", &E::range},
        {"reveal_invisible_radius", &E::revealInvisibleRadius},
        {"relocate_teleport_threshold", ReadThreshold},
        {"evasion", [](E& equipment, RowReader& row) { equipment.evasion = row.Float() / 100; }},
        {"aura", &E::aura},
        {"aura_interval", &E::auraInterval},
        {"aura_radius", &E::auraRadius},
        {"aura_target_allegiance", &E::auraTargetAllegiance},
        {"aura_mod_duration", &E::auraHasMod, &E::auraModDuration},
        {"aura_mod_speed", &E::auraHasModSpeed, &E::auraModSpeed},
        {"aura_unit_effect", &E::auraUnitEffectName,
         [](E& equipment, RowReader& row) {
             // The duration is optional: without a second value it stays as it was, 0 by default.
             if (row.HasMore()) equipment.auraUnitEffectDuration = row.Float();
         }},
        {"damage", &E::damage},
        {"idamage", &E::intervalDamage},
        {"multipliers", ReadMultiplierRow},
        {"resist",
         [](E& equipment, RowReader& row) { equipment.resistance = equipment.resistance | Resistance(row.Row()); }},
        {"pierce",
         [](E& equipment, RowReader& row) { equipment.pierce = equipment.pierce | Resistance(row.Row(), "pierce"); }},
    };
    return keywords;
}

template <auto Stat>
void RaiseByPercent(E& equipment, float percent) {
    // With 200 damage, 15 percent gives 230. Repeated calls compound: 10 percent twice turns 100
    // into 110 and then 121.
    equipment.*Stat = equipment.*Stat * (1 + percent * 0.01f);
}

// Functions that apply a duplicate bonus, by the name of the stat that it raises. Other stats don't matter to
// equipment.
const auto& Bonuses() {
    // Points and percentages of health depend on their order: 100 health with 20 points and then
    // 10 percent becomes 132, but 130 the other way round. The entries are plain function
    // pointers, so a lambda here can't capture anything.
    static const Engine::OrderedMap<std::string, void (*)(E&, float)> bonuses = {
        {"damage_x", RaiseByPercent<&E::damage>},
        {"idamage_x", RaiseByPercent<&E::intervalDamage>},
        {"health", [](E& equipment, float points) { equipment.health += points; }},
        {"health_x", RaiseByPercent<&E::health>},
    };
    return bonuses;
}

}  // namespace

void FuseEvolveEquipmentTypeUnitActionSubstitute::Parse(RowParams row) {
    using S = FuseEvolveEquipmentTypeUnitActionSubstitute;
    static const RowKeywords<S> keywords = {
        {"animation", &S::animation, &S::animationSubstitute},
        {"svec", &S::soundVectorValue},
        {"hurt", &S::hurt},
        {"ihurt", &S::intervalHurt},
        {"cooldown", &S::cooldown},
        {"sfx_delay", &S::sfxDelay},
        {"hit_delay", ReadHitDelays},
    };
    RowReader words(row, 0);
    if (!keywords.Read(*this, words)) Logging::LogErrorFormat("Not supported key {0}", row[0]);
}

void EquipmentType::Parse(RowParams row) {
    // Comes first, so that a row inside a substitute isn't taken for one of the equipment itself,
    // even if the keyword exists in both, as with "animation" or "cooldown" in other tables. The
    // row "end" only closes the block.
    if (isSubstituteOpen_) {
        isSubstituteOpen_ = row[0] != "end";
        if (isSubstituteOpen_) unitActionSubstitutes.back().Parse(row);
        return;
    }
    // A key that the common data accepts doesn't reach the table of equipment keywords.
    if (commonCardTypeData.TryParse(row)) return;
    RowReader words(row, 0);
    if (row[0] == "substitute") {
        // Adds an empty substitute, which the following rows fill. The flag is set only together
        // with this, so back() above has an element to return.
        unitActionSubstitutes.emplace_back();
        isSubstituteOpen_ = true;
    } else if (!Keywords().Read(*this, words)) {
        Logging::LogErrorFormat("Not supported key {0}", row[0]);
    }
}

void EquipmentType::Lerp(const EquipmentType& other, float factor) {
    commonCardTypeData.Lerp(other.commonCardTypeData, factor);
    // Fields that aren't listed keep the values of this object, among them the slot, the
    // substitutes, the aura's interval and the teleport threshold. A new stat that grows with the
    // level has to be added here.
    LerpFields<&E::damage, &E::intervalDamage, &E::factionMultipliers, &E::resistance, &E::pierce, &E::health,
               &E::velocity, &E::regenerate, &E::generateMana, &E::range, &E::revealInvisibleRadius, &E::evasion,
               &E::auraRadius, &E::auraModSpeed>(*this, other, factor);
}

void EquipmentType::ApplyDuplicateBonuses(std::int32_t duplicates) {
    commonCardTypeData.ForEachBonus(duplicates, [&](const std::string& stat, float value) {
        // The first taker gets the bonus: faction multipliers, then pierce, then the table. A stat
        // that none of them knows is passed over without a log entry.
        if (factionMultipliers.TryAddBonus(stat, value) || pierce.TryAddPierceBonus(stat, value)) return;
        if (const auto* apply = Bonuses().Find(stat)) (*apply)(*this, value);
    });
}

EquipmentType EquipmentType::FuseEvolveLoad(const std::string& baseName, std::int32_t rarity, std::int32_t rank,
                                            std::int32_t level, std::int32_t duplicates) {
    EquipmentType equipment = ReadCardStats<FuseEvolveEquipmentType>(baseName, rarity, rank, level);
    // If the level gives 200 health, a bonus of 10 percent makes it 220; applied any earlier, it
    // would raise a different value.
    equipment.ApplyDuplicateBonuses(duplicates);
    return equipment;
}

}  // namespace Qarn
