#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "clans/ClanQuestsHeader.h"
#include "data/json/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "save/ModifiedHook.h"

namespace Qarn {

// The rewards of a stage of the clan quests that the player has claimed: its own, those of its rows, and those of the
// slots in a row.
struct ClanQuestRewardsStage {
    struct Row {
        std::vector<bool> slots;
        bool isRewardClaimed = false;
    };
    std::vector<Row> rows;
    bool isRewardClaimed = false;

    // Saves write a stage as a short text. Decoding ends at the first error, and keeps what was before it.
    std::string Encode() const;
    static ClanQuestRewardsStage Decode(std::string_view text);
};

// What a battle has done for the clan's board. The save keeps it until the server has it.
struct ClanQuestsProgress final : JsonRecord {
    std::string id;    // of the battle: the server counts it once, however often it is sent
    std::string clan;  // for which the player has fought, even after leaving it
    ClanQuestsAddress address;
    std::string increment;  // as ClanQuestsBoard encodes it

private:
    void Fields(JsonFields& f) override;
};

// The player's own part in the quests of the clan.
class ClanQuestSaveData final : public JsonRecord {
public:
    explicit ClanQuestSaveData(ModifiedHook modified) : modified_(std::move(modified)) {}

    // The season to which the claimed rewards and purchases belong, and the stage that the player has joined.
    std::int64_t ActiveConfiguration() const { return activeConfiguration_; }
    void SetActiveConfiguration(std::int64_t configuration) { Set(activeConfiguration_, configuration); }
    std::int64_t ActiveSeason() const { return activeSeason_; }
    void SetActiveSeason(std::int64_t season) { Set(activeSeason_, season); }
    std::int64_t ParticipantStage() const { return participantStage_; }  // 0 for none
    void SetParticipantStage(std::int64_t stage) { Set(participantStage_, stage); }

    // The arenas change with each shift, and when the player refreshes them.
    std::int32_t Shift() const { return shift_; }
    void SetShift(std::int32_t shift) { Set(shift_, shift); }
    std::uint32_t ArenaMask() const { return arenaMask_; }  // a bit for each arena in which the player has fought
    void SetArenaMask(std::uint32_t mask) { Set(arenaMask_, mask); }
    std::uint32_t Refreshes() const { return refreshes_; }
    void SetRefreshes(std::uint32_t refreshes) { Set(refreshes_, refreshes); }

    // What the player has seen of the quests and of the clan's shop. Changes don't make the save dirty.
    ClanQuestsAddress badgeAddress;
    std::int64_t LastSeenShopStage() const { return lastSeenShopStage_; }
    void SetLastSeenShopStage(std::int64_t stage);

    // Logs an error and does nothing if there can't be such a stage, row or slot.
    void ClaimStage(std::int64_t stage);
    void ClaimStage(std::int64_t stage, std::int32_t row);
    void ClaimStage(std::int64_t stage, std::int32_t row, std::int32_t slot);
    bool HasClaimedStage(std::int64_t stage) const;
    bool HasClaimedStage(std::int64_t stage, std::int32_t row) const;
    bool HasClaimedStage(std::int64_t stage, std::int32_t row, std::int32_t slot) const;
    void ResetRewardStages();

    std::uint32_t GetExchangeItemsCount(const ClanQuestsExchangeItemIdent& item) const;
    void IncreaseExchangeItemCount(const ClanQuestsExchangeItemIdent& item);
    void ResetExchangeItems();

    // The progress that the server doesn't have yet, the oldest first.
    const std::vector<ClanQuestsProgress>& UnsentProgress() const { return unsentProgress_; }
    void AddProgress(ClanQuestsProgress progress);
    void RemoveProgress(const std::string& id);

private:
    using Stage = ClanQuestRewardsStage;

    void Fields(JsonFields& f) override;
    void RewardsFields(JsonFields& f);
    void ExchangeItemsFields(JsonFields& f);
    template <class T>
    void Set(T& field, T value) {
        field = value;
        modified_();
    }
    // These return null if it can't be, or isn't there.
    Stage* GetOrAddStage(std::int64_t stage);
    Stage::Row* GetOrAddRow(std::int64_t stage, std::int32_t row);
    const Stage* FindStage(std::int64_t stage) const;
    const Stage::Row* FindRow(std::int64_t stage, std::int32_t row) const;

    ModifiedHook modified_;
    std::vector<Stage> stages_;
    std::int64_t activeConfiguration_ = 0, activeSeason_ = 0, participantStage_ = 0;
    std::int32_t shift_ = 0;
    std::uint32_t arenaMask_ = 0, refreshes_ = 0;
    std::int64_t lastSeenShopStage_ = 0;
    Engine::OrderedMap<ClanQuestsExchangeItemIdent, std::uint32_t> exchangeItems_;
    std::vector<ClanQuestsProgress> unsentProgress_;
};

}  // namespace Qarn
