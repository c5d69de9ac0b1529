#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "cards/rewards/RewardItem.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/TimeSpan.h"
#include "quests/Quest.h"
#include "quests/QuestIds.h"
#include "quests/QuestTemplate.h"

namespace Qarn::GameConfigs {

// Has a quest for the player, and after a while the next one.
struct LibQuestSlot final : JsonRecord {
    QuestDifficulty difficulty = QuestDifficulty::BEGINNER;
    std::string titleKey;
    std::int32_t sortOrder = 0;
    std::int32_t avoidDepth = 0;  // so many of the latest quests aren't given again, if there are others
    std::int32_t requiredVipSlots = 0;
    std::int32_t refreshGemsCost = 0;  // to skip a quest; the second time in a day costs twice as much, and so on
    Engine::TimeSpan delay;            // until the next quest
    RewardItem reward;
    std::vector<QuestTemplate> templates;

    // Returns a quest by chance. The ids are those of the latest quests, beginning with the oldest: if there is no
    // other quest, the player gets the one that he hasn't had for the longest time. Returns null if there is no quest
    // at all.
    std::unique_ptr<Quest> CreateQuestAvoid(const std::vector<std::string>& avoidIds) const;

private:
    void Fields(JsonFields& f) override;
};

struct LibQuestDifficultyInfo final : JsonRecord {
    std::int32_t requiredAvatarLevel = 0;
    std::string avatarLevelUpTextKey;

private:
    void Fields(JsonFields& f) override;
};

// A quest that each player has once. The save counts it, but no screen shows it yet.
struct LibQuestMilestone final : JsonRecord {
    std::string eventName;  // its name in saves
    std::string displayTitleKey, displayDescriptionKey;
    QuestDifficulty difficulty = QuestDifficulty::BEGINNER;
    std::string difficultyTextKey;
    std::int32_t maxReferrerRedemptions = 0;
    std::int32_t sortOrder = 0;
    QuestTemplate questTemplate;
    RewardItem rewardItem;

private:
    void Fields(JsonFields& f) override;
};

class LibQuestsData final : public JsonRecord {
public:
    const Engine::OrderedMap<std::string, LibQuestSlot>& QuestSlotsDictionary() const { return slots_; }
    const std::vector<LibQuestMilestone>& QuestMilestones() const { return milestones_; }
    // These return null if there is none.
    const LibQuestSlot* GetQuestSlotByKey(std::string_view key) const { return slots_.Find(key); }
    const LibQuestDifficultyInfo* GetQuestDifficultyInfo(QuestDifficulty id) const { return difficulties_.Find(id); }
    const LibQuestMilestone* GetMilestoneByEvent(std::string_view eventName) const;

private:
    void Fields(JsonFields& f) override;

    Engine::OrderedMap<std::string, LibQuestSlot> slots_;
    Engine::OrderedMap<QuestDifficulty, LibQuestDifficultyInfo> difficulties_;
    std::vector<LibQuestMilestone> milestones_;
};

}  // namespace Qarn::GameConfigs
