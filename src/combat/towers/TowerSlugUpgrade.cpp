/*
 * Reads upgrades of a tower's projectile and applies them, both driven by one table of keywords.
 * `Parse` finds the keyword, marks its kind in `upgradeTypes` and stores its values in `values`,
 * which has the same layout as a projectile. `ApplyUpgrade` later goes through the table and
 * carries out the marked changes. Thus the order of the table decides the result, not the order of
 * the words in the row. `Lerp` changes the stored amounts in between, and doesn't touch the marks.
 */
#include "combat/towers/TowerSlugUpgrade.h"

#include <algorithm>
#include <functional>
#include <string_view>
#include <type_traits>
#include <vector>

#include "combat/LevelInterpolation.h"

namespace Qarn {

namespace {

using D = TowerSlugData;
using S = SlugType;
using U = TowerSlugUpgrade;

// A keyword of an upgrade, with functions that read its values and apply them to a projectile.
struct Change {
    // Selects the mark in `upgradeTypes` that links reading with applying. Two entries with the
    // same type would both be applied when only one was read.
    TowerSlugUpgradeType type;
    // Compared with the whole word, so "damage" and "damage+" are separate entries.
    std::string_view keyword;
    // Called with the reader just behind the keyword. It fills the upgrade and has no access to a
    // projectile.
    std::function<void(U& upgrade, RowReader& row)> read;
    // Takes the upgrade as const, so one upgrade can be applied to several projectiles.
    std::function<void(D& slug, const U& upgrade)> apply;
};

// The two overloads let the table name fields of the projectile and of its type in the same way.
// `Slug` can be const, so they serve both for writing to a projectile and for reading from an
// upgrade.
template <class Slug, class Value>
auto& FieldOf(Slug& slug, Value D::* field) {
    return slug.*field;
}
template <class Slug, class Value>
auto& FieldOf(Slug& slug, Value S::* field) {
    return slug.type.*field;
}

// Pointers to functions for the type of a field. They select the right one of several overloads.
template <class Value>
using Reader = void (*)(RowReader& row, std::type_identity_t<Value>& value);
// `type_identity_t` keeps these parameters out of template argument deduction. `Value` then comes
// from the field pointer alone, and a lambda without captures can be passed where a function
// pointer is expected.
template <class Value>
using Merger = void (*)(std::type_identity_t<Value>& value, const std::type_identity_t<Value>& upgrade);

// Creates a keyword that merges a field of the upgrade into the same field of the projectile or of its type.
template <class Object, class Value>
Change Merge(TowerSlugUpgradeType type, std::string_view keyword, Value Object::* field, Reader<Value> read,
             Merger<Value> merge) {
    // The lambdas capture by value, because they stay in the table long after this call has
    // returned. The first writes to the field of the upgrade, the second reads the same field and
    // changes the projectile.
    return {type, keyword, [=](U& upgrade, RowReader& row) { read(row, FieldOf(upgrade.values, field)); },
            [=](D& slug, const U& upgrade) { merge(FieldOf(slug, field), FieldOf(upgrade.values, field)); }};
}

// The value of the upgrade replaces that of the projectile, whatever earlier upgrades have made of
// it.
template <class Object, class Value>
Change Set(TowerSlugUpgradeType type, std::string_view keyword, Value Object::* field, Reader<Value> read = ReadValue) {
    return Merge(type, keyword, field, read, [](Value& value, const Value& upgrade) { value = upgrade; });
}

// Needs only a `+` for the type of the field. A cooldown of 1.2 with "cooldown+ -0.3" becomes 0.9,
// and a second upgrade of this kind adds to that result.
template <class Object, class Value>
Change Add(TowerSlugUpgradeType type, std::string_view keyword, Value Object::* field, Reader<Value> read = ReadValue) {
    return Merge(type, keyword, field, read, [](Value& value, const Value& upgrade) { value = value + upgrade; });
}

// Reads no word from the row. It stores an empty value in the upgrade, which `Set` then copies:
// "disabled-" stores false and so enables the projectile.
template <class Value>
void Clear(RowReader&, Value& value) {
    value = {};
}

// Expects a number after the keyword, so "mod_freeze 0" switches the modifier off.
void ReadFlag(RowReader& row, bool& flag) { flag = row.Int() != 0; }

void ReadFlare(RowReader& row, FlareSetup& flare) { flare = FlareSetup::ParseAllParams(row); }

void ReadNewIntervalDamage(RowReader& row, Damage& damage) {
    // "idamage+" reads the same words but skips the check that follows here.
    ReadOneTypeWithInterval(row, damage);
    CheckInterval(damage);
}

void ReadNewMultipliers(RowReader& row, FactionMultipliers& multipliers) {
    // Starts from ones because the result replaces all multipliers, and a faction that the row
    // doesn't name should keep the neutral factor.
    multipliers = FactionMultipliers::AssignOne();
    ReadMultipliers(row, multipliers);
}

void ReadAddedMultipliers(RowReader& row, FactionMultipliers& multipliers) {
    // Starts from the default instead of ones, because for "multipliers+" the result is added.
    // Ones would raise the factions that the row doesn't name as well.
    multipliers = {};
    ReadMultipliers(row, multipliers);
}

// Takes a single word, unlike the list after "factions" in a projectile's own row.
FactionTypeMask ReadFaction(RowReader& row) { return FactionTypeUtils::GetFactionTypeMaskForString(row.Word()); }
void SetFaction(RowReader& row, FactionTypeMask& mask) { mask = ReadFaction(row); }
void AddFaction(RowReader& row, FactionTypeMask& mask) { mask = mask | ReadFaction(row); }
void RemoveFaction(RowReader& row, FactionTypeMask& mask) { mask = mask & ~ReadFaction(row); }

// All keywords, in the order in which upgrades apply them.
const std::vector<Change>& Changes() {
    using enum TowerSlugUpgradeType;
    // "type" has to stay first: it overwrites the whole type of the projectile, and would undo
    // changes to damage or blast that had been applied before it. Keywords must be unique, since
    // the search takes the first match.
    static const std::vector<Change> changes = {
        {TYPE_SET, "type", [](U& upgrade, RowReader& row) { upgrade.type = SlugType::Get(row.Text()); },
         [](D& slug, const U& upgrade) {
             // The pointer is null if no type was found under that name, and the projectile then
             // keeps the type it has.
             if (upgrade.type) slug.type = *upgrade.type;
         }},
        Set(COOLDOWN_SET, "cooldown", &D::cooldown),
        Add(COOLDOWN_ADD, "cooldown+", &D::cooldown),
        {CMAP_SET, "cmap",
         [](U& upgrade, RowReader& row) {
             // One keyword with two fields, which `Merge` can't express, so both functions are
             // written out. They must handle the same fields.
             upgrade.values.cmap = row.Text();
             upgrade.values.cmapDelay = row.Float();
         },
         [](D& slug, const U& upgrade) {
             slug.cmap = upgrade.values.cmap;
             slug.cmapDelay = upgrade.values.cmapDelay;
         }},
        Set(FACTION_SET, "faction", &D::factionMask, SetFaction),
        Merge(FACTION_ADD, "faction+", &D::factionMask, AddFaction, [](auto& mask, auto& more) { mask = mask | more; }),
        Merge(FACTION_REMOVE, "faction-", &D::factionMask, RemoveFaction,
              [](auto& mask, auto& less) { mask = mask & ~less; }),
        Set(TARGETING_SET, "targeting", &D::targeting),
        Set(FLARE_FIRE_SET, "flare_fire", &D::fireFlare, ReadFlare),
        Set(FLARE_FIRE_REMOVE, "flare_fire-", &D::fireFlare, Clear),
        Set(DAMAGE_SET, "damage", &S::damage, ReadOneType),
        Add(DAMAGE_ADD, "damage+", &S::damage, ReadOneType),
        Set(IDAMAGE_SET, "idamage", &S::intervalDamage, ReadNewIntervalDamage),
        Add(IDAMAGE_ADD, "idamage+", &S::intervalDamage, ReadOneTypeWithInterval),
        Set(HURT_SET, "hurt", &S::hurt),
        Set(IHURT_SET, "ihurt", &S::intervalHurt),
        Set(CHAIN_COUNT_SET, "chain_count", &S::chainCount),
        Set(CHAIN_DISTANCE_SET, "chain_distance", &S::chainDistance),
        Set(CHAIN_AMPLIFY_SET, "chain_amplify", &S::chainAmplify),
        Set(TELEPORT_BACK_SET, "teleport_back", &S::teleportBack),
        Set(DISABLED_SET, "disabled", &D::disabled),
        Set(DISABLED_REMOVE, "disabled-", &D::disabled, Clear),
        Set(MOD_DURATION_SET, "mod_duration", &S::modDuration),
        Add(MOD_DURATION_ADD, "mod_duration+", &S::modDuration),
        Set(MOD_DAMAGE_SET, "mod_damage", &S::damageModifier, ReadOneType),
        Add(MOD_DAMAGE_ADD, "mod_damage+", &S::damageModifier, ReadOneType),
        Set(MOD_IDAMAGE_SET, "mod_idamage", &S::intervalDamageModifier, ReadOneTypeWithInterval),
        Add(MOD_IDAMAGE_ADD, "mod_idamage+", &S::intervalDamageModifier, ReadOneTypeWithInterval),
        Set(MOD_RESIST_SET, "mod_resist", &S::resistModifier, ReadOneType),
        Add(MOD_RESIST_ADD, "mod_resist+", &S::resistModifier, ReadOneType),
        Set(MOD_SPEED_SET, "mod_speed", &S::speedModifier),
        Add(MOD_SPEED_ADD, "mod_speed+", &S::speedModifier),
        Set(MOD_FREEZE_SET, "mod_freeze", &S::hasFreezeModifier, ReadFlag),
        Set(MOD_FREEZE_ADD, "mod_freeze+", &S::hasFreezeModifier, ReadFlag),
        Set(MOD_MULTIPLIERS_SET, "mod_multipliers", &S::multipliersModifier, ReadAddedMultipliers),
        Add(MOD_MULTIPLIERS_ADD, "mod_multipliers+", &S::multipliersModifier, ReadAddedMultipliers),
        Set(EFFECT_HIT_UNIT_DURATION_SET, "effect_hit_unit_duration", &S::effectHitUnitDuration),
        Add(EFFECT_HIT_UNIT_DURATION_ADD, "effect_hit_unit_duration+", &S::effectHitUnitDuration),
        Set(MULTIPLIERS_SET, "multipliers", &S::multipliers, ReadNewMultipliers),
        Add(MULTIPLIERS_ADD, "multipliers+", &S::multipliers, ReadAddedMultipliers),
        Set(GENERATE_MANA_SET, "generate_mana", &S::generateMana),
        Add(GENERATE_MANA_ADD, "generate_mana+", &S::generateMana),
        Set(BLAST_SET, "blast", &S::blast),
        Add(BLAST_ADD, "blast+", &S::blast),
        Set(BATTERY_DRAIN_SET, "battery_drain", &D::batteryDrain),
        Add(BATTERY_DRAIN_ADD, "battery_drain+", &D::batteryDrain),
        Set(BATTERY_RATE_DAMAGE_SET, "battery_rate_damage", &D::batteryRateDamage, ReadOneType),
        Add(BATTERY_RATE_DAMAGE_ADD, "battery_rate_damage+", &D::batteryRateDamage, ReadOneType),
        Set(BATTERY_RATE_IDAMAGE_SET, "battery_rate_idamage", &D::batteryRateIdamage, ReadOneTypeWithInterval),
        Add(BATTERY_RATE_IDAMAGE_ADD, "battery_rate_idamage+", &D::batteryRateIdamage, ReadOneTypeWithInterval),
        {PNG_SET, "png",
         [](U& upgrade, RowReader& row) {
             // As with "cmap", two fields share a keyword. The sprite's name comes first, then the
             // two numbers of its anchor.
             upgrade.values.type.spriteName = row.FileName();
             upgrade.values.type.spriteAnchor = row.Vector2();
         },
         [](D& slug, const U& upgrade) {
             slug.type.spriteName = upgrade.values.type.spriteName;
             slug.type.spriteAnchor = upgrade.values.type.spriteAnchor;
         }},
        Set(PIERCE_SET, "pierce", &S::pierce, ReadOneTypeInPercent),
    };
    return changes;
}

std::size_t IndexOf(TowerSlugUpgradeType type) { return static_cast<std::size_t>(type); }

}  // namespace

// Reads one keyword with its values per call, so the caller repeats it until it returns false.
// That happens at the end of the row and at a word that isn't a keyword of an upgrade.
bool TowerSlugUpgrade::Parse(RowReader& row) {
    if (!row.HasMore()) return false;
    const auto change = std::ranges::find(Changes(), row.Word(), &Change::keyword);
    if (change == Changes().end()) {
        // Puts the unknown word back, so that the caller can still read it as something else.
        row.StepBack();
        return false;
    }
    // Without this mark `ApplyUpgrade` would pass over the values that are read next.
    upgradeTypes.set(IndexOf(change->type));
    change->read(*this, row);
    return true;
}

// Interpolates the amounts without asking which of them are in use. The marks and the pointer to a
// new type stay those of this upgrade, so `other` has no say in which changes are applied.
void TowerSlugUpgrade::Lerp(const TowerSlugUpgrade& other, float factor) {
    values.type.Lerp(other.values.type, factor);
    LerpFields<&D::cooldown, &D::batteryDrain>(values, other.values, factor);
}

void ApplyUpgrade(TowerSlugData& slug, const TowerSlugUpgrade& upgrade) {
    for (const Change& change : Changes()) {
        // Fields that the row didn't name hold only defaults. Without this test an upgrade with
        // nothing but "cooldown 0.8" would also overwrite the damage, the targeting and the rest.
        if (upgrade.upgradeTypes[IndexOf(change.type)]) change.apply(slug, upgrade);
    }
}

}  // namespace Qarn
