#pragma once

#include <cstddef>
#include <limits>
#include <map>
#include <utility>
#include <vector>

#include "engine/base/Vectors.h"

namespace Qarn {

class FightController;
class TowerModel;
class TowerSlot;
struct TowerType;
struct VersusAIHints;

// What a tower could do at a place.
struct AutoplayTowerSlot {
    static constexpr float NOT_COVERED = std::numeric_limits<float>::max();

    bool frontLine = false, midLine = false, backLine = false;  // where along the paths the place is
    bool chokePoint = true;                                     // it covers all paths
    // For each path, the distance from its end up to which the place covers it, or NOT_COVERED.
    std::vector<float> pathCoverMinDist;
    float factor = 0;  // how good the place is

    bool Covers(std::size_t path) const {
        return path < pathCoverMinDist.size() && pathCoverMinDist[path] != NOT_COVERED;
    }
};

// What auto-play knows about the places of a battle: those where towers can be built, and those where towers stand.
// Paths are known by their index in the level.
class AutoplayTowerSlots {
    using Vec2 = Engine::Vec2;

public:
    static constexpr float MIN_PATH_LENGTH = 128;  // shorter paths don't count

    explicit AutoplayTowerSlots(const FightController& fight) : fight_(fight) {}

    void ResetBattle();
    // Looks at the towers that were built since the last call.
    void AddNewTowers();

    const AutoplayTowerSlot& GetForLevelTowerSlot(const TowerSlot& slot, const TowerType& type);
    const AutoplayTowerSlot& GetForTower(std::size_t tower) const { return towerCache_[tower]; }
    // Returns how far the point is from all paths. Near the end of a path, it seems nearer.
    float CalculateIsolation(const Vec2& point) const;

    // Whether enemies with this distance to the end of the path are in reach of the towers, or past them. True as long
    // as nobody has thought about towers.
    bool IsInReachOfTowers(std::size_t path, float distance) const;
    // Whether a tower reaches the point. With the additional range, it may be a little too far away.
    bool IsPointSupported(const Vec2& point, float extraRange) const;
    // Whether the tower belongs to the player and shoots at enemies.
    static bool IsPlayersTower(const TowerModel& tower);
    // Auto-play keeps so much of a tower's range as a reserve.
    static float GetTowerRangeTolerance(const VersusAIHints& hints);

private:
    // A tower that stands there supports heroes.
    AutoplayTowerSlot CreateAutoplayTowerSlot(const TowerType& type, const Vec2& position, bool isSupport);

    const FightController& fight_;
    std::map<std::pair<const TowerSlot*, const TowerType*>, AutoplayTowerSlot> towerSlotCache_;
    std::vector<AutoplayTowerSlot> towerCache_;  // in the order of the towers
    // For each path, the largest distance from its end that a tower covers. Negative until a place was judged.
    std::vector<float> earliestSupport_;
};

}  // namespace Qarn
