/*
 * Decides which arenas the player sees, from three numbers in the save: the shift of the set, how
 * often it was refreshed, and a mask of the arenas played. Get may replace the set by itself when
 * the shift has changed, and Refresh does so on request. Refresh neither checks nor counts a
 * payment, which is left to the caller with CanRefreshForGems, RefreshCost and CountPaidRefresh.
 */
#include "clans/ClanQuestsArenas.h"

#include "clans/ClanConstants.h"
#include "clans/ClanQuestsManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shop/VipManager.h"

namespace Qarn {

using GameConfigs::LibVIP;

namespace {

ClanQuestSaveData& Save() { return PlayerSave().GetClanSaveData().GetClanQuestSaveData(); }
const ClanQuestsManager& Quests() { return *GameManager::Instance()->ClanQuestsManager(); }

std::int32_t PaidToday() {
    return PlayerSave().GetQuotaSaveData().GetDailyCount(DailyQuotaType::CLAN_ARENA_REFRESH, Today());
}

void OpenArenas(std::int32_t shift, std::uint32_t refreshes) {
    Save().SetShift(shift);
    Save().SetRefreshes(refreshes);
    // The bits stand for places in the set, so they are cleared with it. Otherwise new arenas
    // would count as played.
    Save().SetArenaMask(0);
}

}  // namespace

std::optional<ClanQuestsSetup> ClanQuestsArenas::Get() {
    if (!Quests().CurrentClanQuests()) return std::nullopt;
    const std::int32_t count =
        Constants::ClanQuests::DEFAULT_CLAN_ARENA_COUNT + VipManager::CurrentVip().clanArenasBonus;
    const std::uint32_t all = (1u << count) - 1;
    const bool areAllPlayed = (Save().ArenaMask() & all) == all;
    // A set without refreshes gives way as soon as the shift changes, even unplayed. With 3 arenas
    // `all` is 0b111, so a refreshed set with the mask 0b101 stays, and with 0b111 it is replaced.
    if (IsRefreshFree() && (Save().Refreshes() == 0 || areAllPlayed)) OpenArenas(Quests().CurrentShift(), 0);
    return Quests().SetupData().GetClanQuestsSetup(Quests().CurrentClanQuests()->address, count, Save().Shift(),
                                                   static_cast<std::int32_t>(Save().Refreshes()));
}

bool ClanQuestsArenas::IsPlayed(std::int32_t arena) { return Save().ArenaMask() >> arena & 1; }

bool ClanQuestsArenas::IsRefreshFree() { return Quests().CurrentShift() != Save().Shift(); }

bool ClanQuestsArenas::CanRefreshForGems() {
    return PaidToday() < VipManager::CurrentVip().dailyClanArenasRefreshCount +
                             Constants::ClanQuests::CLAN_ARENA_REFRESHES_BASE_COUNT;
}

std::int32_t ClanQuestsArenas::RefreshCost() {
    // After two paid refreshes today, the third costs three times the constant. Read the cost
    // before CountPaidRefresh, which raises it.
    return Constants::ClanQuests::CLAN_ARENA_REFRESH_COST * (PaidToday() + 1);
}

std::int32_t ClanQuestsArenas::VipLevelForRefresh() {
    return VipManager::LevelWith(&LibVIP::dailyClanArenasRefreshCount, PaidToday());
}

void ClanQuestsArenas::CountPaidRefresh() {
    PlayerSave().GetQuotaSaveData().IncreaseDailyCount(DailyQuotaType::CLAN_ARENA_REFRESH, Today());
}

void ClanQuestsArenas::Refresh() {
    IsRefreshFree() ? OpenArenas(Quests().CurrentShift(), 0) : OpenArenas(Save().Shift(), Save().Refreshes() + 1);
}

}  // namespace Qarn
