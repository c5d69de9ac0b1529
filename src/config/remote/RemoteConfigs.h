#pragma once

#include <string>

#include "config/remote/BaseRemoteConfig.h"

namespace Qarn {

class VideoAdRemoteConfig final : public BaseRemoteConfig {
public:
    RemoteValue<int> MaxAdsPerDay{*this, "MaxAdsPerDay"};  // for a chest
    RemoteValue<int> MaxCQArenaAdsPerDay{*this, "ClanQuestArenaMaxAdsPerDay"};
    RemoteValue<int> MaxBattleDeckAdsPerDay{*this, "BattleDeckMaxAdsPerDay"};
    RemoteValue<float> AdCooldownInSeconds{*this, "AdCooldown",
                                           "AdCooldownInSeconds remote value error, falling back to default values"};
    RemoteValue<std::string> GdprPrivacyPolicyUrl{*this, "GdprPrivacyPolicyUrl"};
    RemoteValue<int> ReduceEnemyStrengthMaxAdsPerDay{*this, "ReduceEnemyStrengthMaxAdsPerDay"};
    RemoteValue<int> ReduceEnemyStrengthDuration{*this, "ReduceEnemyStrengthDuration"};  // in seconds
    RemoteValue<int> ReduceEnemyStrengthToPercentage{*this, "ReduceEnemyStrengthToPercentage"};
};

class EnergyRegenRemoteConfig final : public BaseRemoteConfig {
public:
    RemoteValue<int> EnergyRechargeAmount{*this, "EnergyRechargeAmount"};
    RemoteValue<int> EnergyRechargeSeconds{*this, "EnergyRechargeSeconds"};
};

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

class PredictionRemoteConfig final : public BaseRemoteConfig {
public:
    // Whether the player is about to leave the game.
    RemoteValue<bool> IsMostLikelyToChurn{*this, "IsMostLikelyToChurn"};
};

class DailyQuotaRemoteConfig final : public BaseRemoteConfig {
public:
    RemoteValue<int> UpgradeCardWithGems{*this, "UpgradeCardsWithGems"};
    // Of the price.
    RemoteValue<float> UpgradeCardWithGemsMultiplier{
        *this, "UpgradeCardsWithGemsMultiplier",
        "{0} remote value error: unable to convert '{1}' to Single. Falling back to default values", 0.1f};

    // The terms of a running day stay if the new ones can't be read.
    void SetConfigValues() override { GetValues(); }
};

class IdfaFlowRemoteConfig final : public BaseRemoteConfig {
public:
    // Whether to ask for permission to use the advertising identifier.
    RemoteValue<bool> ShouldShowIdfaFlow{*this, "ShowIdfaFlow",
                                         "ShouldShowIdfaFlow remote value error, falling back to default values"};
    // Whether players can look up the chances of chests.
    RemoteValue<bool> ShouldShowOdds{*this, "ShowOdds",
                                     "ShouldShowOdds remote value error, falling back to default values"};
};

}  // namespace Qarn
