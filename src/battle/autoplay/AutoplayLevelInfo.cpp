#include "battle/autoplay/AutoplayLevelInfo.h"

#include <algorithm>

#include "combat/VersusAIHints.h"
#include "combat/units/UnitType.h"
#include "levels/LevelData.h"

namespace Qarn {

float AutoplayHints::CalcFactor(const VersusAIHints& card) const {
    constexpr float Resisted = 0.125f, AgainstBosses = 2, WrongFaction = 0.75f;
    float factor = 1;
    if (resistPhysical && card.HasFlag(VersusAIMask::DAMAGE_PHYSICAL)) factor *= Resisted;
    if (resistMagic && card.HasFlag(VersusAIMask::DAMAGE_MAGIC)) factor *= Resisted;
    if (resistPoison && card.HasFlag(VersusAIMask::DAMAGE_POISON)) factor *= Resisted;
    if (sniper && card.HasFlag(VersusAIMask::SNIPER)) factor *= AgainstBosses;
    const bool hasItsFactions = (card.factionMask & factionMask) != FactionTypeMask::NONE;
    if (card.HasFlag(VersusAIMask::FACTIONS) && !hasItsFactions) factor *= WrongFaction;
    return factor;
}

AutoplayLevelInfo::AutoplayLevelInfo(const LevelData& level) {
    using Enemies = std::vector<AutoplayLevelInfoUnitsInfo>;  // path by path
    const auto isBoss = [](const auto& entry) { return entry.first->boss; };
    const bool isBossLevel = std::ranges::any_of(level.GetEnemyListing(), isBoss);
    const auto hintsFor = [isBossLevel](const Enemies& enemies) {
        PathHints hints;
        for (const AutoplayLevelInfoUnitsInfo& each : enemies) {
            hints.push_back({.resistPhysical = each.IsResistant(DamageType::PHYSICAL),
                             .resistMagic = each.IsResistant(DamageType::MAGIC),
                             .resistPoison = each.IsResistant(DamageType::POISON),
                             .sniper = isBossLevel,
                             .factionMask = each.factionTypeMask});
        }
        return hints;
    };
    Enemies all(level.Paths().size());
    for (const BattleWaveData& wave : level.Waves()) {
        Enemies enemies(all.size());
        for (const SpawnUnitData& spawn : wave.spawns) {
            const std::size_t path = IndexOf(spawn.path, level);
            if (path >= all.size() || spawn.allegiance != Allegiance::ENEMY) continue;
            enemies[path].AddUnitType(*spawn.type, 1);
            all[path].AddUnitType(*spawn.type, 1);
        }
        PathPoints& points = wavePoints_.emplace_back();
        for (const AutoplayLevelInfoUnitsInfo& each : enemies) points.push_back(each.totalPoints);
        waveHints_.push_back(hintsFor(enemies));
    }
    hints_ = hintsFor(all);
}

std::size_t AutoplayLevelInfo::IndexOf(const Pathway* path, const LevelData& level) {
    const auto& paths = level.Paths();
    const auto found = std::ranges::find(paths, path, [](const auto& each) { return each.get(); });
    return static_cast<std::size_t>(found - paths.begin());
}

float AutoplayLevelInfo::CalcFactor(std::size_t path, const VersusAIHints& card) const {
    return path < hints_.size() ? hints_[path].CalcFactor(card) : 1;
}

float AutoplayLevelInfo::CalcWaveFactor(std::size_t wave, std::size_t path, const VersusAIHints& card) const {
    return wave < waveHints_.size() && path < hints_.size() ? waveHints_[wave][path].CalcFactor(card) : 1;
}

}  // namespace Qarn
