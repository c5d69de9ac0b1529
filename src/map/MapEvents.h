/*
 * Declares the events of the campaign map, the raid menu and the level preparation popup. Those
 * with data are classes that take one value in the constructor and offer it through a getter, with
 * no way to change it afterwards. Those without data are plain aliases of NamedEvent that differ
 * only in their name string.
 */
#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "framework/events/Event.h"
#include "map/RaidIds.h"

namespace Qarn::GameConfigs {
// A declaration is enough here, since the event only holds a reference. Code that reads the
// campaign's fields must include its definition.
struct LibCampaign;
}

namespace Qarn {

using Brimwick::Events::NamedEvent;

class CampaignIslandSwitchedEvent : public NamedEvent<"CampaignIslandSwitched"> {
public:
    explicit CampaignIslandSwitchedEvent(std::int32_t islandIndex) : islandIndex_(islandIndex) {}
    std::int32_t IslandIndex() const { return islandIndex_; }

private:
    std::int32_t islandIndex_;
};

class CampaignButtonOnClickEvent : public NamedEvent<"CampignButtonOnClick"> {
public:
    explicit CampaignButtonOnClickEvent(const GameConfigs::LibCampaign& campaign) : campaign_(campaign) {}
    const GameConfigs::LibCampaign& Campaign() const { return campaign_; }

private:
    // Refers to the sender's campaign without owning it, so the campaign must outlive the event.
    const GameConfigs::LibCampaign& campaign_;
};

class CampaignSelectedEvent : public NamedEvent<"CampaignSelected"> {
public:
    // The event owns its string, so the sender's may go away. The reference that the getter
    // returns is valid only as long as the event.
    explicit CampaignSelectedEvent(std::string campaignId) : campaignId_(std::move(campaignId)) {}
    const std::string& CampaignId() const { return campaignId_; }

private:
    std::string campaignId_;
};

class RaidMenuInitCompleteEvent : public NamedEvent<"RaidMenuInitComplete"> {
public:
    explicit RaidMenuInitCompleteEvent(RaidTier tier) : tier_(tier) {}
    RaidTier Tier() const { return tier_; }

private:
    RaidTier tier_;
};

class LevelPreparationPopupShownEvent : public NamedEvent<"LevelPreparationPopupShown"> {
public:
    explicit LevelPreparationPopupShownEvent(bool hasProhibitedCards) : hasProhibitedCards_(hasProhibitedCards) {}
    bool HasProhibitedCards() const { return hasProhibitedCards_; }

private:
    bool hasProhibitedCards_;
};

using LevelPreparationPopupShownWithCardPoolEvent = NamedEvent<"LevelPreparationPopupShownWithCardPool">;
using LevelPreparationPlayButtonClickedWithEnoughEnergyEvent =
    NamedEvent<"LevelPreparationPlayButtonClickedWithEnoughEnergy">;
using WorldMilestoneCompletedEvent = NamedEvent<"WorldMilestoneCompletedEvent">;
using ScavengeBadgeCountChangedEvent = NamedEvent<"ScavengeBadgeCountChangedEvent">;

}  // namespace Qarn
