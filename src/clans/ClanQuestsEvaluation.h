#pragma once

#include <cstddef>
#include <vector>

#include "clans/ClanQuests.h"

namespace Qarn {

class ClanQuestSaveData;

// Which tasks, rows and boards a clan has completed, and which of their rewards the player has claimed. It shows one
// moment: create a new one after the player has claimed something.
class ClanQuestsEvaluation {
public:
    struct Slot {
        bool complete = false, claimed = false;

        bool CanClaim() const { return complete && !claimed; }
    };
    struct Row : Slot {
        std::vector<Slot> slots;
    };
    struct Board : Slot {
        std::vector<Row> rows;
    };

    // With the setup and the save of the game. A board that the setup doesn't have is empty, and not complete.
    explicit ClanQuestsEvaluation(const ClanQuests& quests);
    ClanQuestsEvaluation(const ClanQuests& quests, const ClanQuestsSetupBoard& setup, const ClanQuestSaveData& save);

    const Board& GetBoard() const { return board_; }
    bool IsBoardComplete() const { return board_.complete; }
    bool IsPromotionRewardsClaimed() const { return board_.claimed; }
    bool IsRowComplete(std::size_t row) const { return row < board_.rows.size() && board_.rows[row].complete; }
    bool IsRowClaimed(std::size_t row) const { return row < board_.rows.size() && board_.rows[row].claimed; }
    bool IsSlotComplete(std::size_t row, std::size_t slot) const { return GetSlot(row, slot).complete; }
    bool IsSlotClaimed(std::size_t row, std::size_t slot) const { return GetSlot(row, slot).claimed; }
    // Whether there is anything to claim now.
    bool CanClaim() const;
    // Whether the player has claimed everything that the board has.
    bool AreAllRewardsClaimed() const;

private:
    Slot GetSlot(std::size_t row, std::size_t slot) const {
        return row < board_.rows.size() && slot < board_.rows[row].slots.size() ? board_.rows[row].slots[slot] : Slot();
    }

    Board board_;
};

}  // namespace Qarn
