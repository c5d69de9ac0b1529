/*
 * Turns a location into a level that is ready for use. GetOrParse reads a file the first time it
 * is asked for and keeps the result unchanged, while LoadLevel copies it and lets the location
 * adjust the copy. CheckWaves comes after the adjustment, because that is when the waves of arenas
 * are made.
 */
#include "levels/LevelDataLoader.h"

#include <map>
#include <stdexcept>
#include <string>
#include <utility>

#include "combat/units/UnitType.h"
#include "data/rowformat/ZothgridFileLoader.h"
#include "engine/files/Log.h"
#include "framework/Singleton.h"
#include "levels/locations/BattleLocation.h"

namespace Qarn {

namespace {

// The levels as their files describe them. Battles get copies.
struct LevelDataCache : Brimwick::Singleton<LevelDataCache> {
    std::map<std::pair<std::string, LevelDifficulty>, std::unique_ptr<const LevelData>> levels;
};

[[noreturn]] void Refuse(const std::string& path, const std::string& reason) {
    throw std::runtime_error("the level " + path + " " + reason);
}

// Refuses a level whose battle couldn't begin or would never end.
void CheckWaves(const LevelData& level, const std::string& path) {
    if (level.CutScene()) return;
    if (level.IsEndless()) {
        // Endless battles make up their waves one by one, so the first one is generated as a
        // sample.
        if (level.GenerateBattleWave(1, 1).spawns.empty()) Refuse(path, "has no waves");
        return;
    }
    bool hasEnemies = false;
    for (const BattleWaveData& wave : level.Waves()) {
        for (const SpawnUnitData& spawn : wave.spawns) {
            if (spawn.type->velocity <= 0) Refuse(path, "has the enemy " + spawn.type->name + " without velocity");
            hasEnemies = true;
        }
    }
    // In other levels the script may send them.
    if (level.Waves().empty() || (level.IsArena() && !hasEnemies)) Refuse(path, "has no waves");
}

const LevelData& GetOrParse(const std::string& path, LevelDifficulty difficulty) {
    // Creates an empty entry for a new key. If parsing throws, it stays null and the next call
    // tries again. References into a map survive later insertions, so the returned level stays
    // valid.
    auto& level = LevelDataCache::Instance().levels[{path, difficulty}];
    if (!level) {
        auto parsed = std::make_unique<LevelData>(path, difficulty);
        ZothgridFileLoader::ParseFromResources(path, *parsed);
        if (parsed->Graph().nodes.empty()) Refuse(path, "has no graph");
        if (parsed->CollisionMap().IsEmpty()) Refuse(path, "has no collision_map");
        const Engine::LogContext context([&] { return path + ": "; });
        parsed->PostprocessParse();
        // Stored only after the steps that can refuse the level.
        level = std::move(parsed);
    }
    return *level;
}

}  // namespace

std::unique_ptr<LevelData> LevelDataLoader::LoadLevel(const BattleLocation& location, LevelDataLoadMode mode) {
    auto level = GetOrParse(location.LevelFilePath(), location.Difficulty()).FightClone();
    level->ModifyByAdjustment(location, mode);
    if (mode == LevelDataLoadMode::Battle) CheckWaves(*level, location.LevelFilePath());
    return level;
}

}  // namespace Qarn
