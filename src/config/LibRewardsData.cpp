/*
 * Finds set prizes and the picture for an amount of gold, and maps the reward settings to their
 * JSON keys. A set can borrow the prize of another through a second map. The search for a picture
 * relies on the order that the list is given while loading.
 */
#include "config/LibRewardsData.h"

#include <algorithm>
#include <numeric>

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

std::int32_t LibSetPrize::GetTotalWeight() const {
    return std::accumulate(rewards_.begin(), rewards_.end(), 0,
                           [](std::int32_t sum, const auto& reward) { return sum + reward.Weight(); });
}

const GoldViewInfo& LibGoldSpriteThreshold::GetGoldViewSprite(std::int32_t amount) const {
    // With thresholds 1000, 100 and 10, an amount of 250 gets the picture for 100, and 5 falls
    // back to the last entry, that for 10.
    const auto info = std::ranges::find_if(infos_, [&](const auto& i) { return i.goldThreshold <= amount; });
    return info == infos_.end() ? infos_.at(infos_.size() - 1) : *info;
}

void LibNestPrizesData::Fields(JsonFields& f) { f("NestPrizes", nestPrizes_); }

void LibSetPrizeRewardItem::Fields(JsonFields& f) { f("Weight", weight_)("CardBaseId", cardBaseId_); }

void LibSetPrize::Fields(JsonFields& f) { f("CardRarity", cardRarity_)("Rewards", rewards_); }

const LibSetPrize* LibSetPrizesData::GetSetPrize(SetPrizeId id) const {
    // An entry here takes precedence over the set's own prize. Only one step is followed, so the
    // target needs its own entry in setPrizes_.
    const SetPrizeId* original = sameAs_.Find(id);
    return setPrizes_.Find(original ? *original : id);
}

void LibSetPrizesData::Fields(JsonFields& f) { f("SetPrizes", setPrizes_).OmitEmpty("SameAs", sameAs_).SortKeys(); }

void LibCardConversionRewards::Fields(JsonFields& f) { f("RewardItemList", rewards_); }

void LibCardConversionRewardsData::Fields(JsonFields& f) { f("RewardItemsMap", rewards_); }

void GoldViewInfo::Fields(JsonFields& f) { f("GoldThreshold", goldThreshold)("GoldSprite", goldSprite); }

void LibGoldSpriteThreshold::Fields(JsonFields& f) {
    f("GoldViewInfo", infos_);
    // Equal thresholds keep their order, so the first of them is the one found.
    if (f.IsLoading()) std::ranges::stable_sort(infos_, std::greater(), &GoldViewInfo::goldThreshold);
}

}  // namespace Qarn::GameConfigs
