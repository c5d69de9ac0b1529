#pragma once

#include <cstdint>
#include <vector>

#include "combat/Allegiance.h"
#include "engine/base/Random.h"
#include "engine/base/Vectors.h"
#include "levels/GroupLevelData.h"

namespace Qarn {

class Pathway;
struct BandGroup;
struct UnitType;

// A unit that is to enter the battle, with the place and the time.
struct SpawnUnitData {
    const UnitType* type = nullptr;
    const Pathway* path = nullptr;  // null for a unit that doesn't walk
    float time = 0;                 // seconds since the start of its wave; for a summoned unit, of the battle
    float offset = 0;               // sideways from the middle of the path
    Allegiance allegiance = Allegiance::ENEMY;
    std::int32_t tag = 0;
    std::int32_t groupFlags = 0;
    Engine::Vec2 defendPos{0, 0};  // where a defender waits for enemies
    Engine::Vec2 spawnPos{0, 0};
    bool flip = false;
    std::int32_t powerLevel = 0;

    bool HasFlag(GroupFlag flag) const { return groupFlags & static_cast<std::int32_t>(flag); }
    void ScaleTime(float factor) { time *= factor; }

    // Creates the units of a group that enters at the beginning of its path. The group's own times count from `time`.
    static std::vector<SpawnUnitData> CreateFromGroup(const GroupLevelData& group, const UnitType& type,
                                                      std::int32_t powerLevel, const Pathway& path, float time,
                                                      Engine::Random& random);
    // Creates the units of a group that enters around a point, at most half of `scatter` away from it.
    static std::vector<SpawnUnitData> CreateFromGroup(const GroupLevelData& group, const UnitType& type,
                                                      std::int32_t powerLevel, const Engine::Vec2& entryPoint,
                                                      float scatter, const Pathway* path, float time,
                                                      Engine::Random& random);
    // Creates one unit of the group where a projectile has landed.
    static SpawnUnitData CreateSingle(const GroupLevelData& group, const UnitType& type, std::int32_t powerLevel,
                                      const Engine::Vec2& position, const Pathway* path, Engine::Random& random);
    // Creates units for generated waves. `groupTime` is the time of the first unit, and is advanced to the time after
    // the last.
    static std::vector<SpawnUnitData> CreateFromBandGroup(const BandGroup& group, float& groupTime, std::int32_t count,
                                                          const Pathway& path, Engine::Random& random,
                                                          std::int32_t powerLevel);
};

}  // namespace Qarn
