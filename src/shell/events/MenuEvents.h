/*
 * Declares the notifications of the menus: campaigns, raids, level preparation, cards, chests and
 * quests. Small values such as an index, a tier or a chest id are stored in the event, while a
 * campaign or a quest is only referred to and must outlive it. Events without members say no more
 * than that something happened, so a listener has to look up the rest elsewhere.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "cards/ChestId.h"
#include "framework/events/Event.h"
#include "map/RaidIds.h"

namespace Qarn::GameConfigs {
class LibCampaign;
}

namespace Qarn {

using Brimwick::Events::NamedEvent;

// A declaration is enough here, because the event below only holds a reference; code that uses the
// quest's members needs the full definition.
class Quest;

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
    // Not a copy, so the campaign must live as long as the event. Don't pass a temporary: it would
    // be gone at the end of that statement.
    const GameConfigs::LibCampaign& campaign_;
};

class CampaignSelectedEvent : public NamedEvent<"CampaignSelected"> {
public:
    // Takes the string by value and moves it, so the event owns its text and doesn't depend on the
    // caller's string.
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

struct WorldMilestoneCompletedEvent : NamedEvent<"WorldMilestoneCompletedEvent"> {};

class LevelPreparationPopupShownEvent : public NamedEvent<"LevelPreparationPopupShown"> {
public:
    explicit LevelPreparationPopupShownEvent(bool hasProhibitedCards) : hasProhibitedCards_(hasProhibitedCards) {}
    bool HasProhibitedCards() const { return hasProhibitedCards_; }

private:
    bool hasProhibitedCards_;
};

struct LevelPreparationPopupShownWithCardPoolEvent : NamedEvent<"LevelPreparationPopupShownWithCardPool"> {};
struct LevelPreparationPlayButtonClickedWithEnoughEnergyEvent
    : NamedEvent<"LevelPreparationPlayButtonClickedWithEnoughEnergy"> {};
struct CardPoolPopupShownEvent : NamedEvent<"CardPoolPopupShown"> {};
struct CardUpgradedEvent : NamedEvent<"CardUpgraded"> {};
struct UpgradableCardUpgradePopupShownEvent : NamedEvent<"UpgradableCardUpgradePopupShown"> {};
struct CardUpgradePopupClosedEvent : NamedEvent<"CardUpgradePopupClosed"> {};

// Base of the events about one chest. The name is an argument here, because the derived events
// each have their own.
class ChestEvent : public Brimwick::Events::Event {
public:
    ChestEvent(std::string_view id, ChestId chestId) : Event(id), chestId_(chestId) {}
    ChestId Id() const { return chestId_; }

private:
    ChestId chestId_;
};

struct ChestCoverClickedEvent : NamedEvent<"ChestCoverClicked", ChestEvent> {
    using NamedEvent::NamedEvent;
};
struct ChestItemScrollToFocusFinishedEvent : NamedEvent<"ChestItemScrollToFocusFinished", ChestEvent> {
    using NamedEvent::NamedEvent;
};
struct ChestUnlockedEvent : NamedEvent<"ChestUnlocked", ChestEvent> {
    using NamedEvent::NamedEvent;
};
// Unlike the chest events above, the two panel events don't say which chest is meant.
struct ChestUnlockPanelShownEvent : NamedEvent<"ChestUnlockPanelShown"> {};
struct ChestUnlockPanelHiddenEvent : NamedEvent<"ChestUnlockPanelHidden"> {};

class QuestCompletedEvent : public NamedEvent<"QuestCompleted"> {
public:
    explicit QuestCompletedEvent(Quest& completedQuest) : completedQuest_(completedQuest) {}
    // Returns a quest that isn't const, so a listener can change it even through a const event.
    Quest& CompletedQuest() const { return completedQuest_; }

private:
    Quest& completedQuest_;
};

struct MissionsRefreshedEvent : NamedEvent<"MissionRefreshed"> {};
struct NarratorFinishedEvent : NamedEvent<"NarratorFinished"> {};

}  // namespace Qarn
