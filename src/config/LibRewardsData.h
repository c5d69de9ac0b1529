#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "cards/CardBaseId.h"
#include "cards/CardRarity.h"
#include "cards/rewards/RewardItem.h"
#include "config/ConfigRecord.h"
#include "config/LibRewardItemBranch.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"

namespace Qarn::GameConfigs {

// Trees of rewards, from which a nest prize is drawn.
class LibNestPrizesData final : public JsonRecord {
public:
    // Returns null if there is no such prize.
    const LibRewardItemBranch* GetNestPrize(NestPrizeId id) const { return nestPrizes_.Find(id); }

private:
    void Fields(JsonFields& f) override;

    Engine::OrderedMap<NestPrizeId, LibRewardItemBranch> nestPrizes_;
};

class LibSetPrizeRewardItem final : public JsonRecord {
public:
    // How likely the card is drawn, compared to the others of the set.
    std::int32_t Weight() const { return weight_; }
    Qarn::CardBaseId CardBaseId() const { return cardBaseId_; }

private:
    void Fields(JsonFields& f) override;

    std::int32_t weight_ = 0;
    Qarn::CardBaseId cardBaseId_{};
};

// Cards of one rarity, from which a set prize is drawn.
class LibSetPrize final : public JsonRecord {
public:
    Qarn::CardRarity CardRarity() const { return cardRarity_; }
    const std::vector<LibSetPrizeRewardItem>& GetRewards() const { return rewards_; }
    std::int32_t GetTotalWeight() const;

private:
    void Fields(JsonFields& f) override;

    Qarn::CardRarity cardRarity_{};
    std::vector<LibSetPrizeRewardItem> rewards_;
};

class LibSetPrizesData final : public JsonRecord {
public:
    // Returns null if there is no such prize.
    const LibSetPrize* GetSetPrize(SetPrizeId id) const;

private:
    void Fields(JsonFields& f) override;

    Engine::OrderedMap<SetPrizeId, LibSetPrize> setPrizes_;
    Engine::OrderedMap<SetPrizeId, SetPrizeId> sameAs_;  // sets that have the cards of another one
};

class LibCardConversionRewards final : public JsonRecord {
public:
    const RewardItemList& RewardItems() const { return rewards_; }

private:
    void Fields(JsonFields& f) override;

    RewardItemList rewards_;
};

// What a player gets for converting a surplus card, in addition to the card's materials.
class LibCardConversionRewardsData final : public JsonRecord {
public:
    // Returns null if cards of this rarity bring nothing.
    const LibCardConversionRewards* GetCardConversionRewards(CardRarity rarity) const { return rewards_.Find(rarity); }

private:
    void Fields(JsonFields& f) override;

    Engine::OrderedMap<CardRarity, LibCardConversionRewards> rewards_;
};

// The picture for an amount of gold.
struct GoldViewInfo final : JsonRecord {
    std::int32_t goldThreshold = 0;  // smallest amount that the picture stands for
    std::string goldSprite;

private:
    void Fields(JsonFields& f) override;
};

class LibGoldSpriteThreshold final : public JsonRecord {
public:
    // An amount below the smallest threshold has the same picture as the smallest one. Throws if there are none.
    const GoldViewInfo& GetGoldViewSprite(std::int32_t amount) const;

private:
    void Fields(JsonFields& f) override;

    std::vector<GoldViewInfo> infos_;  // the largest threshold is first
};

// The files about rewards.
struct LibRewardsData {
    ConfigRecord<LibNestPrizesData> NestPrizesData;
    ConfigRecord<LibSetPrizesData> SetPrizesData;
    ConfigRecord<LibCardConversionRewardsData> CardConversionRewardsData;
    ConfigRecord<LibGoldSpriteThreshold> GoldSpriteThresholdData;
};

}  // namespace Qarn::GameConfigs
