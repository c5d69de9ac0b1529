/*
 * Picks a quest for a slot and maps the quest settings to their JSON keys. A slot holds templates;
 * CreateQuestAvoid turns them into quests one at a time and stops at the first that isn't among
 * the ids to avoid. The slot itself stays unchanged, and the caller owns the quest it gets.
 */
#include "config/LibQuestsData.h"

#include <algorithm>

#include "config/FindBy.h"
#include "data/json/JsonFields.h"
#include "framework/extensions/ListExtensions.h"

namespace Qarn::GameConfigs {

const LibQuestMilestone* LibQuestsData::GetMilestoneByEvent(std::string_view eventName) const {
    return FindBy(milestones_, eventName, &LibQuestMilestone::eventName);
}

std::unique_ptr<Quest> LibQuestSlot::CreateQuestAvoid(const std::vector<std::string>& avoidIds) const {
    std::vector<const QuestTemplate*> shuffled;
    for (const QuestTemplate& questTemplate : templates) shuffled.push_back(&questTemplate);
    // Only pointers are shuffled, so the templates keep their order. Since the first fitting quest
    // is returned, the choice is left to chance by this shuffle.
    Brimwick::Extensions::Shuffle(shuffled);

    std::unique_ptr<Quest> oldest;
    auto oldestPosition = avoidIds.end();
    for (const QuestTemplate* questTemplate : shuffled) {
        std::unique_ptr<Quest> quest = questTemplate->CreateQuest();
        if (!quest) continue;
        const auto position = std::ranges::find(avoidIds, quest->Id());
        if (position == avoidIds.end()) return quest;
        // Positions count from the oldest id, so the smallest wins. With ids a, b, c and templates
        // that yield only c and b, c may be kept first but is then replaced by b.
        if (position < oldestPosition) {
            oldest = std::move(quest);
            oldestPosition = position;
        }
    }
    return oldest;
}

void LibQuestSlot::Fields(JsonFields& f) {
    f("Difficulty", difficulty)("TitleKey", titleKey)("SortOrder", sortOrder)("AvoidDepth", avoidDepth);
    f("RequiredVipSlots", requiredVipSlots)("RefreshGemsCost", refreshGemsCost)("Delay", delay);
    f.Required("Reward", reward).Required("Templates", templates);
}

void LibQuestDifficultyInfo::Fields(JsonFields& f) {
    f("RequiredAvatarLevel", requiredAvatarLevel)("AvatarLevelUpTextKey", avatarLevelUpTextKey);
}

void LibQuestMilestone::Fields(JsonFields& f) {
    f("Event", eventName)("DisplayTitleKey", displayTitleKey)("DisplayDescriptionKey", displayDescriptionKey);
    f("Difficulty", difficulty)("DifficultyTextKey", difficultyTextKey);
    f("MaxReferrerRedemptions", maxReferrerRedemptions)("SortOrder", sortOrder);
    f.Required("Template", questTemplate).Required("Reward", rewardItem);
}

void LibQuestsData::Fields(JsonFields& f) {
    f("QuestSlots", slots_)("QuestDifficultyInfos", difficulties_).SortKeys();
    f("QuestMilestones", milestones_);  // keeps the order of its keys
}

}  // namespace Qarn::GameConfigs
