#pragma once

#include "data/json/JsonRecord.h"

namespace Qarn::GameConfigs {

class LibVideoAdData final : public JsonRecord {
public:
    // How many ads for energy a player may watch a day, and what each brings.
    int EnergyVideoAdQuota() const { return energyVideoAdQuota_; }
    int EnergyVideoAdRewardAmount() const { return energyVideoAdRewardAmount_; }

private:
    void Fields(JsonFields& f) override;

    int energyVideoAdQuota_ = 0;
    int energyVideoAdRewardAmount_ = 0;
};

class LibConstantsData final : public JsonRecord {
public:
    const GameConfigs::LibVideoAdData& LibVideoAdData() const { return videoAdData_; }

private:
    void Fields(JsonFields& f) override;

    GameConfigs::LibVideoAdData videoAdData_;
};

}  // namespace Qarn::GameConfigs
