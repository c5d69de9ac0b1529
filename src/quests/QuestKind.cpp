/*
 * Describes each type of quest in one constant table, with the small functions that its rows point
 * to. Quest finds its row through Of, or through Find when only the saved id is known. It then
 * uses the bits to choose fields, the event and condition to judge a report, and countInSave to
 * credit what was done earlier. The functions keep no state of their own: they read the quest, the
 * report, the game or the player's save.
 */
#include "quests/QuestKind.h"

#include <algorithm>
#include <cstddef>
#include <iterator>

#include "cards/Card.h"
#include "engine/base/EnumRows.h"
#include "quests/Quest.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {

namespace {

using Cards = FuseEvolveCardSaveData;
using Event = QuestEvent;

// Either of the two cards is enough to get a healing quest.
bool HasHealer(const Cards& cards) {
    return cards.ContainsCardBase(CardBaseId::UNIT_HEALER) || cards.ContainsCardBase(CardBaseId::SPELL_HEALSPRING);
}
// The cards don't matter here: the game itself says whether raids can be entered. It needs a
// GameManager that already exists.
bool HasRaids(const Cards&) { return GameManager::Instance()->CanEnterState(GameStateId::Raid); }

bool IsEnemy(const Quest&, const QuestReport& report) { return report.allegiance == Allegiance::ENEMY; }
// Any grade will do. Rows with RAID_GRADE don't need this condition, because the comparison in
// Quest::IsAbout already fails without a grade.
bool IsRaid(const Quest&, const QuestReport& report) { return report.raidGrade.has_value(); }
// Needs a report with a card. The RARITY bit in its row sees to that, because Quest::IsAbout turns
// away a report without a card before it calls the condition.
bool IsCardMaxed(const Quest&, const QuestReport& report) { return report.card->IsMaxed(); }
// For quests whose progress the save knows: the last campaign level is won, or the last daily reward claimed.
bool IsEachStepDone(const Quest& quest, const QuestReport&) {
    // While the flag isn't set, Steps reads the save, so a win or a claimed reward must be stored
    // there before it is reported, or the last step is missed.
    const auto [done, total] = quest.Steps();
    // A campaign map without levels gives 0 of 0, which mustn't count as completed.
    return total > 0 && done >= total;
}

std::int32_t CountKills(const Quest& quest, PlayerSaveData& save) {
    return save.GetPlayerTracker().UnitKills(quest.unitTypeKey);
}
std::int32_t CountChests(const Quest& quest, PlayerSaveData& save) {
    return save.GetChestsSaveData().GetChestOpenedFrequency(quest.chestId);
}
std::int32_t CountCards(const Quest& quest, PlayerSaveData& save) {
    std::int32_t count = 0;
    for (const auto& [ident, lump] : save.GetFuseEvolveCardSaveData().GetAllLumps()) {
        // A lump stands for one card and its duplicates, so one with 3 duplicates counts as 4.
        if (ident.rarity == quest.rarity) count += lump.GetCard().Dups() + 1;
    }
    return count;
}
// Unlike CountCards, this counts a lump once, however many duplicates it has.
std::int32_t CountMaxedCards(const Quest& quest, PlayerSaveData& save) {
    return static_cast<std::int32_t>(std::ranges::count_if(
        save.GetFuseEvolveCardSaveData().GetAllLumps(),
        [&](const auto& entry) { return entry.first.rarity == quest.rarity && entry.second.GetCard().IsMaxed(); }));
}
// Gives 1 if all levels are won, or else 0, which Quest::UpdateFromPlayerSave turns into the flag.
// The empty report will do, since IsEachStepDone doesn't look at it.
std::int32_t CountCampaigns(const Quest& quest, PlayerSaveData&) { return IsEachStepDone(quest, {}); }
// Any number above 0 completes the quest, as it has no total and only the flag matters.
std::int32_t CountLogins(const Quest&, PlayerSaveData& save) {
    return save.GetPlayerTracker().LoginIncentiveReceived();
}

// Progress keys that several rows share. Each takes two numbers, done and all, as
// Quest::ProgressText passes them.
constexpr const char* KILLED = "QUEST_PROGRESS_1D_OF_2D_ENEMIES_KILLED";
constexpr const char* WON = "QUEST_PROGRESS_1D_OF_2D_BATTLES_WON";
constexpr const char* FOUGHT = "QUEST_PROGRESS_1D_OF_2D_BATTLES_FOUGHT";
constexpr const char* OPENED = "QUEST_PROGRESS_1D_OF_2D_CHESTS_OPENED";
constexpr const char* COMPLETED = "QUEST_PROGRESS_1D_OF_2D_COMPLETED";
constexpr const char* DONE = "QUEST_PROGRESS_1D_OF_2D_DONE";

using enum QuestTemplateType;
using enum QuestKind::Field;

// Rows must stand in the order of QuestTemplateType, because Of uses the type as an index. Values
// go by position, so a row that has countInSave but no condition or isPossible, such as KillType,
// needs nullptr for both. The ids are in saves: if one changes, Find no longer knows the quests
// saved under it. Rows that end after the log name have the event None. Their quests still load,
// but get the title for outdated quests and no progress text. {0}, {1} and {2} in the keys for
// card uses are filled with words before translation.
constexpr QuestKind KINDS[] = {
    {Kill, "kill", TOTAL, Event::Kill, "KillTotal", "ui/sword", "QUEST_TEXT_KILL_1D", KILLED, IsEnemy},
    {KillCard, "kill_card", TOTAL | CARD, Event::Kill, "KillTotal", "", "QUEST_TEXT_KILL_1D_ENEMIES_WITH_2S", KILLED},
    {KillFaction, "kill_faction", TOTAL | FACTION, Event::Kill, "KillTotal", "",
     "QUEST_TEXT_KILL_1D_ENEMIES_FROM_THE_2S", KILLED},
    {KillFactionCard, "kill_faction_card", TOTAL | FACTION | CARD, Event::Kill, "KillTotal", "",
     "QUEST_TEXT_KILL_1D_ENEMIES_FROM_THE_2S_WITH_3S", KILLED},
    {KillType, "kill_type", TOTAL | UNIT_TYPE, Event::Kill, "KillTotal", "", "QUEST_TEXT_KILL_1D_2S", KILLED, nullptr,
     nullptr, CountKills},
    {KillTypeCard, "kill_type_card", TOTAL | UNIT_TYPE | CARD, Event::Kill, "KillTotal", "",
     "QUEST_TEXT_KILL_1D_2S_WITH_3S", KILLED, nullptr, nullptr, CountKills},
    {Mana, "mana", TOTAL, Event::Mana, "GatherTotalMana", "ui/resource_ingame_cardmana",
     "QUEST_TEXT_GATHER_A_TOTAL_OF_1D_MANA", "QUEST_PROGRESS_1D_OF_2D_MANA_ACCUMULATED"},
    {Win, "win", TOTAL, Event::BattleWin, "WinTotal", "ui/trophy", "QUEST_TEXT_WIN_1S_BATTLES", WON},
    {WinRaid, "win_raid", TOTAL, Event::BattleWin, "WinTotalRaids", "ui/trophy", "QUEST_TEXT_WIN_1D_RAID_BATTLES", WON,
     IsRaid, HasRaids},
    {WinRaidGrade, "win_raid_grade", TOTAL | RAID_GRADE, Event::BattleWin, "WinTotalGradedRaids", "ui/trophy",
     "QUEST_TEXT_WIN_1D_2S_RAID_BATTLES", WON, nullptr, HasRaids},
    {Heal, "heal", TOTAL, Event::Cure, "QuestTotalHeal", "ui/resource_ingame_lives", "QUEST_TEXT_HEAL_1D_POINTS",
     "QUEST_PROGRESS_1D_OF_2D_POINTS_HEALED", nullptr, HasHealer},
    {OpenChest, "open_chest", TOTAL, Event::OpenChests, "OpenTotalChests", "ui/chest", "QUEST_TEXT_OPEN_1D_CHESTS",
     OPENED},
    {OpenChestType, "open_chest_type", TOTAL | CHEST, Event::OpenChests, "OpenTotalChests", "", "QUEST_TEXT_OPEN_1D_2S",
     OPENED, nullptr, nullptr, CountChests},
    {ObtainCardRarity, "obtain_card_rarity", TOTAL | RARITY, Event::CardObtain, "ObtainTotalCardRarity", "ui/cards",
     "QUEST_TEXT_OBTAIN_1D_2S_CARDS", DONE, nullptr, nullptr, CountCards},
    {FuseLevel, "fuse_level", TOTAL, Event::None, "CardTotalLevelUpgrades"},
    {FuseGroupLevel, "fuse_group_level", TOTAL, Event::None, "FuseTotalGroup"},
    {FuseRarityMax, "fuse_rarity_max", TOTAL | RARITY, Event::CardFuse, "TotalFuseMaxRarity", "ui/cards",
     "QUEST_TEXT_MAX_OUT_1D_2S_CARDS", DONE, IsCardMaxed, nullptr, CountMaxedCards},
    {Evolve, "evolve", TOTAL, Event::None, "QuestTotalEvolve"},
    {EvolveGroup, "evolve_group", TOTAL, Event::None, "QuestTotalEvolve"},
    {Battle, "battle", TOTAL, Event::BattleEnd, "FightTotalBattles", "ui/battle", "QUEST_TEXT_FIGHT_1D_BATTLES",
     FOUGHT},
    {BattleRaid, "battle_raid", TOTAL, Event::BattleEnd, "CompleteTotalRaidsBattles", "ui/battle",
     "QUEST_TEXT_FIGHT_1D_RAID_BATTLES", FOUGHT, IsRaid, HasRaids},
    {BattleRaidGrade, "battle_raid_grade", TOTAL | RAID_GRADE, Event::BattleEnd, "FightTotalGradedRaidBattles",
     "ui/battle", "QUEST_TEXT_FIGHT_1D_2S_RAID_BATTLES", FOUGHT, nullptr, HasRaids},
    {Revive, "revive", TOTAL, Event::None, "ReviveTotalHeroes"},
    {CompleteRaid, "complete_raid", TOTAL, Event::RaidComplete, "CompleteTotalRaids", "ui/map",
     "QUEST_TEXT_COMPLETE_1D_RAIDS", COMPLETED, nullptr, HasRaids},
    {CompleteRaidGrade, "complete_raid_grade", TOTAL | RAID_GRADE, Event::RaidComplete, "CompleteTotalGradedRaids",
     "ui/map", "QUEST_TEXT_COMPLETE_1D_2S_RAIDS", COMPLETED, nullptr, HasRaids},
    {CompleteRaidPerfect, "complete_raid_perfect", TOTAL, Event::RaidPerfect, "CompleteTotalPerfectRaids", "ui/star",
     "QUEST_TEXT_COMPLETE_1D_PERFECT_RAIDS", COMPLETED, nullptr, HasRaids},
    {CompleteCampaign, "complete_campaign", CAMPAIGN, Event::BattleWin, "CompleteCampaign", "ui/map",
     "QUEST_TEXT_COMPLETE_CAMPAIGN_1S", COMPLETED, IsEachStepDone, nullptr, CountCampaigns},
    {CompleteInvasion, "complete_invasion", TOTAL, Event::InvasionComplete, "CompleteTotalInvasions", "ui/map",
     "QUEST_TEXT_COMPLETE_1D_INVASIONS", COMPLETED},
    {UseCard, "use_card", TOTAL | CARD, Event::CardUse, "UseTotalCard", "", "QUEST_TEXT_{0}_1S_2D_TIMES",
     "QUEST_PROGRESS_1D_OF_2D_{2}"},
    {UseCardSingle, "uses_card_single", TOTAL | CARD | USES, Event::CardUse, "UseTotalCard", "",
     "QUEST_TEXT_{0}_1S_2D_3D_TIMES_SINGLE", DONE},
    {UseCardGroup, "use_card_group", TOTAL | CARD_GROUP, Event::CardUse, "UseTotalCardGroup", "",
     "QUEST_TEXT_{0}_{1}_1D_TIMES", DONE},
    {UseCardGroupSingle, "uses_card_group_single", TOTAL | CARD_GROUP | USES, Event::CardUse, "UseTotalCardGroup", "",
     "QUEST_TEXT_{0}_1D_{1}_IN_A_SINGLE_BATTLE_2D_TIMES", DONE},
    {Scavenge, "scavenge", TOTAL, Event::None, "ScavengeTotal"},
    {ClaimAttendancePerfect, "claim_attendance_perfect", 0, Event::AttendanceRewardClaimed, "ClaimAttendancePerfect",
     "ui/calendar", "QUEST_TEXT_CLAIM_ATTENDANCE", COMPLETED, IsEachStepDone},
    {LinkAccount, "link_account", 0, Event::AccountLink, "LinkAccount", "ui/portrait",
     "APP_UI_DASHBOARDFEATURES_LOGIN_TITLE", "APP_UI_AUTH_SELECTION_HELP", nullptr, nullptr, CountLogins},
    {SpringTrap, "spring_trap", TOTAL | CARD, Event::TrapSpring, "SpringTotalTraps", "",
     "QUEST_TEXT_CATCH_1D_ENEMIES_WITH_2S", DONE},
};
// A type without a row would make Of return the row of another type, so this stops the build
// instead.
static_assert(Engine::Enum::HasRowForEach(KINDS, &QuestKind::type));

}  // namespace

// There is no check of the range, so the type must be one of the enumerators. Kill has the value 0
// and gets the first row.
const QuestKind& QuestKind::Of(QuestTemplateType type) { return KINDS[static_cast<std::size_t>(type)]; }

// Compares the ids exactly, including case, and goes through the rows in turn. The result points
// into the constant table, so it stays valid and the caller must not free it.
const QuestKind* QuestKind::Find(std::string_view id) {
    const QuestKind* kind = std::ranges::find(KINDS, id, &QuestKind::id);
    return kind == std::end(KINDS) ? nullptr : kind;
}

}  // namespace Qarn
