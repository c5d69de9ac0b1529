/*
 * Sends each reward through Draw and adds the result to the player's save, if there is one.
 * Showing a draw and giving a reward thus follow the same path up to the save.
 */
#include "cards/rewards/RewardsGiver.h"

#include "cards/rewards/RewardItemRandomPickingMechanism.h"
#include "shell/Game.h"

namespace Qarn {

Engine::Random& RewardsGiver::SharedRandom() {
    // Seeded once, at the first use. Generators made anew for each call could repeat their draws
    // when the clock hasn't moved on.
    static Engine::Random random(static_cast<std::int32_t>(Now().Ticks()));
    return random;
}

RewardItemList RewardsGiver::GiveRewards(const RewardItemList& rewards, Engine::Random& random) {
    RewardItemList given;
    for (const RewardItem& reward : rewards) {
        if (const auto item = GiveRewardItem(reward, random)) given.push_back(*item);
    }
    return given;
}

std::optional<RewardItem> RewardsGiver::Draw(const RewardItem& reward, Engine::Random& random) {
    return RewardItemRandomPickingMechanism::GetReward(reward, random);
}

std::optional<RewardItem> RewardsGiver::GiveRewardItem(const RewardItem& reward, Engine::Random& random) {
    const std::optional<RewardItem> drawn = Draw(reward, random);
    // The drawn item is given and returned, not the reward that was asked for, so callers can show
    // what the player really got.
    if (drawn) drawn->AddToPlayerSave();
    return drawn;
}

}  // namespace Qarn
