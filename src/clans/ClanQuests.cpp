/*
 * Adds up boards of counters, turns them into text and back, and finds out who has done what. The
 * setup gives the shape and the order when a board is built or written as text. Elsewhere a board
 * may be ragged: reading a slot that isn't there gives 0, and writing creates it. That is why
 * boards of different sizes can be added, and why the sum of a clan can start from an empty one.
 */
#include "clans/ClanQuests.h"

#include <algorithm>

#include "data/json/Json.h"
#include "data/json/JsonText.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace Qarn {

// --- Boards

ClanQuestsBoard ClanQuestsBoard::GetTotalBoard(const ClanQuestsSetupBoard& setup) {
    ClanQuestsBoard board;
    setup.Iterate([&](const ClanQuestsSetupSlot& slot, std::size_t row, std::size_t index) {
        board.GetOrCreateSlot(row, index) = slot.quest->total;
    });
    return board;
}

// Walks the setup, not the text, so each slot of the setup exists afterwards and surplus numbers
// are ignored. With rows of two slots and one, "5,7" becomes 5, 7 and 0, and "5,7,0,9" loses the
// 9.
ClanQuestsBoard ClanQuestsBoard::DecodeBoard(const ClanQuestsSetupBoard& setup, std::string_view text) {
    const std::vector<std::string_view> numbers = Engine::Split(text, ',');
    std::size_t next = 0;
    ClanQuestsBoard board;
    setup.Iterate([&](const ClanQuestsSetupSlot&, std::size_t row, std::size_t slot) {
        std::int64_t& value = board.GetOrCreateSlot(row, slot);
        if (next < numbers.size()) value = Engine::RequireNumber<std::int64_t>(numbers[next++]);
    });
    return board;
}

std::string ClanQuestsBoard::Encode(const ClanQuestsSetupBoard& setup) const {
    std::string text;
    setup.Iterate([&](const ClanQuestsSetupSlot&, std::size_t row, std::size_t slot) {
        if (!text.empty()) text += ',';
        text += std::to_string(GetValueForRow(row, slot));
    });
    return text;
}

// New counters start at 0. The reference holds only until the board grows, because resizing can
// move the counters.
std::int64_t& ClanQuestsBoard::GetOrCreateSlot(std::size_t row, std::size_t slot) {
    if (row >= rows_.size()) rows_.resize(row + 1);
    if (slot >= rows_[row].size()) rows_[row].resize(slot + 1);
    return rows_[row][slot];
}

ClanQuestsBoard& ClanQuestsBoard::operator+=(const ClanQuestsBoard& other) {
    other.Iterate([&](std::int64_t value, std::size_t row, std::size_t slot) { GetOrCreateSlot(row, slot) += value; });
    return *this;
}

bool ClanQuestsBoard::IsEmpty() const {
    return std::ranges::all_of(rows_, [](const std::vector<std::int64_t>& row) {
        return std::ranges::all_of(row, [](std::int64_t value) { return value == 0; });
    });
}

// --- Players

ClanQuestsPlayer ClanQuestsPlayer::FromJson(const Json& json, const ClanQuestsSetupBoard& setup) {
    // Checks the keys before reading, so that the error shows the whole object. `playerIsSelf`
    // stays false here, and GetSelf finds nobody until it is set.
    for (const char* key : {"PlayerUserId", "PlayerName", "Board", "Avatar"}) {
        if (!json.Has(key)) throw JsonError("Bad json for ClanQuestsPlayer " + PrintJson(json));
    }
    return {.userId = json["PlayerUserId"].AsText(),
            .userName = json["PlayerName"].AsText(),
            .avatarSetup = ClanQuestsAvatarSetup(json["Avatar"].AsText()),
            .board = ClanQuestsBoard::DecodeBoard(setup, json["Board"].AsText())};
}

ClanQuestsBoard ClanQuests::GetSumBoardState() const {
    ClanQuestsBoard sum;
    for (const ClanQuestsPlayer& player : players) sum += player.board;
    return sum;
}

const ClanQuestsPlayer* ClanQuests::GetSelf() const {
    const auto self = std::ranges::find(players, true, &ClanQuestsPlayer::playerIsSelf);
    return self == players.end() ? nullptr : &*self;
}

ClanQuestsBoard ClanQuests::GetContributionBoard() const {
    const ClanQuestsPlayer* self = GetSelf();
    return self ? self->board : ClanQuestsBoard();
}

const ClanQuestsPlayer* ClanQuests::GetTopContributorRow(std::size_t row, std::size_t slot) const {
    const ClanQuestsPlayer* top = nullptr;
    std::int64_t most = 0;
    for (const ClanQuestsPlayer& player : players) {
        const std::int64_t value = player.board.GetValueForRow(row, slot);
        // Only a higher value replaces the top one: with 3, 5 and 5 the second player wins, and a
        // value of 0 never does.
        if (value <= most) continue;
        most = value;
        top = &player;
    }
    return top;
}

}  // namespace Qarn
