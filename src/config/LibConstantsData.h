#pragma once

#include "config/ClanConfig.h"
#include "data/json/JsonRecord.h"

namespace Qarn::GameConfigs {

// Configuration of the video ads that players watch for energy.
class LibVideoAdData final : public JsonRecord {
public:
    // The number of ads that a player may watch in a day, and the energy that each gives.
    int EnergyVideoAdQuota() const { return energyVideoAdQuota_; }
    int EnergyVideoAdRewardAmount() const { return energyVideoAdRewardAmount_; }

private:
    void Fields(JsonFields& f) override;

    int energyVideoAdQuota_ = 0;
    int energyVideoAdRewardAmount_ = 0;
};

// Configuration of clans.
class LibClansData final : public JsonRecord {
public:
    // The gold that players get for each clan token that they earn with a gift.
    int GoldPerToken() const { return goldPerToken_; }
    // What is left of a player's clan credits becomes gold when a season ends.
    int GoldPerCredit() const { return goldPerCredit_; }

private:
    void Fields(JsonFields& f) override;

    int goldPerToken_ = ClanConfig::ClanTokenToGoldRatio;
    int goldPerCredit_ = ClanConfig::CREDIT_TO_GOLD_CONVERSION_VALUE;
};

// Configuration values that don't belong to any other record.
class LibConstantsData final : public JsonRecord {
public:
    const GameConfigs::LibVideoAdData& LibVideoAdData() const { return videoAdData_; }
    const GameConfigs::LibClansData& LibClansData() const { return clansData_; }

private:
    void Fields(JsonFields& f) override;

    GameConfigs::LibVideoAdData videoAdData_;
    GameConfigs::LibClansData clansData_;
};

}  // namespace Qarn::GameConfigs
