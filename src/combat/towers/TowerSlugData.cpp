/*
 * Reads a tower's projectile from a row of keywords and interpolates it between two levels. The
 * table fills both the firing rules and the projectile's own copy of its type. "type" replaces
 * that whole copy, so keywords that change parts of it have to follow. Interpolation works on the
 * finished values and leaves the rules for firing alone.
 */
#include "combat/towers/TowerSlugData.h"

#include "combat/LevelInterpolation.h"
#include "data/rowformat/RowKeywords.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

using D = TowerSlugData;
using S = SlugType;

// Reads a field of the projectile's type.
template <class Value>
auto OfType(Value S::* field) {
    // Fields of the type are one level deeper than those of the projectile, so the table can't
    // name them directly. The field's own type selects the overload of `ReadValue`.
    return [field](D& data, RowReader& row) { ReadValue(row, data.type.*field); };
}

void ReadType(D& data, RowReader& row) {
    const SlugType* type = SlugType::Get(row.Text());
    // An unknown type leaves the previous values in place and only switches the projectile off.
    // The rest of the row is still read.
    if (!type) {
        data.disabled = true;
        return;
    }
    // Copies the type, so that later keywords change this tower's projectile and not the shared
    // type.
    data.type = *type;
}

void ReadTargetIcon(D& data, RowReader& row) {
    data.useTargetIcon = true;
    // The name can be left out only at the end of the row, since any word that follows is taken as
    // the name.
    data.targetIcon = row.HasMore() ? row.Text() : D::TARGET_ICON_DEFAULT_VALUE;
}

void ReadIntervalDamage(D& data, RowReader& row) {
    // Clears what came with the type, so that the row replaces its interval damage instead of
    // mixing with it.
    data.type.intervalDamage = {};
    ReadOneTypeWithInterval(row, data.type.intervalDamage);
    CheckInterval(data.type.intervalDamage);
}

void ReadResistModifier(D& data, RowReader& row) {
    // Cleared for the same reason as the interval damage.
    data.type.resistModifier = {};
    ReadOneType(row, data.type.resistModifier);
}

void ReadBatteryRateIntervalDamage(D& data, RowReader& row) {
    ReadOneTypeWithInterval(row, data.batteryRateIdamage);
    data.batteryRateIdamage.interval = 0;  // the damage is spread over the projectile's own interval
}

const RowKeywords<D>& Keywords() {
    // Both battery keywords switch on the same flag, so either kind of damage is enough to turn
    // the battery's bonus on.
    static const RowKeywords<D> keywords = {
        {"type", ReadType},
        {"cooldown", &D::cooldown},
        {"cmap", &D::cmap, &D::cmapDelay},
        {"factions", [](D& data, RowReader& row) { data.factionMask = ReadFactionMask(row); }},
        {"targeting", &D::targeting},
        {"targeticon", ReadTargetIcon},
        {"damage", [](D& data, RowReader& row) { ReadOneType(row, data.type.damage); }},
        {"idamage", ReadIntervalDamage},
        {"blast", OfType(&S::blast)},
        {"hurt", OfType(&S::hurt)},
        {"ihurt", OfType(&S::intervalHurt)},
        {"chain_count", OfType(&S::chainCount)},
        {"chain_amplify", OfType(&S::chainAmplify)},
        {"chain_distance", OfType(&S::chainDistance)},
        {"teleport_back", OfType(&S::teleportBack)},
        {"disabled", &D::disabled},
        {"flare_fire", [](D& data, RowReader& row) { data.fireFlare = FlareSetup::ParseAllParams(row); }},
        {"mod_duration", OfType(&S::modDuration)},
        {"mod_speed", OfType(&S::speedModifier)},
        {"mod_freeze", OfType(&S::hasFreezeModifier)},
        {"mod_resist", ReadResistModifier},
        {"effect_hit_unit_duration", OfType(&S::effectHitUnitDuration)},
        {"battery_drain", &D::batteryDrain},
        {"battery_rate_damage", &D::doBatteryRateDamage,
         [](D& data, RowReader& row) { ReadOneType(row, data.batteryRateDamage); }},
        {"battery_rate_idamage", &D::doBatteryRateDamage, ReadBatteryRateIntervalDamage},
        {"target_invisible", &D::targetInvisible},
        {"generate_mana", OfType(&S::generateMana)},
        {"repetitive_damage", &D::doRepetitiveDamage, &D::repetitiveDamageValue, &D::repetitiveDamageCap},
    };
    return keywords;
}

}  // namespace

void TowerSlugData::Parse(RowParams row) {
    // Skips "slug" and the number after it, which this method doesn't use.
    constexpr int START_INDEX = 2;
    RowReader words(row, START_INDEX);
    while (words.HasMore()) {
        if (!Keywords().Read(*this, words)) {
            Logging::LogErrorFormat("Not supported key {0} for TowerSlugData parsing.", words.Word());
        }
    }
}

void TowerSlugData::Lerp(const TowerSlugData& other, float factor) {
    type.Lerp(other.type, factor);
    // Fields that are neither listed here nor handled by the type's own `Lerp` keep the value of
    // this object, so a new field that grows with the level has to be added to one of them.
    LerpFields<&D::cooldown, &D::batteryDrain, &D::batteryRateDamage, &D::batteryRateIdamage>(*this, other, factor);
}

}  // namespace Qarn
