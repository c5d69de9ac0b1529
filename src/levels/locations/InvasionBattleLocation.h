#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "levels/locations/BattleLocation.h"
#include "levels/locations/CardPools.h"
#include "map/InvasionId.h"

namespace Qarn {

namespace GameConfigs {
struct LibInvasion;
struct LibInvasionGrade;
}  // namespace GameConfigs

// A battle of an invasion. Each grade of the invasion has its own map, on which the player chooses it.
class InvasionBattleLocation final : public BattleLocation {
public:
    InvasionBattleLocation(const GameConfigs::LibInvasion& invasion, const GameConfigs::LibInvasionGrade& grade,
                           std::int32_t generation);
    // Leads the player to the map of a grade of the invasion that runs now.
    static std::shared_ptr<InvasionBattleLocation> Enter(const GameConfigs::LibInvasion& invasion,
                                                         const GameConfigs::LibInvasionGrade& grade);

    const GameConfigs::LibInvasion& Invasion() const { return invasion_; }
    const GameConfigs::LibInvasionGrade& InvasionGrade() const { return grade_; }

    BattleLocationType Type() const override { return BattleLocationType::Invasion; }
    LevelDifficulty Difficulty() const override;
    Engine::OrderedMap<std::string, std::string> CrashReportValues() const override;

    Engine::TextKey MapTitle() const override;
    std::optional<MapGoal> NextGoal() const override;
    std::optional<MapCountdown> Countdown() const override;
    std::vector<QuestEvent> CompletedGoals() const override;

    std::optional<AffinityFactors> AffinityFactorsOverride() const override;
    std::optional<CardPool> CardPoolsOverride() const override { return cardPool_; }

    std::int32_t EnergyCost() const override;

protected:
    Qarn::WorldProgress* FindWorldProgress() const override;

private:
    const GameConfigs::LibInvasion& invasion_;
    const GameConfigs::LibInvasionGrade& grade_;
    const std::int32_t generation_;
    const std::optional<CardPool> cardPool_;
};

}  // namespace Qarn
