#pragma once

#include <string>

#include "config/remote/BaseRemoteConfig.h"

namespace Qarn {

// Limits of the video ads that players may watch.
class VideoAdRemoteConfig final : public BaseRemoteConfig {
public:
    RemoteValue<int> MaxAdsPerDay{*this, "MaxAdsPerDay"};  // for chests
    RemoteValue<int> MaxCQArenaAdsPerDay{*this, "ClanQuestArenaMaxAdsPerDay"};
    RemoteValue<int> MaxBattleDeckAdsPerDay{*this, "BattleDeckMaxAdsPerDay"};
    RemoteValue<float> AdCooldownInSeconds{*this, "AdCooldown",
                                           "AdCooldownInSeconds remote value error, falling back to default values"};
    RemoteValue<std::string> GdprPrivacyPolicyUrl{*this, "GdprPrivacyPolicyUrl"};
    RemoteValue<int> ReduceEnemyStrengthMaxAdsPerDay{*this, "ReduceEnemyStrengthMaxAdsPerDay"};
    RemoteValue<int> ReduceEnemyStrengthDuration{*this, "ReduceEnemyStrengthDuration"};  // in seconds
    RemoteValue<int> ReduceEnemyStrengthToPercentage{*this, "ReduceEnemyStrengthToPercentage"};
};

// How fast energy regenerates.
class EnergyRegenRemoteConfig final : public BaseRemoteConfig {
public:
    RemoteValue<int> EnergyRechargeAmount{*this, "EnergyRechargeAmount"};
    RemoteValue<int> EnergyRechargeSeconds{*this, "EnergyRechargeSeconds"};
};

// Which promotions and links the menus show.
class PromotionRemoteConfig final : public BaseRemoteConfig {
public:
    RemoteValue<bool> IsOfferwallPromotion{*this, "OfferwallPromotion"};
    RemoteValue<int> OfferwallPromotionMultiplier{
        *this, "OfferwallMultiplier", "Promotion Multiplier remote value error, falling back to default values"};
    RemoteValue<bool> IsWalletLinkPromotion{*this, "WalletLinkPromotion",
                                            "IsWalletLinkPromotion remote value error, falling back to default values"};
    RemoteValue<std::string> WalletLinkPromotionUrl{*this, "WalletLinkPromotionUrl"};
    RemoteValue<bool> ShowBrellcoinFeature{*this, "ShowBrellcoinFeature",
                                           "IsBrellcoinFeature remote value error, falling back to default value"};
    RemoteValue<std::string> BrellcoinFeatureUrl{*this, "BrellcoinFeatureUrl"};
    RemoteValue<bool> ShowNewsFeature{*this, "ShowNewsFeature",
                                      "IsNewsFeature remote value error, falling back to default value"};
};

// Predictions about the player.
class PredictionRemoteConfig final : public BaseRemoteConfig {
public:
    // Whether the player will probably stop playing the game.
    RemoteValue<bool> IsMostLikelyToChurn{*this, "IsMostLikelyToChurn"};
};

// How many cards a player may upgrade with gems in a day, and at what price.
class DailyQuotaRemoteConfig final : public BaseRemoteConfig {
public:
    RemoteValue<int> UpgradeCardWithGems{*this, "UpgradeCardsWithGems"};
    // Factor of the price.
    RemoteValue<float> UpgradeCardWithGemsMultiplier{
        *this, "UpgradeCardsWithGemsMultiplier",
        "{0} remote value error: unable to convert '{1}' to Single. Falling back to default values", 0.1f};

    // Values that can't be parsed keep their current value instead of the default, so that quotas don't change in the
    // middle of a day.
    void SetConfigValues() override { GetValues(); }
};

// Which privacy dialogs and information the game shows.
class IdfaFlowRemoteConfig final : public BaseRemoteConfig {
public:
    // Whether the game asks for permission to use the advertising identifier.
    RemoteValue<bool> ShouldShowIdfaFlow{*this, "ShowIdfaFlow",
                                         "ShouldShowIdfaFlow remote value error, falling back to default values"};
    // Whether players can see the odds of chests.
    RemoteValue<bool> ShouldShowOdds{*this, "ShowOdds",
                                     "ShouldShowOdds remote value error, falling back to default values"};
};

}  // namespace Qarn
