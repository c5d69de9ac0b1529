#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "clans/ClanQuestsAvatarSetup.h"
#include "clans/ClanQuestsHeader.h"
#include "clans/ClanQuestsSetupData.h"

namespace Qarn {

class Json;

// How much of each task on a board somebody has done. It can lack rows and slots, which then count as 0.
class ClanQuestsBoard {
public:
    ClanQuestsBoard() = default;
    // How much there is to do: the board on which every task is complete.
    static ClanQuestsBoard GetTotalBoard(const ClanQuestsSetupBoard& setup);

    // The text in which boards are sent and saved, "5,7,0": a number for each slot of the setup, row by row. Decoding
    // throws for anything but numbers. Missing ones are 0.
    static ClanQuestsBoard DecodeBoard(const ClanQuestsSetupBoard& setup, std::string_view text);
    std::string Encode(const ClanQuestsSetupBoard& setup) const;

    // Calls `action(value, rowIndex, slotIndex)` for all slots, row by row.
    template <class Action>
    void Iterate(Action action) const {
        for (std::size_t row = 0; row < rows_.size(); ++row) {
            for (std::size_t slot = 0; slot < rows_[row].size(); ++slot) action(rows_[row][slot], row, slot);
        }
    }
    std::int64_t GetValueForRow(std::size_t row, std::size_t slot) const {
        return row < rows_.size() && slot < rows_[row].size() ? rows_[row][slot] : 0;
    }
    // Adds the slot if it isn't there.
    std::int64_t& GetOrCreateSlot(std::size_t row, std::size_t slot);
    ClanQuestsBoard& operator+=(const ClanQuestsBoard& other);
    // Whether nothing has been done.
    bool IsEmpty() const;

private:
    std::vector<std::vector<std::int64_t>> rows_;
};

// A member who takes part in a board, with what this member has done.
struct ClanQuestsPlayer {
    std::string userId, userName;
    ClanQuestsAvatarSetup avatarSetup;
    ClanQuestsBoard board;
    bool playerIsSelf = false;  // whether it is the player of this game

    // Reads what the clan server sends. Throws if something is missing or wrong.
    static ClanQuestsPlayer FromJson(const Json& json, const ClanQuestsSetupBoard& setup);
};

// What a clan has done on a board. It never changes: the manager fetches a new one.
struct ClanQuests {
    std::string clan;
    ClanQuestsAddress address;
    std::vector<ClanQuestsPlayer> players;
    std::int32_t playersCap = 0;  // how many can take part

    ClanQuestsBoard GetSumBoardState() const;
    // Returns null if the player doesn't take part.
    const ClanQuestsPlayer* GetSelf() const;
    // What the player has done, which may be nothing.
    ClanQuestsBoard GetContributionBoard() const;
    // Returns who has done most for a task, or null if nobody has done anything.
    const ClanQuestsPlayer* GetTopContributorRow(std::size_t row, std::size_t slot) const;
};

}  // namespace Qarn
