#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "data/json/Json.h"
#include "data/json/JsonRecord.h"
#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "save/ModifiedHook.h"

namespace Qarn {

struct Quest;
namespace GameConfigs {
struct LibQuestMilestone;
struct LibQuestSlot;
}  // namespace GameConfigs

// A quest in a save. One that only newer versions of the game know is null, but is saved again.
class SavedQuest {
public:
    SavedQuest();
    SavedQuest(SavedQuest&& other) noexcept;
    ~SavedQuest();

    Quest* Get() const { return quest_.get(); }
    void Set(std::unique_ptr<Quest> quest);

    void Load(const Json& json);
    Json Save() const;

private:
    std::unique_ptr<Quest> quest_;
    Json unknown_;
};

// A slot has a quest, or waits for the next one.
class QuestSlotProgress final : public JsonRecord {
public:
    explicit QuestSlotProgress(ModifiedHook modified) : modified_(std::move(modified)) {}

    bool unseen = false;  // whether the quest is new

    Qarn::Quest* Quest() const { return quest_.Get(); }  // null while the slot waits
    // When the next quest comes. No value if it comes at once.
    std::optional<Engine::DateTime> Date() const { return date_; }
    // Gives the slot its next quest. Returns false, and changes nothing, if the player can't have any.
    bool SpawnQuest(const GameConfigs::LibQuestSlot& slot);
    // Removes a quest that is done or given up.
    void ConsumeQuest(Engine::TimeSpan delay);
    // The date may come from a clock that was wrong: nobody waits for longer than this from now on.
    void LimitWait(Engine::TimeSpan delay);

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    SavedQuest quest_;
    std::optional<Engine::DateTime> date_;
    std::vector<std::string> avoidQuestIds_;  // the latest quests, beginning with the oldest
};

class MilestoneQuestProgress final : public JsonRecord {
public:
    explicit MilestoneQuestProgress(ModifiedHook modified) : modified_(std::move(modified)) {}

    Qarn::Quest* Quest() const { return quest_.Get(); }  // null if only newer versions know it
    // Whether the server knows that the player has completed it.
    bool IsReported() const { return isReported_; }
    void SetReported(bool reported);
    void SpawnQuest(const GameConfigs::LibQuestMilestone& milestone);

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    SavedQuest quest_;
    bool isReported_ = false;
};

// The player's quests, and those that each player gets once.
class QuestsProgress final : public JsonRecord {
public:
    explicit QuestsProgress(ModifiedHook modified) : modified_(std::move(modified)) {}

    Engine::OrderedMap<std::string, QuestSlotProgress>& SlotsProgress() { return slots_; }
    Engine::OrderedMap<std::string, MilestoneQuestProgress>& MilestonesProgress() { return milestones_; }
    // Whether an update of the game has brought milestones, which the player may have reached already.
    bool NewMilestoneAdded() const { return newMilestoneAdded_; }

    // Returns null if there is none.
    QuestSlotProgress* GetQuestSlotProgress(std::string_view key) { return slots_.Find(key); }
    QuestSlotProgress& GetOrCreateQuestSlotProgress(const std::string& key);
    // Adds the milestones that the player doesn't have yet. The save must be the current one.
    void AddMissingMilestones();
    // Counts what the player had done before new milestones came.
    void UpdateMilestoneProgress();

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    Engine::OrderedMap<std::string, QuestSlotProgress> slots_;
    Engine::OrderedMap<std::string, MilestoneQuestProgress> milestones_;
    bool newMilestoneAdded_ = false;
};

}  // namespace Qarn
