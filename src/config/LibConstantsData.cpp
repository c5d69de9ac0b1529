/*
 * Reads and writes the video ad and clan settings; the ad settings are required, while the clan
 * ratios start out with the values from ClanConfig.
 */
#include "config/LibConstantsData.h"

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

void LibVideoAdData::Fields(JsonFields& f) {
    f("EnergyVideoAdQuota", energyVideoAdQuota_)("EnergyVideoAdRewardAmount", energyVideoAdRewardAmount_);
}

void LibClansData::Fields(JsonFields& f) { f("GoldPerToken", goldPerToken_)("GoldPerCredit", goldPerCredit_); }

void LibConstantsData::Fields(JsonFields& f) { f.Required("VideoAdsData", videoAdData_)("ClansData", clansData_); }

}  // namespace Qarn::GameConfigs
