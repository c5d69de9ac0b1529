/*
 * Builds the stats of a spell card from the rows of its files. Parse offers each row to the data
 * common to all cards, and then to a table of keywords that fills the fields of the spell.
 * FuseEvolveLoad gets the stats for a rarity, rank and level, and adds the bonuses for duplicates
 * on top. A second table finds the stat that such a bonus raises.
 */
#include "spells/SpellType.h"

#include <type_traits>

#include "cards/FuseEvolveCardType.h"
#include "combat/LevelInterpolation.h"
#include "data/rowformat/RowKeywords.h"
#include "engine/base/Numbers.h"
#include "framework/Logging.h"
#include "shell/FactoriesHub.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

using S = SpellType;

// Fixes the card group, so that a name, a rarity and a rank are enough to construct one.
struct FuseEvolveSpellType : FuseEvolveCardType<SpellType> {
    FuseEvolveSpellType(const std::string& name, std::int32_t rarity, std::int32_t rank)
        : FuseEvolveCardType(CardGroup::SPELL, name, rarity, rank) {}
};

// Reads the names of flags. A flag that is named twice is off again.
void ReadFlags(SpellType& spell, RowReader& row) {
    while (row.HasMore()) {
        const std::string_view name = row.Word();
        const auto flag = Engine::Enum::Parse<SpellFlag>(name);
        if (flag) {
            // Toggles the bit: SUMMON and FULLSCREEN give 2 ^ 4 = 6, and another SUMMON leaves 4.
            // This holds across rows too, as the flags aren't reset first.
            spell.flags ^= static_cast<std::int32_t>(*flag);
        } else {
            Logging::LogErrorFormat("Not supported spell flag {0}", name);
        }
    }
}

void ReadAttackInterval(SpellType& spell, RowReader& row) {
    spell.attackIntervalBase = row.Float();
    // The second value is optional, and the field keeps its value without it.
    if (row.HasMore()) spell.attackIntervalRandom = row.Float();
}

const RowKeywords<SpellType>& Keywords() {
    // Built on the first call and then shared. An entry names either a field to fill or a function
    // for rows that need more than that; the last has neither, so no field takes its value.
    static const RowKeywords<SpellType> keywords = {
        {"handler", [](S& spell, RowReader& row) { spell.handler = FactoriesHub::SpellFactory().Create(row.Word()); }},
        {"bits", ReadFlags},
        {"attacks", &S::attacks},
        {"heal_total", &S::healTotal},
        {"health", &S::health},
        {"mana", &S::mana},
        {"damage", &S::damage},
        {"idamage", &S::intervalDamage},
        {"multipliers", &S::multipliers},
        {"radius", &S::radius},
        {"duration", &S::duration},
        {"distance", &S::distance},
        {"attack_interval", ReadAttackInterval},
        {"mod_speed", &S::modSpeed},
        {"mod_damage_taken", &S::modDamageTaken},
        {"cooldown", &S::cooldown},
        {"damage_scaler", &S::damageScaler},
        {"versus_ai_hints", [](S& spell, RowReader& row) { spell.versusAIHints.Parse(row.Row()); }},
        {"blast_attenuation"},
    };
    return keywords;
}

// Tells by the type of the member whether a stat is a whole number, so that the right branch is
// chosen at compile time.
template <auto Stat>
constexpr bool IsWhole = std::is_same_v<decltype(Stat), std::int32_t S::*>;

template <auto Stat>
void Raise(SpellType& spell, float value) {
    if constexpr (IsWhole<Stat>) {
        // Each bonus is made whole before it is added, so fractions of several bonuses don't add
        // up.
        spell.*Stat += Engine::ToInt(value);
    } else {
        spell.*Stat += value;
    }
}

template <auto Stat>
void RaiseByPercent(SpellType& spell, float percent) {
    // Percentages compound: two bonuses of 50 turn 200 into 300 and then into 450.
    const float factor = 1 + percent / 100;
    if constexpr (IsWhole<Stat>) {
        spell.*Stat = Engine::ToInt(factor * static_cast<float>(spell.*Stat));
    } else {
        spell.*Stat = spell.*Stat * factor;
    }
}

// Functions that apply a duplicate bonus, by the name of the stat that it raises. Other stats don't matter to spells.
const auto& Bonuses() {
    static const Engine::OrderedMap<std::string, void (*)(SpellType&, float)> bonuses = {
        {"mana", Raise<&S::mana>},
        {"mana_x", RaiseByPercent<&S::mana>},
        {"health", Raise<&S::health>},
        {"health_x", RaiseByPercent<&S::health>},
        {"distance", Raise<&S::distance>},
        {"distance_x", RaiseByPercent<&S::distance>},
        {"duration", Raise<&S::duration>},
        {"duration_x", RaiseByPercent<&S::duration>},
        {"damage_x", RaiseByPercent<&S::damage>},
        {"idamage_x", RaiseByPercent<&S::intervalDamage>},
    };
    return bonuses;
}

}  // namespace

void SpellType::Parse(RowParams row) {
    if (commonCardTypeData.TryParse(row)) return;
    // Begins at word 0, the keyword itself, by which the table finds its entry.
    RowReader words(row, 0);
    if (!Keywords().Read(*this, words)) Logging::LogErrorFormat("Not supported key {0}", row[0]);
}

void SpellType::Lerp(const SpellType& other, float factor) {
    commonCardTypeData.Lerp(other.commonCardTypeData, factor);
    // Fields that aren't listed, such as the handler, the flags and the damage scaler, keep the
    // values of this object.
    LerpFields<&S::attacks, &S::healTotal, &S::health, &S::mana, &S::damage, &S::intervalDamage, &S::multipliers,
               &S::cooldown, &S::radius, &S::duration, &S::distance, &S::attackIntervalBase, &S::attackIntervalRandom,
               &S::modSpeed, &S::modDamageTaken>(*this, other, factor);
}

void SpellType::ApplyDuplicateBonuses(std::int32_t duplicates) {
    commonCardTypeData.ForEachBonus(duplicates, [&](const std::string& stat, float value) {
        // A bonus that the multipliers accept ends here, so that it can't count twice. One that
        // neither they nor the table know is passed over silently.
        if (multipliers.TryAddBonus(stat, value)) return;
        if (const auto* apply = Bonuses().Find(stat)) (*apply)(*this, value);
    });
}

SpellType SpellType::FuseEvolveLoad(const std::string& baseName, std::int32_t rarity, std::int32_t rank,
                                    std::int32_t level, std::int32_t duplicates) {
    SpellType spell = ReadCardStats<FuseEvolveSpellType>(baseName, rarity, rank, level);
    // Comes last, so that percentages act on the values of the card's level.
    spell.ApplyDuplicateBonuses(duplicates);
    return spell;
}

}  // namespace Qarn
