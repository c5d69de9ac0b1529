/*
 * Finishes a level after its rows are read, copies it for battles and answers questions about its
 * enemies, paths and markers. PostprocessParse runs once on the level that was read; after that
 * FightClone makes copies, and ModifyByAdjustment fits a copy to its location. The nodes of waves
 * are checked against the graph only after parsing, so their rows may come before the graph's.
 * Strength values are stored unreduced, and the reduction is applied when they are asked for.
 */
#include "levels/LevelData.h"

#include <algorithm>

#include "combat/units/UnitType.h"
#include "config/remote/RemoteConfigManager.h"
#include "framework/Logging.h"
#include "levels/geometry/GraphHelper.h"
#include "levels/locations/BattleLocation.h"

namespace Qarn {

namespace {

// The same on every device, unlike std::hash.
std::int32_t SeedOf(std::string_view text, LevelDifficulty difficulty) {
    std::uint32_t hash = 2166136261u + static_cast<std::uint32_t>(difficulty);
    // The cast makes characters above 127 hash alike whether `char` is signed or not, and unsigned
    // arithmetic wraps where signed overflow would be undefined.
    for (const char character : text) hash = (hash ^ static_cast<std::uint8_t>(character)) * 16777619u;
    return static_cast<std::int32_t>(hash);
}

}  // namespace

LevelData::LevelData(std::string_view path, LevelDifficulty difficulty)
    : difficulty_(difficulty), random_(SeedOf(path, difficulty)) {}

void LevelData::PostprocessParse() {
    for (BattleWaveData& wave : waves_) {
        RemoveUnknownNodes(wave.defendAreas, "A wave");
        RemoveUnknownNodes(wave.indicators, "A wave");
        wave.SortSpawns();
    }
    RemoveUnknownNodes(avatarNodes_, "avatar_nodes");
    if (arenaWaveIndicators_) RemoveUnknownNodes(*arenaWaveIndicators_, "arena_wave_indicators");
    if (arenaDefendIndicators_) RemoveUnknownNodes(*arenaDefendIndicators_, "arena_defend_indicators");
    // Includes the paths that ReadGroup added through GetPathway while the rows were read.
    pathsOfFile_ = paths_.size();
    if (IsArena() && paths_.empty()) Brimwick::Logging::LogErrorFormat("An arena needs a path for its waves");
    // Bands are read now, so that their errors are logged with the level.
    for (const BandSetupLevelData& setup : bandSetups_) {
        for (const std::string& fileName : setup.bandFileNames) BandsData::Get(fileName);
    }

    autoPickInfo_.towerSlots = static_cast<std::int32_t>(items_.towerItems.size());
    for (const LevelItemUnit& unit : items_.unitItems) {
        // Adds to what ReadGroup has counted, so running this method twice would count these
        // enemies twice.
        if (unit.allegiance == Allegiance::ENEMY) autoPickInfo_.unitsInfo.AddUnitType(*unit.type, 1);
    }
    for (const auto& action : actions_) {
        if (const auto sent = action->GetEnemies()) autoPickInfo_.unitsInfo.AddUnitType(*sent->type, sent->count);
    }
}

void LevelData::RemoveUnknownNodes(std::vector<std::int32_t>& nodes, std::string_view owner) const {
    std::erase_if(nodes, [&](std::int32_t node) {
        if (graph_.GetGraphNode(node)) return false;
        Brimwick::Logging::LogErrorFormat("{0} refers to node {1}, which the graph doesn't have", owner, node);
        return true;
    });
}

std::unique_ptr<LevelData> LevelData::FightClone() const {
    // std::make_unique can't call the private copy constructor. The copy shares the paths with the
    // original, so the pointers that spawns hold to them fit both.
    std::unique_ptr<LevelData> copy(new LevelData(*this));
    copy->actions_ = FightCloneUtils::FightCloneList(actions_);
    return copy;
}

void LevelData::ModifyByAdjustment(const BattleLocation& location, LevelDataLoadMode mode) {
    difficultyRating_ += location.GetDifficultyRatingAdjustment(*this);
    powerLevel_ += location.PowerLevelAdjustment();
    if (const auto factors = location.AffinityFactorsOverride()) autoPickInfo_.affinityFactors = *factors;
    if (auto cards = location.CardPoolsOverride()) cardPool_ = std::move(*cards);
    // A battle for the clan lasts until the player has no lives left, whatever the file says.
    if (location.Type() == BattleLocationType::ClanQuests) {
        arena_.isEndless = true;
        arena_.wavesMin = 0;
    }
    // Comes last, so that it finds the adjusted power level and arena settings.
    GenerateArenaWaves(location, mode);
}

bool LevelData::IsFlyingLane(const Pathway& path) const {
    bool isUsed = false;
    for (const BattleWaveData& wave : waves_) {
        for (const SpawnUnitData& spawn : wave.spawns) {
            if (spawn.path != &path) continue;
            // Immunity to melee counts as flying, and one spawn without it settles the answer. A
            // path on which nothing comes isn't a flying lane.
            if (!spawn.type->immunityFlags[static_cast<std::size_t>(ImmunityType::MELEE)]) return false;
            isUsed = true;
        }
    }
    return isUsed;
}

const Pathway* LevelData::GetPathway(std::string_view key) {
    const auto known = std::ranges::find(paths_, key, [](const auto& path) { return std::string_view(path->Name()); });
    if (known != paths_.end()) return known->get();
    std::shared_ptr<const Pathway> path = GraphHelper::PathFromString(graph_, key);
    // The vector may move its elements when it grows, but not the paths they point to, so pointers
    // returned earlier stay valid.
    return path ? paths_.emplace_back(std::move(path)).get() : nullptr;
}

// The exchange stores the new value and returns the old one, so setting the same value twice gives
// false.
bool LevelData::ReduceEnemyStrength(bool reduce) { return std::exchange(hasReducedEnemyStrength_, reduce) != reduce; }

std::int32_t LevelData::Reduced(std::int32_t strength) const {
    if (!hasReducedEnemyStrength_) return strength;
    // Multiplies before dividing: 70 percent of 250 is 17500 / 100 = 175.
    return strength * RemoteConfigManager::Instance().VideoAdRemoteConfig().ReduceEnemyStrengthToPercentage() / 100;
}

Engine::OrderedMap<const UnitType*, std::int32_t> LevelData::GetEnemyListing() const {
    Engine::OrderedMap<const UnitType*, std::int32_t> counts;
    for (const BattleWaveData& wave : waves_) {
        for (const SpawnUnitData& spawn : wave.spawns) {
            if (spawn.allegiance == Allegiance::ENEMY) ++counts.GetOrAdd(spawn.type);
        }
    }
    if (IsEndless() && bandManager_) {
        for (const Band* band : bandManager_->Bands()) {
            // Set rather than added, as several bands can contain the same type. This has to
            // precede the script and the map, whose counts it would overwrite.
            for (const BandGroup& group : band->bandGroups) counts.GetOrAdd(group.unit) = 1;
        }
    }
    for (const auto& action : actions_) {
        const auto enemies = action->GetEnemies();
        // Enemies that can't be scouted are left out here, though PostprocessParse counts them.
        if (enemies && enemies->isScoutable) counts.GetOrAdd(enemies->type) += enemies->count;
    }
    for (const LevelItemUnit& unit : items_.unitItems) {
        if (unit.allegiance == Allegiance::ENEMY) ++counts.GetOrAdd(unit.type);
    }
    return counts;
}

bool LevelData::IsCardGroupProhibited(CardGroup group) const {
    switch (group) {
        case CardGroup::TOWER:
            return autoPickInfo_.prohibitTowers;
        case CardGroup::SPELL:
            return autoPickInfo_.prohibitSpells;
        case CardGroup::UNIT:
            return autoPickInfo_.prohibitUnits;
        default:
            return false;
    }
}

bool LevelData::HasCardInCardPool(const FuseEvolveCardIdent& card) const {
    return std::ranges::find(cardPool_, card) != cardPool_.end();
}

std::vector<const LevelItemMarker*> LevelData::GetMarkersWithTags(const Engine::OrderedSet<std::int32_t>& tags) const {
    std::vector<const LevelItemMarker*> markers;
    for (const LevelItemMarker& marker : items_.markerItems) {
        // Points into `items_`, so the result is only valid while this level exists.
        if (tags.Contains(marker.tag)) markers.push_back(&marker);
    }
    return markers;
}

const LevelItemMarker* LevelData::GetRandomMarkerWithTags(const Engine::OrderedSet<std::int32_t>& tags,
                                                          Engine::Random& random) const {
    const auto markers = GetMarkersWithTags(tags);
    return markers.empty() ? nullptr : markers[random.Next(static_cast<std::int32_t>(markers.size()))];
}

// The brighter a shadow is, the more transparent.
Engine::Color LevelData::ShadowColor() const {
    constexpr float MaxOpacity = 0.4f;
    Engine::Color color = shadow_;
    // Opaque black gets 0.4 * (1 - 0) = 0.4, an opaque grey of 0.5 gets 0.4 * (1 - 0.5) = 0.2.
    color.a = MaxOpacity * (color.a - (color.r + color.g + color.b) / 3);
    return color;
}

}  // namespace Qarn
