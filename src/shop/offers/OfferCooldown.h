#pragma once

#include "engine/base/TimeSpan.h"
#include "shop/SpecialOfferIds.h"

namespace Qarn {

// How long a slot waits after it was filled, before it can have another offer. The daily one waits until 4 hours after
// midnight, which is this long at most. Zero for slots that don't wait.
inline Engine::TimeSpan LongestOfferCooldown(SpecialOfferSlot slot) {
    switch (slot) {
        case SpecialOfferSlot::Daily:
            return Engine::TimeSpan::FromHours(24 + 4);
        case SpecialOfferSlot::Card:
        case SpecialOfferSlot::Churning:
            return Engine::TimeSpan::FromHours(12);
        case SpecialOfferSlot::Material:
            return Engine::TimeSpan::FromDays(6);
        default:
            return {};
    }
}

}  // namespace Qarn
