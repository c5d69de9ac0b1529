/*
 * Works out which rewards a chest can give and how likely each is, without drawing any. The chance
 * is split among content classes, then by weight among the entries of a class, and prizes are
 * opened until only plain rewards are left. All paths end in Add, which merges equal rewards. As a
 * chest can hold several rewards, the chances can add up to more than 1.
 */
#include "cards/chests/ChestOdds.h"

#include <algorithm>
#include <cstddef>
#include <functional>
#include <utility>

#include "config/LibChestsData.h"
#include "config/LibRewardsData.h"
#include "config/LibraryManager.h"
#include "shell/Game.h"

namespace Qarn {

using GameConfigs::LibChest, GameConfigs::LibRewardItemBranch;

namespace {

using List = std::vector<ChestOdds>;

// Lists each reward once: chances of 0.1 and 0.05 for the same reward become 0.15. A new reward
// without a chance is left out.
void Add(List& list, const RewardItem& reward, double chance) {
    const auto same = std::ranges::find(list, reward, &ChestOdds::reward);
    if (same != list.end()) {
        same->chance += chance;
    } else if (chance > 0) {
        list.push_back({reward, chance});
    }
}

// Declared ahead because AddBranch and AddDrawn call each other: a leaf can itself be a prize with
// branches.
void AddDrawn(List& list, const RewardItem& reward, double chance);

void AddBranch(List& list, const LibRewardItemBranch& branch, std::int32_t count, double chance) {
    // Leaves and inner branches share one total: of 4, a leaf with weight 1 gets a quarter of the
    // chance. The minimum of 1 prevents a division by zero.
    const double total = std::max(branch.GetTotalWeight(), 1);
    for (const auto& leaf : branch.Leaves()) {
        RewardItem reward = leaf.Data();
        // Counts multiply on the way down, so 2 of a prize whose leaf gives 5 make 10.
        reward.count *= count;
        AddDrawn(list, reward, chance * leaf.Weight() / total);
    }
    for (const auto& inner : branch.Branches()) AddBranch(list, inner, count, chance * inner.Weight() / total);
}

// Adds what a reward can become when it is drawn.
void AddDrawn(List& list, const RewardItem& reward, double chance) {
    const auto& rewards = Configuration().RewardsData();
    if (const auto* set = std::get_if<SetPrizeId>(&reward.id)) {
        const GameConfigs::LibSetPrize* prize = rewards.SetPrizesData().GetSetPrize(*set);
        // An unknown prize adds nothing, and its chance is then missing from the list.
        if (!prize) return;
        for (const auto& card : prize->GetRewards()) {
            const FuseEvolveCardIdent ident{card.CardBaseId(), prize->CardRarity()};
            Add(list, {RewardItemType::CARD, reward.count, ident}, chance * card.Weight() / prize->GetTotalWeight());
        }
    } else if (const auto* nest = std::get_if<NestPrizeId>(&reward.id)) {
        const LibRewardItemBranch* prize = rewards.NestPrizesData().GetNestPrize(*nest);
        if (prize) AddBranch(list, *prize, reward.count, chance);
    } else {
        Add(list, reward, chance);
    }
}

// The chance that one of several draws from a list, none of which repeats another, is this one.
double ChanceToDraw(List& list, std::size_t wanted, std::size_t draws, double left = 1) {
    // `left` is the chance of all that hasn't been drawn yet. With chances of 0.5, 0.3 and 0.2 and
    // two draws, the last one gets 0.2 + 0.5 * 0.2 / 0.5 + 0.3 * 0.2 / 0.7, about 0.49.
    double chance = list[wanted].chance / left;
    if (draws == 1) return chance;
    for (std::size_t i = 0; i < list.size(); ++i) {
        const double own = list[i].chance;
        // Passes over what is drawn already, and over a reward that takes all that is left, after
        // which the next division would be by zero.
        if (i == wanted || own <= 0 || own >= left) continue;
        // A chance of 0 marks the reward as drawn for the calls below. It is put back afterwards,
        // so the caller's list ends up unchanged.
        list[i].chance = 0;
        chance += own / left * ChanceToDraw(list, wanted, draws - 1, left - own);
        list[i].chance = own;
    }
    return chance;
}

// Rewards that are drawn from the same prize don't repeat each other in a chest of different rewards.
void AddEntry(List& list, const LibChest& chest, const ChestReward& entry, double chance) {
    // Without picks, only the first reward of an entry counts.
    const std::size_t count = chest.picks > 0 ? entry.rewards.size() : std::min<std::size_t>(entry.rewards.size(), 1);
    for (std::size_t i = 0; i < count; ++i) {
        const auto begin = entry.rewards.begin(), end = begin + static_cast<std::ptrdiff_t>(count);
        // A reward that occurs several times is handled at its first place, where the count below
        // covers the others.
        if (std::find(begin, begin + static_cast<std::ptrdiff_t>(i), entry.rewards[i]) !=
            begin + static_cast<std::ptrdiff_t>(i))
            continue;
        const auto draws = static_cast<std::size_t>(std::count(begin, end, entry.rewards[i]));
        List drawn;
        AddDrawn(drawn, entry.rewards[i], 1);
        for (std::size_t item = 0; item < drawn.size(); ++item) {
            // There can't be more draws than different rewards, since none repeats.
            Add(list, drawn[item].reward, chance * ChanceToDraw(drawn, item, std::min(draws, drawn.size())));
        }
    }
}

}  // namespace

std::vector<ChestOdds> ChestOdds::Of(const LibChest& chest) {
    List list;
    double rest = 1;  // the default class has all chests that no density claims
    const auto addClass = [&](const GameConfigs::LibChestContentClass& content, double chance) {
        double total = 0;
        // Negative weights count as 0. The division below is reached only with a weight above 0,
        // so the total is above 0 there.
        for (const ChestReward& entry : content.rewards) total += std::max(entry.weight, 0);
        for (const ChestReward& entry : content.rewards) {
            if (entry.weight > 0) AddEntry(list, chest, entry, chance * entry.weight / total);
        }
    };
    // An index past the end is possible and means that no class gets the rest.
    const auto defaultClass = static_cast<std::size_t>(std::max(chest.contentClassesDefault, 0));
    for (std::size_t i = 0; i < chest.contentClasses.size(); ++i) {
        const auto& density = chest.contentClasses[i].density;
        if (i == defaultClass || density.span <= 0 || !chest.HasRoomForContentClasses()) continue;
        // Only whole spans count: a total of 100 with a span of 30 has 3 of them, and a count of 2
        // gives a share of 0.06. The default class keeps the other 0.94.
        const int spans = chest.contentClassesTotalSpan / density.span;
        const double share = static_cast<double>(spans * density.count) / chest.contentClassesTotalSpan;
        addClass(chest.contentClasses[i], share);
        rest -= share;
    }
    if (defaultClass < chest.contentClasses.size()) addClass(chest.contentClasses[defaultClass], rest);
    // A stable sort keeps rewards with equal chances in the order in which they were found.
    std::ranges::stable_sort(list, std::greater(), &ChestOdds::chance);
    return list;
}

}  // namespace Qarn
