/*
 * Sums up the enemies of a level once, so that cards can be rated against them quickly. The
 * constructor walks through the waves, adds up health by wave and path, and gathers the unit types
 * of each path into hints. CalcFactor then multiplies penalties and bonuses from those hints.
 */
#include "battle/autoplay/AutoplayLevelInfo.h"

#include <algorithm>

#include "combat/VersusAIHints.h"
#include "combat/units/UnitType.h"
#include "levels/LevelData.h"

namespace Qarn {

float AutoplayHints::CalcFactor(const VersusAIHints& card) const {
    constexpr float Resisted = 0.125f, AgainstBosses = 2, WrongFaction = 0.75f;
    float factor = 1;
    // The factors multiply: a card with physical and magic damage against enemies who resist both
    // gets 0.125 * 0.125 = 1/64.
    if (resistPhysical && card.HasFlag(VersusAIMask::DAMAGE_PHYSICAL)) factor *= Resisted;
    if (resistMagic && card.HasFlag(VersusAIMask::DAMAGE_MAGIC)) factor *= Resisted;
    if (resistPoison && card.HasFlag(VersusAIMask::DAMAGE_POISON)) factor *= Resisted;
    if (sniper && card.HasFlag(VersusAIMask::SNIPER)) factor *= AgainstBosses;
    const bool hasItsFactions = (card.factionMask & factionMask) != FactionTypeMask::NONE;
    // Only cards that name factions can be marked down for missing them.
    if (card.HasFlag(VersusAIMask::FACTIONS) && !hasItsFactions) factor *= WrongFaction;
    return factor;
}

AutoplayLevelInfo::AutoplayLevelInfo(const LevelData& level) {
    const auto isBoss = [](const auto& entry) { return entry.first->boss; };
    const bool isBossLevel = std::ranges::any_of(level.GetEnemyListing(), isBoss);
    std::vector<AutoplayLevelInfoUnitsInfo> enemies(level.Paths().size());
    for (const BattleWaveData& wave : level.Waves()) {
        // Each wave gets an entry full of zeros, even without spawns, so that the index is that of
        // the wave.
        PathPoints& points = wavePoints_.emplace_back(enemies.size());
        for (const SpawnUnitData& spawn : wave.spawns) {
            const std::size_t path = IndexOf(spawn.path, level);
            // IndexOf gives the number of paths for a spawn without a path, which would be out of
            // bounds below.
            if (path >= enemies.size() || spawn.allegiance != Allegiance::ENEMY) continue;
            points[path] += spawn.type->health;
            enemies[path].AddUnitType(*spawn.type, 1);
        }
    }
    for (const AutoplayLevelInfoUnitsInfo& each : enemies) {
        autoplayHints_.push_back({.resistPhysical = each.IsResistant(DamageType::PHYSICAL),
                                  .resistMagic = each.IsResistant(DamageType::MAGIC),
                                  .resistPoison = each.IsResistant(DamageType::POISON),
                                  .sniper = isBossLevel,
                                  .factionMask = each.factionTypeMask});
    }
}

std::size_t AutoplayLevelInfo::IndexOf(const Pathway* path, const LevelData& level) {
    const auto& paths = level.Paths();
    // If nothing is found, the distance from begin to end is the number of paths, so callers must
    // check the index before using it.
    const auto found = std::ranges::find(paths, path, [](const auto& each) { return each.get(); });
    return static_cast<std::size_t>(found - paths.begin());
}

float AutoplayLevelInfo::CalcFactor(std::size_t path, const VersusAIHints& card) const {
    return path < autoplayHints_.size() ? autoplayHints_[path].CalcFactor(card) : 1;
}

}  // namespace Qarn
