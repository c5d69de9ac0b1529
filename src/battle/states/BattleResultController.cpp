/*
 * Works out what a finished battle is worth and writes it into the save. ProcessResults takes the
 * raw values from the location, compares the stars with the best earlier result, adjusts gold and
 * experience for defeat and VIP bonus, and then hands everything out. The returned result holds
 * the adjusted values, so it can be shown without further calculation.
 */
#include "battle/states/BattleResultController.h"

#include <algorithm>
#include <utility>

#include "battle/hub/FightController.h"
#include "battle/hub/LifeController.h"
#include "cards/avatar/ExperienceManager.h"
#include "cards/rewards/RewardsGiver.h"
#include "combat/BattleNumbers.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/VipManager.h"

namespace Qarn {

// Counts the battle and its stars on the map. Returns the stars that the player had there before.
static std::int32_t KeepStars(const BattleLocation& location, std::int32_t stars) {
    PlayerSaveData& save = PlayerSave();
    if (stars > 0) save.GetLocalPlayerSaveData().shouldPromptSpecialOffer = true;
    stars > 0 ? save.GetPlayerTracker().WinMatchReport() : save.GetPlayerTracker().LostMatchReport();
    MapNodeProgress* node = location.GetMapNodeProgress();
    // Without a node nothing is remembered, so each win there counts as the first and all its
    // stars as new.
    if (!node) return 0;
    const std::int32_t oldStars = node->StarsEarned();
    stars > 0 ? node->IncrementWonCount() : node->IncrementLostCount();
    // Only a better result is stored; a weaker replay leaves the stars as they are.
    if (stars > oldStars) node->SetStarsEarned(stars);
    return oldStars;
}

BattleResult BattleResultController::ProcessResults(const FightController& fight) {
    const GlobalNotifier::Hold hold;
    PlayerSaveData& save = PlayerSave();
    const BattleLocation& location = fight.BattleLocation();
    const LevelData& level = fight.Level();
    BattleResult result{.starType = location.StarType(),
                        .stars = fight.LifeController().GetStarsEarned(),
                        .gold = location.GetRewardGold(level),
                        .experience = location.GetRewardAvatarExperience(level),
                        .rewards = location.GetLevelRewards(level)};
    // For other star types this block is skipped: the location's rewards are given whole, the map
    // isn't touched, and zero stars don't halve anything.
    if (result.starType == StarType::Star) {
        const std::int32_t oldStars = KeepStars(location, result.stars);
        result.rewards = GenerateEarnedRewards(result.rewards, result.stars, oldStars, level.DifficultyRating());
        if (auto reward = location.RewardPerNewStar(); reward && result.stars > oldStars) {
            // The count is meant per star. With a count of 5, going from one star to three gives 5
            // * 2 = 10.
            reward->count *= result.stars - oldStars;
            save.GetAssaultsProgress().UpdateCurrentShardScore({*reward});
            result.rewards.push_back(*std::move(reward));
        }
        if (result.stars == 0) {
            // Whole numbers round down: 75 gold become 37.
            result.gold /= 2;
            result.experience /= 2;
        }
    }
    const GameConfigs::LibVIP& vip = VipManager::CurrentVip();
    // Multiplying first keeps the bonus: 37 gold with a bonus of 20 give 4440 / 100 = 44, whereas
    // 120 / 100 alone would already be cut to 1.
    result.gold = result.gold * (100 + vip.goldRewardBonus) / 100;
    result.experience = result.experience * (100 + vip.avatarExperienceBonus) / 100;

    save.AddCurrency(CurrencyType::Gold, result.gold, "BattleComplete");
    // Noted before the experience is added, to see afterwards whether it raised the level.
    const std::int32_t avatarLevel = save.GetAvatarSaveData().GetAvatarLevel();
    GameManager::Instance()->ExperienceManager()->AddAvatarExperience(result.experience, true);
    result.isAvatarLevelUp = save.GetAvatarSaveData().GetAvatarLevel() > avatarLevel;
    save.GetChestsSaveData().GetStarChestProgress().AddUnassignedStars(result.stars);
    // From here on the result lists what GiveRewards returns, not what was passed in.
    result.rewards = RewardsGiver::GiveRewards(result.rewards);
    save.SetDataDirtiness(PlayerSaveData::Dirtiness::DirtyForceSaveAtEndOfFrame);
    return result;
}

RewardItemList BattleResultController::GenerateEarnedRewards(const RewardItemList& levelRewards, std::int32_t stars,
                                                             std::int32_t oldStars, std::int32_t difficultyRating) {
    if (stars == 0) return {};
    // Any win is enough for the prize once three stars are held, even one with a single star.
    if (oldStars >= Constants::Stars::THREE) return {GenerateThreeStarReplayReward(difficultyRating)};
    // A level's file may have fewer rewards than stars.
    const auto count = static_cast<std::int32_t>(levelRewards.size());
    // With three rewards, going from one star to three gives the range 1 to 3, the second and
    // third reward. With only two rewards it ends at 2. One star after two gives 2 to 2, which is
    // empty, because `last` can't fall below `first`.
    const std::int32_t first = std::clamp(oldStars, 0, count), last = std::clamp(stars, first, count);
    return {levelRewards.begin() + first, levelRewards.begin() + last};
}

RewardItem BattleResultController::GenerateThreeStarReplayReward(std::int32_t difficultyRating) {
    static constexpr std::pair<std::int32_t, NestPrizeId> Prizes[] = {{4000, NestPrizeId::REPLAY_4000},
                                                                      {3000, NestPrizeId::REPLAY_3000},
                                                                      {2000, NestPrizeId::REPLAY_2000},
                                                                      {1000, NestPrizeId::REPLAY_1000}};
    // The first match wins, so the thresholds have to stay in descending order. They are
    // exclusive: a rating of 4000 gets REPLAY_3000, and 1000 gets REPLAY_0.
    const auto* prize = std::ranges::find_if(Prizes, [&](const auto& each) { return difficultyRating > each.first; });
    return {RewardItemType::NEST_PRIZE, 1, prize == std::end(Prizes) ? NestPrizeId::REPLAY_0 : prize->second};
}

}  // namespace Qarn
