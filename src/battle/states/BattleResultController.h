#pragma once

#include <cstdint>
#include <optional>

#include "cards/rewards/RewardItem.h"
#include "clans/ClanQuestsBattleReporter.h"
#include "levels/locations/BattleLocation.h"

namespace Qarn {

class FightController;

// How a battle ended, and what it has brought the player.
struct BattleResult {
    Qarn::StarType starType = StarType::Star;
    std::int32_t stars = 0;  // 0 for a defeat
    std::int32_t gold = 0, experience = 0;
    RewardItemList rewards;
    bool isAvatarLevelUp = false;
    std::optional<ClanQuestsBattleResultConfig> clanQuests = {};  // only after a battle for the clan's quests

    // A battle for the clan ends without lives, but that is how it is meant.
    bool IsDefeat() const { return starType == Qarn::StarType::Star && stars == 0; }
};

// Turns the end of a battle into progress and rewards.
class BattleResultController {
public:
    // Gives the player everything in one step of the save, so that nothing is lost or given twice when the game ends
    // meanwhile. To be called once for each battle.
    static BattleResult ProcessResults(const FightController& fight);

    // Returns the rewards for the stars that the player hasn't earned before. Who has earned all of them gets a prize.
    static RewardItemList GenerateEarnedRewards(const RewardItemList& levelRewards, std::int32_t stars,
                                                std::int32_t oldStars, std::int32_t difficultyRating);
    static RewardItem GenerateThreeStarReplayReward(std::int32_t difficultyRating);
};

}  // namespace Qarn
