#pragma once

#include <cstdint>
#include <memory>

#include "clans/ClanQuests.h"
#include "engine/base/Enum.h"

namespace Qarn {

// Where the player stands towards the clan's quests. The screens show something else for each state.
struct ClanQuestsSituation {
    bool isMember = false;  // of a clan
    bool isKnown = false;   // whether the server has said what the clan plays
    // The board that the clan plays, and the one that the player has joined last. See ClanQuestsManager.
    ClanQuestsAddress active, saved;
    bool isActiveSupported = false, isSavedSupported = false;  // whether the setup has such a board
    bool isSeasonRunning = false;                              // the season of the active board isn't over
    std::shared_ptr<const ClanQuests> quests = {};             // what was done on the player's board; null if unknown

    static ClanQuestsSituation Now();

    // NoQuests    The clan has no board now.
    // Missing     The server hasn't answered yet.
    // Active      The player takes part, or can.
    // Full        Others take part, and there is no place left.
    // Completed   The clan has gone on. The player can still claim rewards, and then follows.
    // NextStage   The clan has gone on, and the player has nothing on the old board: they follow at once.
    // NextSeason  The same after the end of a season, whose credits become gold.
    ENGINE_NESTED_ENUM(Board, std::int32_t, NoQuests, Missing, Active, Full, Completed, NextStage, NextSeason)
    Board BoardState() const;

    // Active                 The player has taken part in the running season.
    // Over                   The player has taken part in one that is over.
    // Inactive               There is no season from which the player could buy.
    // ActiveNoParticipation  The player hasn't taken part in the running season yet.
    ENGINE_NESTED_ENUM(CQState, std::int32_t, Active, Over, Inactive, NoClan, ActiveNoParticipation)
    CQState ShopState() const;
    // The board whose goods the clan shop sells in this state, or none.
    ClanQuestsAddress ShopAddress() const;

    // Whether the player's credits belong to a season that is over, while another one runs. Then they become gold.
    bool HasNewSeason() const { return active.IsValidSeason() && saved.season >= 1 && saved.season != active.season; }
    // Until the server has sent the last board, nobody knows whether it has rewards, which the player would lose.
    bool CanLeaveSeason() const { return HasNewSeason() && BoardState() != Board::Missing; }
    // Whether the clan plays another board than the player.
    bool HasMovedOn() const;
};

}  // namespace Qarn
