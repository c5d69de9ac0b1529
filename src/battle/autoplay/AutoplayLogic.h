#pragma once

#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

#include "battle/autoplay/AutoplayLevelInfo.h"
#include "battle/autoplay/AutoplayTowerSlots.h"
#include "battle/autoplay/VersusAIOperation.h"
#include "engine/base/Random.h"

namespace Qarn {

class BattleCard;
class FightController;
class TowerModel;
class UnitModel;
struct SpellType;
struct VersusAIHints;

// Plays a battle for the player: it builds and upgrades towers, sends heroes, casts spells and calls waves.
//
// It decides a few times a second, and only makes calls that touches make, too. The hints of the cards tell it when and
// where to use them.
class AutoplayLogic final {
    using Vec2 = Engine::Vec2;

public:
    static constexpr float UPDATE_INTERVAL = 0.25f;  // seconds between two decisions
    static constexpr float LAST_RESORT_DISTANCE =
        350;  // free enemies who are so near to their path's end are emergencies

    explicit AutoplayLogic(FightController& fight) : fight_(fight), towerSlots_(fight) {}

    // A fight begins. Its seed decides all that auto-play leaves to chance.
    void Init(std::int32_t seed);
    void ResetBattle();
    void UpdateTick(float dt);
    // Returns what it would do now instead of doing it, or null. Valid until the next call.
    const VersusAIOperation* Suggest();

private:
    // The free enemies who are about to get through at the end of a path.
    struct AutoplayLastResortTarget {
        std::int32_t pathEnd;  // index of the node in the walk graph
        UnitModel* unit;       // the one who is nearest to the end
        float distance;        // that he has left
        std::int32_t count = 1;
    };
    // An enemy, and the seconds until he can be an emergency again.
    using LastResortDelay = std::pair<const UnitModel*, float>;
    // An enemy whom heroes could fight.
    struct HeroTarget {
        UnitModel* unit;
        std::size_t path;
        float distance;  // to the end of his path
        std::uint16_t region;
    };
    static constexpr float HERO_DELAY = 1.5f;  // after a hero was sent, in seconds

    // Returns the seconds until the next decision.
    float Decide();
    void LookAtFight();
    bool HasFreeEnemy() const;
    void ProcessEnemyPaths();

    // --- Routine (AutoplayOperations.cpp). These add to operations_.
    void GenerateOperations();
    void GenerateBuildTowerOperations();
    void GenerateBuildIsolatedTowerOperations();
    void GenerateDeployUnitAgainstOperations();
    void GenerateUpgradeTowerOperations();
    void AddUpgrades(TowerModel& tower, float towerWeight);
    void GenerateCastSpellOperations();
    void AddCastAtCluster(const BattleCard& card, const std::vector<UnitModel*>& units);
    void AddCastAtUnit(const BattleCard& card, const std::vector<UnitModel*>& units);
    bool IsGoodSpellPoint(const VersusAIHints& hints, const Vec2& point) const;
    bool IsConserved(const BattleCard& card) const;
    AutoplayLevelInfo::PathPoints PointsOnPath() const;
    // Returns where the unit will be when a spell lands.
    static Vec2 PredictUnit(const VersusAIHints& hints, const UnitModel& unit);
    void AddCast(const BattleCard& card, const Vec2& point, float weight, UnitModel* target, bool ignoresReserve);

    // --- Emergencies and heroes (AutoplayEmergencies.cpp)
    void GenerateLastResortOperations();
    void GenerateLastResortAgainstOperations(const AutoplayLastResortTarget& target);
    void AddLastResortCard(const BattleCard& card, UnitModel& unit, float weight);
    void AddFarHeroes(UnitModel& unit);
    // Whether a tower will hit the target in time, and he is alone or in a crowd that one shot hits.
    bool IsHandledByTower(const AutoplayLastResortTarget& target, float secondsLeft, bool isCrowd) const;
    // Sends heroes against the enemies where they are most useful.
    void ControlHeroes();
    void FindHeroTargets();
    // Returns the enemy, or null, and whether somebody else already looks after him.
    std::pair<UnitModel*, bool> FindEnemyForHero(const UnitModel& hero);

    // --- Choice
    // Returns null if it is better to wait.
    const VersusAIOperation* PickOperation();
    std::int32_t CalculateManaReserve();
    void Run(const VersusAIOperation& operation);

    FightController& fight_;
    Engine::Random random_{0};
    AutoplayLevelInfo levelInfo_;
    AutoplayTowerSlots towerSlots_;
    float updateTimer_ = 0;
    std::vector<LastResortDelay> lastResortDelays_;
    std::vector<HeroTarget> heroTargets_;
    std::vector<bool> isNearPath_;  // for each path, whether the hero in question is near it

    // --- The current decision
    std::vector<const BattleCard*> usableCards_;
    bool finalEnemies_ = false;  // the last wave has started, so that there is nothing to save mana for
    UnitModel* mostAdvancedEnemy_ = nullptr;
    std::vector<float> farthestEnemies_;  // for each path, the largest distance that an enemy has left; or negative
    std::vector<AutoplayLastResortTarget> lastResortEnemies_;
    std::vector<VersusAIOperation> operations_;
    std::vector<Vec2> clusterPoints_;
    std::vector<std::int32_t> upgradeTiers_;  // what the next upgrades of all towers cost, without duplicates
};

}  // namespace Qarn
