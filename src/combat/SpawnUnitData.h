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

// A unit that is to enter the battle: who, where, and when.
struct SpawnUnitData {
    const UnitType* type = nullptr;
    const Pathway* path = nullptr;  // none for a unit that doesn't walk
    float time = 0;                 // from the start of its wave, or of the battle if it was spawned in the fight
    float offset = 0;               // sideways from the middle of the path
    Allegiance allegiance = Allegiance::ENEMY;
    std::int32_t tag = 0;
    std::int32_t groupFlags = 0;
    Engine::Vec2 defendPos{0, 0};  // where a defender takes its stand
    Engine::Vec2 spawnPos{0, 0};
    bool flip = false;
    std::int32_t powerLevel = 0;

    bool HasFlag(GroupFlag flag) const { return groupFlags & static_cast<std::int32_t>(flag); }
    void ScaleTime(float factor) { time *= factor; }

    // A group that enters at the beginning of its path, from the time on.
    static std::vector<SpawnUnitData> CreateFromGroup(const GroupLevelData& group, const UnitType& type,
                                                      std::int32_t powerLevel, const Pathway& path, float time,
                                                      Engine::Random& random);
    // One that enters around a point, as far from it as half of `scatter`.
    static std::vector<SpawnUnitData> CreateFromGroup(const GroupLevelData& group, const UnitType& type,
                                                      std::int32_t powerLevel, const Engine::Vec2& entryPoint,
                                                      float scatter, const Pathway* path, float time,
                                                      Engine::Random& random);
    // One unit of the group, where a projectile hit. It gets an offset by chance unless `setOffset` says which.
    static SpawnUnitData CreateSingle(const GroupLevelData& group, const UnitType& type, std::int32_t powerLevel,
                                      const Engine::Vec2& position, const Pathway* path, bool flip, std::int32_t tag,
                                      bool setOffset, float offset, Engine::Random& random);
    // For waves that are made up as the battle goes on. The time is that of the first unit, and then that after the
    // last.
    static std::vector<SpawnUnitData> CreateFromBandGroup(const BandGroup& group, float& groupTime, std::int32_t count,
                                                          const Pathway& path, Engine::Random& random,
                                                          std::int32_t powerLevel);
};

}  // namespace Qarn
