#include "config/LibConstantsData.h"

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

void LibVideoAdData::Fields(JsonFields& f) {
    f("EnergyVideoAdQuota", energyVideoAdQuota_)("EnergyVideoAdRewardAmount", energyVideoAdRewardAmount_);
}

void LibConstantsData::Fields(JsonFields& f) { f.Required("VideoAdsData", videoAdData_); }

}  // namespace Qarn::GameConfigs
