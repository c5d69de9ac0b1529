#pragma once

#include <cstdint>

#include "cards/rewards/RewardItem.h"

namespace Qarn {

struct MaterialDescriptor;

constexpr double GoldPerGem = 20;
// What players pay in gems for the same elsewhere: in golden chests, and for cards at the merchant. Offers say how much
// they save compared to that.
double WorthInGems(const RewardItem& reward);
double WorthInGems(const RewardItemList& rewards);
// Of a single one.
double WorthInGems(const MaterialDescriptor& material);

// What offers save that the game makes for the player, in percent.
constexpr std::int32_t GeneratedOfferSaving = 50;
// Returns a price that saves so many percent.
std::int32_t ReducedPrice(double worthInGems, std::int32_t savingPercent);

}  // namespace Qarn
