/*
 * Reads one level of an upgrade and writes the player's text about one of its values. Parsing is
 * nested: the level reads its own keywords, and after "slug" a projectile's upgrade reads on from
 * the same reader until a word isn't one of its own. For texts, values of the tower are tried
 * first, and the remaining types are taken from the projectile at the given index.
 */
#include "combat/towers/TowerUpgradeLevel.h"

#include "combat/LevelInterpolation.h"
#include "combat/towers/IndexedItem.h"
#include "data/rowformat/RowKeywords.h"
#include "engine/base/Numbers.h"
#include "localization/LocalizationManager.h"

namespace Qarn {

using Brimwick::Logging;
using Engine::ToInt;

namespace {

using L = TowerUpgradeLevel;

// The damage is created only once, so that a second "summon_damage" adds another type to it and
// doesn't discard the first.
void ReadSummonDamage(L& level, RowReader& row) {
    if (!level.summonDamage) level.summonDamage.emplace();
    ReadOneType(row, *level.summonDamage);
}

// Takes keywords until one isn't for a projectile and leaves that one to the level. In "slug 0
// damage+ 0 6 2 cost 40", the level's own loop goes on with "cost". The pointer is tested first,
// because an index that can't be used gives null.
void ReadSlugUpgrade(L& level, RowReader& row) {
    TowerSlugUpgrade* upgrade = ReadIndexedItem(row, level.slugUpgrades, TowerSlugData::MaxCount, "tower slug");
    while (upgrade && upgrade->Parse(row)) {
    }
}

using enum TowerUpgradeTextType;

Engine::Markup Translate(std::string_view key, const Engine::TextArguments& arguments) {
    return LocalizationManager::Instance().Translate(key, arguments);
}

// A value that the level doesn't have is shown as 0.
std::int32_t Whole(const std::optional<float>& value) { return ToInt(value.value_or(0)); }

Engine::Markup TellAboutSlug(TowerUpgradeTextType type, const TowerSlugUpgrade& upgrade) {
    const SlugType& slug = upgrade.values.type;
    // Direct damage and damage over time are shown as one sum. The three DAMAGE_MAX texts use the
    // average of its range, and only DAMAGE_MIN_MAX shows both ends.
    const Damage damage = slug.damage + slug.intervalDamage;
    const std::int32_t averageDamage = ToInt(Damage::CalculateAvgDamage(damage));
    switch (type) {
        case DAMAGE_MAX:
            return Translate("TOWER_UPGRADE_TEXT_DAMAGE_MAX", {averageDamage});
        case DAMAGE_MIN_MAX:
            return Translate("TOWER_UPGRADE_TEXT_DAMAGE_MIN_MAX",
                             {ToInt(Damage::CalculateMinDamage(damage)), ToInt(Damage::CalculateMaxDamage(damage))});
        case DAMAGE_MAX_POISON:
            return Translate("TOWER_UPGRADE_TEXT_DAMAGE_MAX_POISON", {averageDamage});
        case DAMAGE_MAX_FIRE:
            return Translate("TOWER_UPGRADE_TEXT_DAMAGE_MAX_FIRE", {averageDamage});
        case STUN:
            // Passed on without ToInt, so that a stun of 0.5 seconds isn't shown as a whole
            // number. HOLD_DURATION reads the same field, but shows it whole.
            return Translate("TOWER_UPGRADE_TEXT_STUN", {slug.modDuration});
        case CHAIN:  // the first target counts, too
            return Translate("TOWER_UPGRADE_TEXT_CHAIN", {slug.chainCount + 1});
        case GENERATE_MANA:
            return Translate("TOWER_UPGRADE_TEXT_GENERATE_MANA", {ToInt(slug.generateMana)});
        case BLAST:
            return Translate("TOWER_UPGRADE_TEXT_BLAST", {ToInt(slug.blast)});
        case TELEPORT_INTERVAL:
            // The time between teleports is the projectile's cooldown, which is in values itself
            // and not in its type.
            return Translate("TOWER_UPGRADE_TEXT_TELEPORT_INTERVAL", {ToInt(upgrade.values.cooldown)});
        case HOLD_DURATION:
            return Translate("TOWER_UPGRADE_TEXT_HOLD_DURATION", {ToInt(slug.modDuration)});
        case HEADSHOT_MULTIPLIER:
            return Translate("TOWER_UPGRADE_TEXT_HEADSHOT_MULTIPLIER",
                             {FactionMultipliers::CalculateAverage(slug.multipliers)});
        case FACTION_MULTIPLIER_MINO:
            return Translate("TOWER_UPGRADE_TEXT_FACTION_MULTIPLIER_MINO", {slug.multipliers[FactionType::MINO]});
        case MOD_RESIST_POISON:
            return Translate("TOWER_UPGRADE_TEXT_MOD_RESIST_POISON",
                             {ToInt(slug.resistModifier[DamageType::POISON] * 100)});
        case PIERCE_POISON:
            return Translate("TOWER_UPGRADE_TEXT_PIERCE_POISON", {slug.pierce[DamageType::POISON] * 100});
        // Types without a text of their own, such as NONE, end up here and give an empty text.
        default:
            Logging::LogErrorFormat("Failed to get localized string to show for text type {0}",
                                    Engine::Enum::Describe(type));
            return {};
    }
}

}  // namespace

void TowerUpgradeLevel::Parse(RowReader& row) {
    static const RowKeywords<L> keywords = {
        {"cost", &L::cost},
        {"reload", &L::reload},
        {"range_min", &L::rangeMin},
        {"range_max", &L::rangeMax},
        {"card_cooldown", &L::cardCooldown},
        {"cmap", &L::characterMapName},
        {"battery_capacity", &L::batteryCapacity},
        {"battery_ref_capacity", &L::batteryRefCapacity},
        {"battery_recharge_rate", &L::batteryRechargeRate},
        {"mana_bonus_on_kill", &L::manaBonusOnKill},
        {"summon_health", &L::summonHealth},
        {"summon_damage", ReadSummonDamage},
        {"slug", ReadSlugUpgrade},
    };
    // Stops at the first keyword that isn't in the table and leaves it in the reader. In "cost 30
    // range_max 200 level 1", that is "level", which TowerUpgrade then reads.
    while (keywords.Read(*this, row)) {
    }
}

// The character map isn't a number, so it stays that of this level.
void TowerUpgradeLevel::Lerp(const TowerUpgradeLevel& other, float factor) {
    LerpFields<&L::cost, &L::reload, &L::rangeMin, &L::rangeMax, &L::cardCooldown, &L::batteryCapacity,
               &L::batteryRefCapacity, &L::batteryRechargeRate, &L::manaBonusOnKill, &L::summonHealth,
               &L::summonDamage>(*this, other, factor);
    LerpItems(slugUpgrades, other.slugUpgrades, factor);
}

Engine::Markup TowerUpgradeLevel::GetLocalizedStringToShow(TowerUpgradeTextType type,
                                                           std::int32_t slugUpgradeIndex) const {
    // These types return before the index is checked, so they work for a level that has no
    // projectile upgrades.
    switch (type) {
        case RANGE_MAX:
            return Translate("TOWER_UPGRADE_TEXT_RANGE_MAX", {Whole(rangeMax)});
        case RANGE_MIN:
            return Translate("TOWER_UPGRADE_TEXT_RANGE_MIN", {Whole(rangeMin)});
        case RANGE_MIN_MAX:
            return Translate("TOWER_UPGRADE_TEXT_RANGE_MIN_MAX", {Whole(rangeMin), Whole(rangeMax)});
        case CARD_COOLDOWN:
            // A share of 0.1 is shown as 10.
            return Translate("TOWER_UPGRADE_TEXT_CARD_COOLDOWN", {ToInt(cardCooldown.value_or(0) * 100)});
        case MAX_SOULS:
            // Souls are the charge of the tower's battery.
            return Translate("TOWER_UPGRADE_TEXT_MAX_SOULS", {Whole(batteryCapacity)});
        case RELOAD:
            return Translate("TOWER_UPGRADE_TEXT_RELOAD", {reload.value_or(0)});
        case MANA_BONUS_ON_KILL:
            return Translate("TOWER_UPGRADE_TEXT_MANA_BONUS_ON_KILL", {manaBonusOnKill.value_or(0) * 100});
        case SUMMON_HEALTH:
            return Translate("TOWER_UPGRADE_TEXT_SUMMON_HEALTH", {Whole(summonHealth)});
        case SUMMON_DAMAGE: {
            const Damage damage = summonDamage.value_or(Damage());
            return Translate("TOWER_UPGRADE_TEXT_SUMMON_DAMAGE_MIN_MAX",
                             {ToInt(Damage::CalculateMinDamage(damage)), ToInt(Damage::CalculateMaxDamage(damage))});
        }
        default:
            break;
    }
    // The sign is tested before the cast, because a negative index would wrap to a huge number. If
    // the level has no projectile upgrades, even index 0 is refused.
    if (slugUpgradeIndex < 0 || static_cast<std::size_t>(slugUpgradeIndex) >= slugUpgrades.size()) {
        Logging::LogErrorFormat("Incorrect slug index {0} for tower upgrade level for string to show",
                                slugUpgradeIndex);
        return {};
    }
    return TellAboutSlug(type, slugUpgrades[static_cast<std::size_t>(slugUpgradeIndex)]);
}

}  // namespace Qarn
