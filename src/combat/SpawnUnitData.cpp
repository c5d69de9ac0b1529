/*
 * Turns groups from level data into lists of units to spawn, each with a time, a place and a
 * sideways offset. Ordinary groups are laid out in rows and files, while band groups of generated
 * waves come one by one. The overload that takes only a path hands its first node to the one with
 * an entry point, which does the work. All chance comes from the caller's generator, so the number
 * and order of draws affect everything drawn later.
 */
#include "combat/SpawnUnitData.h"

#include "levels/geometry/Pathway.h"
#include "levels/waves/BandsData.h"

namespace Qarn {

using Engine::Vec2;

namespace {

// The line on which defenders wait: it leads from the end of their path back to the node before.
struct DefendLine {
    // Needs a path with at least two nodes, because it reads the last one and the one before.
    // Without a path all vectors stay zero.
    explicit DefendLine(const Pathway* path) {
        if (!path) return;
        const PathNode& last = path->PathNodes().back();
        const PathNode& previous = path->PathNodes().end()[-2];
        end = last.point;
        back = previous.point - last.point;
        // The direction of the last node, turned by a quarter: a `uv` of (1, 0) gives (0, -1).
        right = {last.uv.y, -last.uv.x};
    }
    Vec2 At(float share, float offset) const { return end + back * share + right * offset; }

    Vec2 end{0, 0}, back{0, 0}, right{0, 0};
};

}  // namespace

// Returns what all units of a group have in common.
static SpawnUnitData UnitOf(const GroupLevelData& group, const UnitType& type, std::int32_t powerLevel,
                            const Pathway* path) {
    SpawnUnitData unit;
    unit.type = &type;
    unit.path = path;
    unit.powerLevel = powerLevel;
    unit.allegiance = group.allegiance;
    unit.tag = group.tag;
    unit.groupFlags = group.flags;
    unit.flip = group.HasFlag(GroupFlag::GROUP_BIT_FLIP);
    return unit;
}

std::vector<SpawnUnitData> SpawnUnitData::CreateFromGroup(const GroupLevelData& group, const UnitType& type,
                                                          std::int32_t powerLevel, const Pathway& path, float time,
                                                          Engine::Random& random) {
    // A scatter of 0 puts the units exactly on the first node, but the random point is still
    // drawn.
    return CreateFromGroup(group, type, powerLevel, path.PathNodes().front().point, 0, &path, time, random);
}

std::vector<SpawnUnitData> SpawnUnitData::CreateFromGroup(const GroupLevelData& group, const UnitType& type,
                                                          std::int32_t powerLevel, const Vec2& entryPoint,
                                                          float scatter, const Pathway* path, float time,
                                                          Engine::Random& random) {
    const DefendLine line(path);
    // Files and steps are divisors and must not be zero. `rows` counts full rows only: 7 units in
    // 3 files give 2.
    const std::int32_t files = group.formationFiles, rows = group.number / files;
    float rowTime = group.time + time;
    std::vector<SpawnUnitData> units;
    for (std::int32_t i = 0; i < group.number; ++i) {
        const std::int32_t file = i % files, row = i / files;
        // With 3 files and 2 steps the files get 0, 0.5 and 0, so the middle one comes half a
        // delay later and waits further back.
        const float step = static_cast<float>(file % group.formationSteps) / static_cast<float>(group.formationSteps);

        SpawnUnitData& unit = units.emplace_back(UnitOf(group, type, powerLevel, path));

        // The order of these three random numbers must stay, or battles with the same seed change.
        unit.spawnPos = entryPoint + random.InUnitCircle() * 0.5f * scatter;
        const float late = random.Float() * group.delayRandom;
        unit.offset = group.offset + (random.Float() - 0.5f) * group.offsetRandom;

        unit.time = rowTime + late + group.delay * step;
        // With 3 files and a width of 40 this adds -20, 0 and 20. A single file would divide by
        // zero.
        if (files > 1) {
            unit.offset += (static_cast<float>(file) / static_cast<float>(files - 1) - 0.5f) * group.formationWidth;
        }
        // Carries the random delay over to all later units, not just to this one.
        if (group.formationIrregular) rowTime += late;
        if (file == files - 1) rowTime += group.delay;
        if (path) {
            // Dividing by `rows + 1` keeps the share below 1 even in an incomplete last row: the
            // 7th unit in 3 files gets 2/3.
            unit.defendPos = line.At((step + static_cast<float>(row)) / static_cast<float>(rows + 1), unit.offset);
        }
    }
    return units;
}

SpawnUnitData SpawnUnitData::CreateSingle(const GroupLevelData& group, const UnitType& type, std::int32_t powerLevel,
                                          const Vec2& position, const Pathway* path, Engine::Random& random) {
    SpawnUnitData unit = UnitOf(group, type, powerLevel, path);
    unit.spawnPos = unit.defendPos = position;
    unit.offset = group.offset + (random.Float() - 0.5f) * group.offsetRandom;
    return unit;
}

std::vector<SpawnUnitData> SpawnUnitData::CreateFromBandGroup(const BandGroup& group, float& groupTime,
                                                              std::int32_t count, const Pathway& path,
                                                              Engine::Random& random, std::int32_t powerLevel) {
    std::vector<SpawnUnitData> units;
    for (std::int32_t i = 0; i < count; ++i) {
        SpawnUnitData& unit = units.emplace_back();
        unit.type = group.unit;
        unit.path = &path;
        unit.powerLevel = powerLevel;
        // The random delay moves only this unit. From a `groupTime` of 10 with a delay of 2, three
        // units count from 10, 12 and 14, and the caller gets 16 back.
        unit.time = static_cast<float>(groupTime + group.delayRandom * random.Fraction());
        unit.offset = static_cast<float>(group.offset + group.offsetRandom * (random.Fraction() - 0.5));
        unit.spawnPos = path.PathNodes().front().point;
        groupTime += group.delay;
    }
    return units;
}

}  // namespace Qarn
