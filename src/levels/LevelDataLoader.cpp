#include "levels/LevelDataLoader.h"

#include <map>
#include <stdexcept>
#include <string>
#include <utility>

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

const LevelData& GetOrParse(const std::string& path, LevelDifficulty difficulty) {
    auto& level = LevelDataCache::Instance().levels[{path, difficulty}];
    if (!level) {
        auto parsed = std::make_unique<LevelData>(path, difficulty);
        ZothgridFileLoader::ParseFromResources(path, *parsed);
        if (parsed->Graph().nodes.empty()) throw std::runtime_error("the level " + path + " has no graph");
        if (parsed->CollisionMap().IsEmpty()) throw std::runtime_error("the level " + path + " has no collision_map");
        const Engine::LogContext context([&] { return path + ": "; });
        parsed->PostprocessParse();
        level = std::move(parsed);
    }
    return *level;
}

}  // namespace

std::unique_ptr<LevelData> LevelDataLoader::LoadLevel(const BattleLocation& location, LevelDataLoadMode mode) {
    auto level = GetOrParse(location.LevelFilePath(), location.Difficulty()).FightClone();
    level->ModifyByAdjustment(location, mode);
    return level;
}

}  // namespace Qarn
