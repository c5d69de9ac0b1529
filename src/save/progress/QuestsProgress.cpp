/*
 * Keeps two kinds of quests: those in slots, which are drawn, consumed and drawn again after a
 * wait, and milestone quests, one for each configured event name. Both hold their quest in a
 * SavedQuest, which keeps the raw JSON when the quest can't be restored faithfully. Changes reach
 * the save through the shared hook.
 */
#include "save/progress/QuestsProgress.h"

#include <algorithm>

#include "config/LibQuestsData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonFields.h"
#include "quests/Quest.h"
#include "shell/Game.h"

namespace Qarn {

// Returns false if the quest is about something that this version doesn't know, such as a new card.
static bool HasLoadedTexts(const Quest& quest, const Json& json) {
    // Saves the new quest again and compares its texts with the stored ones. A text that comes out
    // different wasn't understood. Values that aren't stored as text are not compared.
    const Json loaded = quest.Save();
    return std::ranges::all_of(loaded.Keys(), [&](const std::string& key) {
        return json[key].GetKind() != Json::Kind::Text || json[key].AsText() == loaded[key].AsText();
    });
}

// Defined here, where Quest is a complete type, since the unique_ptr must be able to delete it.
SavedQuest::SavedQuest() = default;
SavedQuest::SavedQuest(SavedQuest&& other) noexcept = default;
SavedQuest::~SavedQuest() = default;

void SavedQuest::Set(std::unique_ptr<Quest> quest) {
    quest_ = std::move(quest);
    unknown_ = {};
}

void SavedQuest::Load(const Json& json) {
    Set(Quest::CreateFromJson(json));
    if (quest_ && HasLoadedTexts(*quest_, json)) return;
    // Set also clears unknown_, so the copy must be stored after it. Save then writes the JSON
    // back unchanged, and the quest isn't lost.
    Set(nullptr);
    unknown_ = json.Clone();
}

Json SavedQuest::Save() const { return quest_ ? quest_->Save() : unknown_.Clone(); }

void QuestSlotProgress::Fields(JsonFields& f) {
    f("Quest", quest_)("Unseen", unseen)("Date", date_)("AvoidQuestIds", avoidQuestIds_);
}

bool QuestSlotProgress::SpawnQuest(const GameConfigs::LibQuestSlot& slot) {
    std::unique_ptr<Qarn::Quest> quest = slot.CreateQuestAvoid(avoidQuestIds_);
    if (!quest) return false;
    // Moves the id to the end, so the list runs from oldest to newest without duplicates.
    std::erase(avoidQuestIds_, quest->Id());
    avoidQuestIds_.emplace_back(quest->Id());
    const auto depth = static_cast<std::size_t>(std::max(slot.avoidDepth, 0));
    // Drops the oldest ids. With a depth of 2, the list a, b becomes a, b, c and then b, c. A
    // depth of 0 or less empties it.
    if (avoidQuestIds_.size() > depth) avoidQuestIds_.erase(avoidQuestIds_.begin(), avoidQuestIds_.end() - depth);
    quest_.Set(std::move(quest));
    date_.reset();
    unseen = true;
    modified_();
    return true;
}

void QuestSlotProgress::ConsumeQuest(Engine::TimeSpan delay) {
    quest_.Set(nullptr);
    date_ = Now() + delay;
    modified_();
}

void QuestSlotProgress::LimitWait(Engine::TimeSpan delay) {
    // Only ever shortens a wait: with a limit of 2 hours, 5 hours become 2, while 1 hour stays.
    if (!date_ || *date_ - Now() <= delay) return;
    date_ = Now() + delay;
    modified_();
}

void MilestoneQuestProgress::Fields(JsonFields& f) {
    std::optional<bool> reported;
    if (!f.IsLoading()) reported = isReported_;
    f("Reported", reported)("Quest", quest_);
    // If the loaded data has no value for Reported, a completed quest counts as reported. The
    // quest must be loaded before this line. When saving, the value stays as it was.
    isReported_ = reported.value_or(Quest() && Quest()->IsCompleted());
}

void MilestoneQuestProgress::SetReported(bool reported) {
    isReported_ = reported;
    modified_();
}

void MilestoneQuestProgress::SpawnQuest(const GameConfigs::LibQuestMilestone& milestone) {
    quest_.Set(milestone.questTemplate.CreateQuest());
    modified_();
}

void QuestsProgress::Fields(JsonFields& f) {
    f("QuestSlots", slots_, [this] { return QuestSlotProgress(modified_); });
    f("MilestoneQuests", milestones_, [this] { return MilestoneQuestProgress(modified_); });
    f("UpdateMilestoneProgress", newMilestoneAdded_);
}

QuestSlotProgress& QuestsProgress::GetOrCreateQuestSlotProgress(const std::string& key) {
    if (QuestSlotProgress* slot = slots_.Find(key)) return *slot;
    QuestSlotProgress& slot = slots_.Add(key, QuestSlotProgress(modified_));
    modified_();
    return slot;
}

void QuestsProgress::AddMissingMilestones() {
    for (const auto& milestone : Configuration().QuestsData().QuestMilestones()) {
        // Existing milestones are left alone, so their quests keep their progress.
        if (milestones_.Contains(milestone.eventName)) continue;
        MilestoneQuestProgress progress(modified_);
        progress.SpawnQuest(milestone);
        // A template that yields no quest adds no entry, so it is tried again on the next call.
        if (!progress.Quest()) continue;
        milestones_.Add(milestone.eventName, std::move(progress));
        newMilestoneAdded_ = true;
    }
}

void QuestsProgress::UpdateMilestoneProgress() {
    for (auto& [eventName, milestone] : milestones_) {
        if (milestone.Quest()) milestone.Quest()->UpdateFromPlayerSave();
    }
    // The flag is saved, so it outlasts a restart and is cleared only once the quests have been
    // updated from the player's save.
    newMilestoneAdded_ = false;
    modified_();
}

}  // namespace Qarn
