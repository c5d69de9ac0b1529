#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "cards/rewards/RewardItem.h"
#include "engine/base/Ref.h"
#include "quests/QuestReport.h"

namespace Qarn {

class GameManager;
class PlayerSaveData;
class QuestSlotProgress;
namespace GameConfigs {
class LibQuestsData;
struct LibQuestSlot;
}  // namespace GameConfigs

// Gives the player quests, counts what they ask for, and pays for them. What a slot has is in the save.
class QuestManager final : public Engine::WeakTarget {
public:
    explicit QuestManager(GameManager& game) : game_(game) {}

    // Called with each save that has been loaded.
    void Initialize();
    // Slots get their next quests while it runs. It is stopped during battles.
    void RunUpdateLoop(bool start);
    void Update();

    // Tells all quests what the player has done. Does nothing but log an error before the save has been loaded.
    static void Report(const QuestReport& report);

    bool IsQuestSlotLocked(const GameConfigs::LibQuestSlot& slot) const;
    // Whether any slot is open.
    bool AreQuestsEnabled() const;
    // Returns the number of slots with a quest that is new or completed.
    std::int32_t GetBadgeCount() const;
    std::vector<std::string> GetIncompleteMilestoneQuests() const;

    // Ends a completed quest, and returns what the player got for it. The slot waits for its next quest.
    RewardItemList ClaimQuest(const std::string& slotKey);
    // Ends a quest that isn't completed. Returns false if there is none.
    bool AbandonQuest(const std::string& slotKey);

    // The player can pay gems so that the next quest comes at once. Each time in a day costs more than the one before,
    // and the VIP level limits how often. No value if the slot doesn't wait, or if it can't be skipped.
    std::optional<std::int32_t> GetSkipCost(const std::string& slotKey) const;
    // To be called when the gems have been paid.
    void SkipQuest(const std::string& slotKey);
    // These return 0 for an unknown slot. The last one returns the first VIP level with so many skips, or 0 for none.
    static std::int32_t GetDailyResetCountByQuestSlotKey(std::string_view slotKey);
    static std::int32_t GetDailyResetQuotaByQuestSlotKey(std::string_view slotKey);
    static std::int32_t GetVipResetLevelByQuestSlotKey(std::string_view slotKey, std::int32_t refreshCount);

private:
    const GameConfigs::LibQuestsData& Data() const;
    // Returns null unless the slot has a quest and the player keeps what happens to it.
    QuestSlotProgress* FindSlotWithQuest(const std::string& slotKey) const;

    GameManager& game_;
    bool isRunning_ = false;
};

}  // namespace Qarn
