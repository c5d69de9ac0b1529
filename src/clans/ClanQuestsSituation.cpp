#include "clans/ClanQuestsSituation.h"

#include "clans/ClanManager.h"
#include "clans/ClanQuestsManager.h"
#include "shell/GameManager.h"

namespace Qarn {

ClanQuestsSituation ClanQuestsSituation::Now() {
    const GameManager& game = *GameManager::Instance();
    if (!game.ClanManager()) return {};  // there is no server
    const ClanQuestsManager& manager = *game.ClanQuestsManager();
    const ClanQuestsHeader* header = manager.ActiveHeader();
    ClanQuestsSituation now;
    now.isMember = game.ClanManager()->HasJoinedClan();
    // Who has just joined still knows only the season.
    now.isKnown = header && (!now.isMember || header->stageSchedule);
    if (header) now.active = header->address;
    now.saved = ClanQuestsManager::GetSaveDataClanQuestsAddress();
    now.isActiveSupported = manager.SetupData().IsAddressSupported(now.active);
    now.isSavedSupported = manager.SetupData().IsAddressSupported(now.saved);
    now.isSeasonRunning = header && ClanQuestsManager::GetClanDateFromTime(header->seasonSchedule.end) > 0;
    // After a move to the next board, the last one is still there until the server has answered.
    now.quests = manager.CurrentClanQuests();
    if (now.quests && now.quests->address != (now.HasMovedOn() ? now.saved : now.active)) now.quests = nullptr;
    return now;
}

bool ClanQuestsSituation::HasMovedOn() const { return ClanQuestsManager::HasMovedOn(saved, active); }

ClanQuestsSituation::Board ClanQuestsSituation::BoardState() const {
    if (!isKnown) return Board::Missing;
    if (!HasMovedOn()) {
        if (!active.IsValid() || !isActiveSupported) return Board::NoQuests;
        if (!quests) return Board::Missing;
        const bool hasPlace = static_cast<std::int32_t>(quests->players.size()) < quests->playersCap;
        return quests->GetSelf() || hasPlace ? Board::Active : Board::Full;
    }
    const bool isSameSeason = saved.season == active.season;
    if (!isSavedSupported) return isSameSeason ? Board::NextStage : Board::NextSeason;
    if (!quests) return Board::Missing;
    if (!quests->GetSelf() && isActiveSupported) return isSameSeason ? Board::NextStage : Board::NextSeason;
    return Board::Completed;
}

// What was done on the board doesn't matter here: nobody loses their credits because an answer is late.
ClanQuestsSituation::CQState ClanQuestsSituation::ShopState() const {
    if (!isMember) return CQState::NoClan;
    const bool isRunning = active.IsValid() && isActiveSupported && isSeasonRunning;
    const bool hasTakenPart = saved.season >= 1 && isSavedSupported;
    if (!isKnown) return CQState::Inactive;
    // What is bought only counts for the season that the save has. So its credits become gold first.
    if (!hasTakenPart) return isRunning && !HasNewSeason() ? CQState::ActiveNoParticipation : CQState::Inactive;
    return isRunning && saved.season == active.season ? CQState::Active : CQState::Over;
}

ClanQuestsAddress ClanQuestsSituation::ShopAddress() const {
    switch (ShopState()) {
        case CQState::Active:
        case CQState::Over:
            return saved;
        case CQState::ActiveNoParticipation:
            return active;
        default:
            return {};
    }
}

}  // namespace Qarn
