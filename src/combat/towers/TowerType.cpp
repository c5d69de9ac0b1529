/*
 * Turns the rows of a tower card into the stats of one card. FuseEvolveLoad gets the tower for a
 * rarity, rank and level from ReadCardStats, then adds the summoned unit, the duplicate bonuses
 * and the upgrade limits in that order. Rows come in through Parse, which looks up their keywords
 * in one shared table, and Lerp moves the numbers towards those of a second tower. Problems in the
 * data are logged and don't stop the loading.
 */
#include "combat/towers/TowerType.h"

#include <algorithm>

#include "cards/FuseEvolveCardType.h"
#include "combat/BattleNumbers.h"
#include "combat/LevelInterpolation.h"
#include "combat/towers/IndexedItem.h"
#include "data/rowformat/RowKeywords.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

using T = TowerType;

// Finishes min_ and max_ once the base class constructor is done, because these steps need values
// from several rows at once.
struct FuseEvolveTowerType : FuseEvolveCardType<TowerType> {
    FuseEvolveTowerType(const std::string& name, std::int32_t rarity, std::int32_t rank)
        : FuseEvolveCardType(CardGroup::TOWER, name, rarity, rank) {
        // The offset is added here and not while an item is read, since its row may come after
        // those of the items. An item at (5, 3) with an offset of (0, 10) ends up at (5, 13).
        for (TowerType* tower : {&min_, &max_}) {
            for (PngTowerItem& item : tower->pngItems) item.pos += tower->offset;
            for (WendleTowerItem& item : tower->wendleItems) item.pos += tower->offset;
        }
        // Battery damage depends on the reference capacity, so a projectile loses the flag if that
        // capacity is 0 or less.
        for (TowerSlugData& slug : min_.slugs) {
            if (!slug.doBatteryRateDamage || min_.batteryRefCapacity > 0) continue;
            slug.doBatteryRateDamage = false;
            Logging::LogErrorFormat("The tower {0} has battery_rate_damage, but no battery_capacity", name);
        }
        // Only projectiles that aim need a launch point and a reload. none_of is also true for an
        // empty list, so a tower without projectiles skips both checks.
        const auto isAimed = [](const TowerSlugData& slug) { return slug.targeting != SlugTargeting::NONE; };
        if (std::ranges::none_of(min_.slugs, isAimed)) return;
        if (min_.launchers.empty()) Logging::LogErrorFormat("The tower {0} has no figure with a launch point", name);
        if (min_.reload <= 0) Logging::LogErrorFormat("The tower {0} has no reload", name);
    }
};

// Launchers are kept as indexes, because pointers into wendleItems would dangle when the vector
// grows. If the third item fires, 2 is stored.
void ReadWendleItem(T& tower, RowReader& row) {
    const WendleTowerItem& item = tower.wendleItems.emplace_back(row.Row());
    if (item.isLauncher) tower.launchers.push_back(tower.wendleItems.size() - 1);
}

// A single number is the maximum, and two are the minimum and the maximum: "range 200" gives 0 to
// 200, "range 50 200" gives 50 to 200.
void ReadRange(T& tower, RowReader& row) {
    tower.minRange = row.Left() >= 2 ? row.Float() : 0;
    tower.maxRange = row.Float();
}

// The second value is optional. Without it, reloadRandom keeps what it had, which is 0.1 at first.
void ReadReload(T& tower, RowReader& row) {
    tower.reload = row.Float();
    if (tower.reload <= 0) Logging::LogError("A tower can't reload in no time");
    if (row.HasMore()) tower.reloadRandom = row.Float();
}

void ReadSlug(T& tower, RowReader& row) {
    auto* slug = ReadIndexedItem(row, tower.slugs, TowerSlugData::MaxCount, "tower slug");
    if (slug) slug->Parse(row.Row());
}

// The nested parser gets the whole row, not the rest of it, so it has to skip the keyword and the
// index itself. A null result means that there is no item to fill, and the row is dropped.
void ReadUpgrade(T& tower, RowReader& row) {
    auto* upgrade = ReadIndexedItem(row, tower.upgrades, Constants::Tower::MAX_TOWER_UPGRADES, "tower upgrade");
    if (upgrade) upgrade->Parse(row.Row());
}

// Clearing first makes a later row replace the limits of an earlier one.
void ReadUpgradeLimits(T& tower, RowReader& row) {
    tower.upgradeLimits.clear();
    ReadValue(row, tower.upgradeLimits);
}

// The table is built at the first call and then shared by all towers, so its entries must not hold
// anything that belongs to one tower. Members are named directly where a value is just stored;
// functions handle rows that append, look up an index or have optional values.
const RowKeywords<T>& Keywords() {
    static const RowKeywords<T> keywords = {
        {"scml", &T::scmlPath},
        {"png", [](T& tower, RowReader& row) { tower.pngItems.emplace_back(row.Row()); }},
        {"wendle", ReadWendleItem},
        {"shadow", FileName(&T::shadowName), &T::shadowAnchor},
        {"range", ReadRange},
        {"reload", ReadReload},
        {"launch_delay", &T::launchDelay},
        {"slug", ReadSlug},
        {"svec", [](T& tower, RowReader& row) { tower.soundVector.Insert(row.Row()); }},
        {"center", &T::center},
        {"offset", &T::offset},
        {"base", &T::isBase},
        {"upgrade", ReadUpgrade},
        {"upgrade_limits", ReadUpgradeLimits},
        {"card_cooldown", &T::cardCooldown},
        {"battery_capacity", &T::batteryValue, &T::batteryCapacity, &T::batteryRefCapacity},
        {"battery_recharge_rate", &T::batteryRechargeRate},
        {"battery_recharge_on_kill_rate", &T::batteryRechargeOnKillRate},
        {"mana_bonus_on_kill", &T::manaBonusOnKill},
        {"reveal_invisible", &T::isRevealInvisible},
        {"burst", &T::burstShots, &T::burstReload},
        {"flare_alive", &T::flareAlive},
        {"target_allegiance", &T::targetAllegiance},
        {"versus_ai_hints", [](T& tower, RowReader& row) { tower.versusAIHints.Parse(row.Row()); }},
        {"summon", &T::summon},
        {"summon_limit", &T::summonLimit},
        {"summon_duration", &T::summonDuration},
        {"summon_health", &T::summonHealth},
        {"summon_damage", &T::summonDamage},
        {"necromancer", &T::necromancer},
        {"undisableable", &T::undisableable},
    };
    return keywords;
}

// Returns whether a keyword only occurs in old files, and has no meaning any more.
bool IsIgnored(std::string_view keyword) {
    // The last two are prefixes, so they cover each numbered variant, such as
    // "blast_upgrade_lvl_3".
    return keyword == "glow" || keyword == "hilight" || keyword.starts_with("blast_upgrade_lvl_") ||
           keyword.starts_with("attack_interval_upgrade_lvl_");
}

// 100 raised by 5 percent is 105. Repeated calls compound: 10 percent twice turns 100 into 121.
void RaiseByPercent(auto& stat, float percent) { stat = stat * (1 + percent * 0.01f); }

// Applies a duplicate bonus to a tower's shot. Returns false if shots don't have that stat.
bool RaiseStat(TowerSlugData& shot, std::string_view stat, float value) {
    using D = TowerSlugData;
    // Names with "_x" take a percentage, while "mana" adds points. The damage bonuses raise the
    // battery's rate by the same percentage, so that both parts of the damage grow alike.
    static const Engine::OrderedMap<std::string, void (*)(D&, float)> bonuses = {
        {"damage_x",
         [](D& shot, float percent) {
             RaiseByPercent(shot.type.damage, percent);
             RaiseByPercent(shot.batteryRateDamage, percent);
         }},
        {"idamage_x",
         [](D& shot, float percent) {
             RaiseByPercent(shot.type.intervalDamage, percent);
             RaiseByPercent(shot.batteryRateIdamage, percent);
         }},
        {"mana", [](D& shot, float mana) { shot.type.generateMana += mana; }},
        {"mana_x", [](D& shot, float percent) { RaiseByPercent(shot.type.generateMana, percent); }},
    };
    SlugType& slug = shot.type;
    // Multipliers and pierce get the first chance at the name; the table is only searched if both
    // turn it down.
    if (slug.multipliers.TryAddBonus(stat, value) || slug.pierce.TryAddPierceBonus(stat, value)) return true;
    const auto* raise = bonuses.Find(stat);
    if (raise) (*raise)(shot, value);
    return raise;
}

void ForEachUpgradeLevel(T& tower, auto&& change) {
    for (TowerUpgrade& upgrade : tower.upgrades) {
        for (TowerUpgradeLevel& level : upgrade.levels) change(level);
    }
}

// Serves both kinds of bonus. With 200 health, "health" 50 means factor 1 and 50 points, which
// gives 250, and "health_x" 10 means factor 1.1 and no points, which gives 220.
void RaiseSummonHealth(T& tower, float factor, float points) {
    const auto raise = [&](float& health) { health = health * factor + points; };
    if (tower.summonUnitType) {
        raise(tower.summonUnitType->health);
        raise(tower.summonUnitType->spawnHealth);
    }
    // Levels hold new values that replace the tower's, so they need the bonus too, or buying one
    // would undo it. Levels without a value stay empty.
    ForEachUpgradeLevel(tower, [&](TowerUpgradeLevel& level) {
        if (level.summonHealth) raise(*level.summonHealth);
    });
}

// Leaves summonUnitType empty if the tower summons nothing or the bestiary doesn't know the key.
// The type is copied, so the changes for this card don't reach the bestiary's own entry.
void CreateSummonUnitType(T& tower) {
    if (tower.summon.empty()) return;
    const UnitType* type = UnitType::GetBestiaryUnitType(tower.summon);
    if (!type) return;
    tower.summonUnitType = *type;
    tower.summonUnitType->health = tower.summonUnitType->spawnHealth = tower.summonHealth;
    tower.summonUnitType->SetDamages(tower.summonDamage);
}

}  // namespace

// The data that all cards share gets the first look at a row, then the tower's keywords. Only a
// row that neither takes, and that isn't an ignored one, is logged.
void TowerType::Parse(RowParams row) {
    if (commonCardTypeData.TryParse(row)) return;
    RowReader words(row, 0);
    if (!Keywords().Read(*this, words) && !IsIgnored(row[0])) {
        Logging::LogErrorFormat("Not supported key {0}", row[0]);
    }
}

// Anything not listed here, such as names, items and flags, keeps this tower's value. A reload of
// 2 against 1 becomes 1.5 at factor 0.5, and 0.5 at factor 1.5.
void TowerType::Lerp(const TowerType& other, float factor) {
    commonCardTypeData.Lerp(other.commonCardTypeData, factor);
    LerpFields<&T::minRange, &T::maxRange, &T::reload, &T::reloadRandom, &T::cardCooldown, &T::batteryCapacity,
               &T::batteryRefCapacity, &T::batteryValue, &T::batteryRechargeRate, &T::batteryRechargeOnKillRate,
               &T::manaBonusOnKill, &T::burstReload, &T::burstShots, &T::summonDuration, &T::summonHealth,
               &T::summonLimit, &T::summonDamage>(*this, other, factor);
    LerpItems(upgrades, other.upgrades, factor);
    LerpItems(slugs, other.slugs, factor);
}

void TowerType::ApplyDuplicateBonuses(std::int32_t duplicates) {
    commonCardTypeData.ForEachBonus(duplicates, [&](const std::string& stat, float value) {
        // Health bonuses return at once, so they aren't reported as undefined even for a tower
        // that summons nothing.
        if (stat == "health") return RaiseSummonHealth(*this, 1, value);
        if (stat == "health_x") return RaiseSummonHealth(*this, 1 + value * 0.01f, 0);
        bool hasStat = false;
        // The |= calls RaiseStat for every projectile. With ||, the first success would keep the
        // others from getting the bonus.
        for (TowerSlugData& slug : slugs) hasStat |= RaiseStat(slug, stat, value);
        ForEachUpgradeLevel(*this, [&](TowerUpgradeLevel& level) {
            for (TowerSlugUpgrade& slug : level.slugUpgrades) hasStat |= RaiseStat(slug.values, stat, value);
        });
        if (!hasStat) Logging::LogErrorFormat("Undefined duplicate bonus target {0}", stat);
    });
}

void TowerType::ApplyUpgradeLimits() {
    for (std::size_t i = 0; i < upgrades.size(); ++i) {
        // An upgrade without a limit loses all of its levels. Negative limits become 0, because
        // the cast below would turn them into huge numbers. Limits of {2} for two upgrades with 3
        // levels each leave 2 and 0; a limit of 5 would leave all 3.
        const std::int32_t limit = i < upgradeLimits.size() ? std::max(upgradeLimits[i], 0) : 0;
        auto& levels = upgrades[i].levels;
        levels.resize(std::min(levels.size(), static_cast<std::size_t>(limit)));
    }
}

TowerType TowerType::FuseEvolveLoad(const std::string& baseName, std::int32_t rarity, std::int32_t rank,
                                    std::int32_t level, std::int32_t duplicates) {
    TowerType tower = ReadCardStats<FuseEvolveTowerType>(baseName, rarity, rank, level);
    // This copies summonHealth and summonDamage, so it has to follow the interpolation. It also
    // has to come before the bonuses, since RaiseSummonHealth skips a unit type that isn't there.
    CreateSummonUnitType(tower);
    tower.ApplyDuplicateBonuses(duplicates);
    tower.ApplyUpgradeLimits();
    return tower;
}

}  // namespace Qarn
