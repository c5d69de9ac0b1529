#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

class ClanGift;
class ClanResourceRequest;
struct MaterialDescriptor;

ENGINE_ENUM(DonateOutcome, std::int32_t, Success, NoMaterial, DailyQuotaFull, Unknown)

// What the player can give to another member now, and what it brings.
struct ClanDonation {
    std::int32_t count = 0;
    DonateOutcome outcome = DonateOutcome::Unknown;  // why it is 0
    std::int32_t tokens = 0, gold = 0;
};
// As much as fits into the day, the gift, the request and what the player has. The material may be null.
ClanDonation GetDonateCount(const ClanResourceRequest& request, const MaterialDescriptor* material);
// How many pieces of a material of this tier the player may ask for at once.
std::int32_t GetRequestCount(std::int32_t materialTier);

// Changes the save: a giver pays with the material and earns tokens and gold, the other one gets it.
void PayOrReceive(const ClanGift& gift);
// The gold that a gift of so many tokens earns.
std::int32_t GoldForTokens(std::int32_t tokens);

}  // namespace Qarn
