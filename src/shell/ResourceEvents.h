#pragma once

#include <cstdint>
#include <string_view>

#include "framework/events/Event.h"

namespace Qarn {

using Brimwick::Events::NamedEvent;

// Base class of events that report the new amount of a resource, of the player or in a battle.
class ResourceEvent : public Brimwick::Events::Event {
public:
    ResourceEvent(std::string_view id, std::int32_t newValue) : Event(id), newValue_(newValue) {}
    std::int32_t NewValue() const { return newValue_; }

private:
    std::int32_t newValue_;
};

using GoldUpdatedEvent = NamedEvent<"GoldUpdated", ResourceEvent>;
using GemsUpdatedEvent = NamedEvent<"GemsUpdated", ResourceEvent>;
using EnergyUpdatedEvent = NamedEvent<"EnergyUpdated", ResourceEvent>;
using BattleTicketUpdatedEvent = NamedEvent<"BattleTicketUpdated", ResourceEvent>;
using ClanQuestsCreditsUpdatedEvent = NamedEvent<"ClanQuestsCreditsUpdated", ResourceEvent>;
using ExperienceUpdatedEvent = NamedEvent<"ExperienceUpdated", ResourceEvent>;
using VipUpdatedEvent = NamedEvent<"VipUpdated", ResourceEvent>;
using ShardsUpdatedEvent = NamedEvent<"ShardsUpdated", ResourceEvent>;

// The player's avatar has reached a new level.
class AvatarLevelUpEvent : public NamedEvent<"AvatarLevelUp"> {
public:
    AvatarLevelUpEvent(std::int32_t newAvatarLevel, std::int32_t newLevelUpThreshold)
        : newAvatarLevel_(newAvatarLevel), newLevelUpThreshold_(newLevelUpThreshold) {}
    std::int32_t NewAvatarLevel() const { return newAvatarLevel_; }
    std::int32_t NewLevelUpThreshold() const { return newLevelUpThreshold_; }

private:
    std::int32_t newAvatarLevel_;
    std::int32_t newLevelUpThreshold_;
};

}  // namespace Qarn
