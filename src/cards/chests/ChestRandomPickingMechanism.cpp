/*
 * Turns seeds into the contents of chests. The GetRewards that takes a count opens the chests in
 * the save and calls the other one for each seed with a new generator. That one selects a class of
 * contents, draws a weighted entry from it and then draws each reward of the entry. A seed gives
 * the same result again only while the configuration and the order of draws stay the same, so an
 * added or moved draw changes chests whose contents were already shown.
 */
#include "cards/chests/ChestRandomPickingMechanism.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "cards/rewards/RewardItemRandomPickingMechanism.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "framework/Logging.h"
#include "framework/WeightedRandom.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"

namespace Qarn {

using Brimwick::Logging;
using Brimwick::WeightedRandom;
using GameConfigs::LibChest;
using GameConfigs::LibChestContentClass;

namespace {

// Returns null if there is no such chest.
const LibChest* FindChest(ChestId id) {
    const LibChest* chest = Configuration().ChestsData().GetChestData(id);
    if (!chest) Logging::LogErrorFormat("There is no chest {0}", Engine::Enum::Describe(id));
    return chest;
}

// Draws until a reward isn't a repetition. If the template can't give anything else, the player gets a repetition.
std::optional<RewardItem> DrawUnrepeated(const RewardItem& reward, Engine::Random& random, const auto& isRepetition) {
    constexpr int MOST_REDRAWS = 64;
    auto drawn = RewardItemRandomPickingMechanism::GetReward(reward, random);
    // The limit ends the loop for a template that can only repeat itself: after at most 65 draws
    // the last result is returned, repetition or not. A draw without a result ends it at once.
    for (int i = 0; i < MOST_REDRAWS && drawn && isRepetition(*drawn); ++i) {
        drawn = RewardItemRandomPickingMechanism::GetReward(reward, random);
    }
    return drawn;
}

// Draws one of the entries, and all its rewards.
RewardItemList DrawRewards(const LibChest& chest, const std::vector<ChestReward>& entries, bool isFake,
                           Engine::Random& random) {
    // A negative weight counts as 0. Fake draws use their own weights, so a wheel can show rewards
    // at other rates than it gives them.
    const ChestReward* entry = WeightedRandom::Choose(entries, random, [isFake](const ChestReward& candidate) {
        return std::max(isFake ? candidate.fakeWeight : candidate.weight, 0);
    });
    if (!entry) return {};

    RewardItemList rewards;
    for (const RewardItem& reward : entry->rewards) {
        // Compares with the rewards drawn so far from this entry. If the chest isn't unique, the
        // test is false and the first draw stands.
        const auto drawn = DrawUnrepeated(reward, random, [&](const RewardItem& item) {
            return chest.unique && std::ranges::any_of(rewards, [&](const RewardItem& other) {
                       return ChestRandomPickingMechanism::CheckRewardsAreEqual(item, other);
                   });
        });
        if (drawn) rewards.push_back(*drawn);
    }
    // A single reward has to leave here: it would count as "all the same" below and be drawn again
    // for no reason.
    if (isFake || chest.unique || rewards.size() < 2) return rewards;

    // Rewards of other chests may repeat, but not all be the same.
    const auto isLikeFirst = [&](const RewardItem& item) {
        return ChestRandomPickingMechanism::CheckRewardsAreEqual(item, rewards.front());
    };
    // Only the last reward is drawn again, so A, A, A can become A, A, B. Types that may repeat
    // don't even equal themselves in this check, so a chest full of them stays as it is.
    if (std::ranges::all_of(rewards, isLikeFirst)) {
        if (const auto drawn = DrawUnrepeated(entry->rewards.back(), random, isLikeFirst)) rewards.back() = *drawn;
    }
    return rewards;
}

}  // namespace

RewardItemList ChestRandomPickingMechanism::GetRewards(ChestId id, std::int32_t count) {
    // Checked before OpenChests, so that an unknown chest isn't used up.
    if (count < 1 || !FindChest(id)) return {};
    ChestsSaveData& save = PlayerSave().GetChestsSaveData();
    // Read before OpenChests changes the save. Only the first chest of a batch can be the first
    // one opened.
    bool isFirstOpen = save.GetChestOpenedFrequency(id) == 0;
    RewardItemList rewards;
    for (const std::int32_t seed : save.OpenChests(id, count)) {
        // A new generator for each chest keeps its contents independent of how many chests are
        // opened together.
        Engine::Random random(seed);
        const RewardItemList ofChest = GetRewards(id, false, isFirstOpen, random, seed);
        // Keeps one reward per chest. A chest that yields none adds nothing, so the list can be
        // shorter than the number of chests.
        if (!ofChest.empty()) rewards.push_back(ofChest.front());
        isFirstOpen = false;
    }
    return rewards;
}

RewardItemList ChestRandomPickingMechanism::GetRewards(ChestId id, bool isFake, bool isFirstOpen,
                                                       Engine::Random& random, std::int32_t seed) {
    const LibChest* chest = FindChest(id);
    if (!chest || chest->contentClasses.empty()) return {};
    const auto& classes = chest->contentClasses;
    // The seed plays no part in fake rewards. A single class is taken without a draw, even if its
    // weight is 0.
    if (isFake) {
        const auto weight = [](const LibChestContentClass& content) { return std::max(content.fakeWeight, 0); };
        const LibChestContentClass* drawn =
            classes.size() == 1 ? &classes.front() : WeightedRandom::Choose(classes, random, weight);
        return drawn ? DrawRewards(*chest, drawn->rewards, true, random) : RewardItemList();
    }

    if (isFirstOpen) {
        RewardItemList rewards = DrawRewards(*chest, chest->firsts, false, random);
        if (!rewards.empty()) return rewards;
    }
    // A class that has nothing to give is replaced by the default one, so that no chest is opened in vain.
    for (const std::int32_t index : {SelectContentClassIndex(*chest, seed), chest->contentClassesDefault}) {
        // An index outside the list is skipped. If both indexes are the same, the second round is
        // another try with the same generator.
        if (index < 0 || std::cmp_greater_equal(index, classes.size())) continue;
        RewardItemList rewards = DrawRewards(*chest, classes[index].rewards, false, random);
        if (!rewards.empty()) return rewards;
    }
    return {};
}

std::int32_t ChestRandomPickingMechanism::SelectContentClassIndex(const LibChest& chest, std::int32_t seed) {
    if (chest.contentClasses.size() == 1) return 0;
    const std::int32_t defaultClass = chest.contentClassesDefault, length = chest.contentClassesTotalSpan;
    if (!chest.HasRoomForContentClasses()) return defaultClass;

    std::vector<std::int32_t> block(length, defaultClass);  // the class of each seed
    // All seeds of a block build the same block: with a length of 10, the seeds 20 to 29 all start
    // the generator with 2.
    Engine::Random random(seed / length);
    for (std::int32_t index = 0; std::cmp_less(index, chest.contentClasses.size()); ++index) {
        const auto& density = chest.contentClasses[index].density;
        // With a length of 100 and a density of 2 in a span of 25 there are 4 spans, so the class
        // gets 8 places. A span of 0 gives none and avoids a division by zero.
        const std::int32_t spans = density.span > 0 ? length / density.span : 0;
        for (std::int32_t span = 0; span < spans; ++span) {
            for (std::int32_t i = 0; i < density.count; ++i) {
                std::int32_t position = density.span * span + random.Next(density.span);
                // The default class keeps whatever is left, but its number is drawn all the same,
                // as skipping the draw would move the classes after it. Others go on to the next
                // free place and wrap around: from a taken 9 in a block of 10 to 0. The search
                // needs a free place to end, hence the check for room above.
                if (index == defaultClass) continue;
                while (block[position] != defaultClass) position = (position + 1) % length;
                block[position] = index;
            }
        }
    }
    // The remainder of a negative seed is negative: with a length of 10, -3 gives -3 and so place
    // 7.
    const std::int32_t position = seed % length;
    return block[position < 0 ? position + length : position];
}

bool ChestRandomPickingMechanism::CheckRewardsAreEqual(const RewardItem& a, const RewardItem& b) {
    const bool mayRepeat = a.type == RewardItemType::VIP || a.type == RewardItemType::CLAN_QUESTS_CREDITS;
    return a == b && !mayRepeat;
}

}  // namespace Qarn
