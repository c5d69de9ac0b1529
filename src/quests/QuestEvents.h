/*
 * Defines the events that tell of changes to quests and missions. Only the one for a completed
 * quest carries data; the others are bare names.
 */
#pragma once

#include "framework/events/Event.h"

namespace Qarn {

using Brimwick::Events::NamedEvent;

struct Quest;

// The player has completed a quest.
class QuestCompletedEvent : public NamedEvent<"QuestCompleted"> {
public:
    explicit QuestCompletedEvent(Quest& completedQuest) : completedQuest_(completedQuest) {}
    Quest& CompletedQuest() const { return completedQuest_; }

private:
    // Not owned: the quest must outlive the event.
    Quest& completedQuest_;
};

using QuestCountChangedEvent = NamedEvent<"QuestCountChangedEvent">;
using MissionsRefreshedEvent = NamedEvent<"MissionRefreshed">;
using MissionsBadgeCountUpdated = NamedEvent<"MissionsBadgeCountUpdated">;

}  // namespace Qarn
