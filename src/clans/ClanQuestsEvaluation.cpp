/*
 * Compares the summed work of the members with the totals of the setup, and sets the player's
 * saved claims beside it, for the board, its rows and its slots. Completion is worked out from the
 * slots upward, while claims are read from the save for each level on its own. The result is a
 * snapshot, so later changes to the quests or the save don't show in it.
 */
#include "clans/ClanQuestsEvaluation.h"

#include <algorithm>

#include "clans/ClanQuestsManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"

namespace Qarn {

ClanQuestsEvaluation::ClanQuestsEvaluation(const ClanQuests& quests) {
    const auto setup = GameManager::Instance()->ClanQuestsManager()->SetupData().GetBoardByAddress(quests.address);
    // Without a setup for this address, the evaluation keeps its default values.
    if (setup) *this = {quests, *setup, PlayerSave().GetClanSaveData().GetClanQuestSaveData()};
}

ClanQuestsEvaluation::ClanQuestsEvaluation(const ClanQuests& quests, const ClanQuestsSetupBoard& setup,
                                           const ClanQuestSaveData& save) {
    const ClanQuestsBoard done = quests.GetSumBoardState();
    const std::int64_t stage = quests.address.stage;
    // Claims of another season don't count.
    const bool knowsClaims = save.ActiveSeason() == quests.address.season;
    // The board and each row start as complete, and one incomplete slot is enough to change both.
    // With totals of 10 and 5, and 10 and 4 done, only the first slot is complete.
    board_ = {{true, knowsClaims && save.HasClaimedStage(stage)}, {}};
    for (std::size_t i = 0; i < setup.rows.size(); ++i) {
        const auto rowIndex = static_cast<std::int32_t>(i);
        Row row{{true, knowsClaims && save.HasClaimedStage(stage, rowIndex)}, {}};
        for (std::size_t j = 0; j < setup.rows[i].slots.size(); ++j) {
            const bool isComplete = done.GetValueForRow(i, j) >= setup.rows[i].slots[j].quest->total;
            const auto slotIndex = static_cast<std::int32_t>(j);
            row.slots.push_back({isComplete, knowsClaims && save.HasClaimedStage(stage, rowIndex, slotIndex)});
            row.complete = row.complete && isComplete;
        }
        board_.complete = board_.complete && row.complete;
        // This moves the row away, so its `complete` has to be read before.
        board_.rows.push_back(std::move(row));
    }
}

bool ClanQuestsEvaluation::CanClaim() const {
    return board_.CanClaim() || std::ranges::any_of(board_.rows, [](const Row& row) {
               return row.CanClaim() || std::ranges::any_of(row.slots, &Slot::CanClaim);
           });
}

bool ClanQuestsEvaluation::AreAllRewardsClaimed() const {
    return board_.claimed && std::ranges::all_of(board_.rows, [](const Row& row) {
               return row.claimed && std::ranges::all_of(row.slots, &Slot::claimed);
           });
}

}  // namespace Qarn
