/*
 * Holds the fixed numbers and keywords of clan quests, and the mark for clan messages of which
 * none has been seen. The values are constants in nested namespaces, so that short names such as
 * KILL or BLANK don't spread through the program. Units differ between the numbers, so check them
 * before calculating with two of them.
 */
#pragma once

#include <cstdint>
#include <string_view>

namespace Qarn::Constants {

namespace ClanQuests {

// Two and a half hours.
inline constexpr int BATTLE_TICKET_RECHARGE_SECONDS = 9000;
inline constexpr int DEFAULT_CLAN_ARENA_COUNT = 3;
inline constexpr int CLAN_QUEST_ENERGY_COST = 1;
// Half an hour: 1800 seconds times 1,000,000,000. This doesn't fit into 32 bits, hence the wider
// type, and it must be divided before it is compared with a time in seconds.
inline constexpr std::int64_t SHIFT_PERIOD = 1800000000000;  // nanoseconds
inline constexpr int CLAN_ARENA_REFRESHES_BASE_COUNT = 1;
inline constexpr int CLAN_ARENA_REFRESH_COST = 50;

// Keywords of the kinds of tasks in the setup file.
namespace SetupQuestHandlerName {

// These must match the file letter for letter. Apart from this one, a keyword is made of an
// action, such as Kill, KillFaction, Mana or UseCard, and perhaps a word that narrows it down:
// Group, Domain, Rarity, Base or Card.
inline constexpr std::string_view BLANK = "Blank";
inline constexpr std::string_view KILL = "Kill";
inline constexpr std::string_view KILL_GROUP = "KillGroup";
inline constexpr std::string_view KILL_DOMAIN = "KillDomain";
inline constexpr std::string_view KILL_RARITY = "KillRarity";
inline constexpr std::string_view KILL_BASE = "KillBase";
inline constexpr std::string_view KILL_CARD = "KillCard";
inline constexpr std::string_view KILL_FACTION = "KillFaction";
inline constexpr std::string_view KILL_FACTION_GROUP = "KillFactionGroup";
inline constexpr std::string_view KILL_FACTION_DOMAIN = "KillFactionDomain";
inline constexpr std::string_view KILL_FACTION_RARITY = "KillFactionRarity";
inline constexpr std::string_view KILL_FACTION_BASE = "KillFactionBase";
inline constexpr std::string_view KILL_FACTION_CARD = "KillFactionCard";
inline constexpr std::string_view KILL_UNIT = "KillUnit";
inline constexpr std::string_view KILL_UNIT_GROUP = "KillUnitGroup";
inline constexpr std::string_view KILL_UNIT_DOMAIN = "KillUnitDomain";
inline constexpr std::string_view KILL_UNIT_RARITY = "KillUnitRarity";
inline constexpr std::string_view KILL_UNIT_BASE = "KillUnitBase";
inline constexpr std::string_view KILL_UNIT_CARD = "KillUnitCard";
inline constexpr std::string_view MANA = "Mana";
inline constexpr std::string_view MANA_GROUP = "ManaGroup";
inline constexpr std::string_view MANA_DOMAIN = "ManaDomain";
inline constexpr std::string_view MANA_RARITY = "ManaRarity";
inline constexpr std::string_view MANA_BASE = "ManaBase";
inline constexpr std::string_view MANA_CARD = "ManaCard";
// The one action here that has no keyword ending in Group.
inline constexpr std::string_view UPGRADE_TOWER = "UpgradeTower";
inline constexpr std::string_view UPGRADE_TOWER_DOMAIN = "UpgradeTowerDomain";
inline constexpr std::string_view UPGRADE_TOWER_RARITY = "UpgradeTowerRarity";
inline constexpr std::string_view UPGRADE_TOWER_BASE = "UpgradeTowerBase";
inline constexpr std::string_view UPGRADE_TOWER_CARD = "UpgradeTowerCard";
inline constexpr std::string_view USE_CARD = "UseCard";
inline constexpr std::string_view USE_CARD_GROUP = "UseCardGroup";
inline constexpr std::string_view USE_CARD_DOMAIN = "UseCardDomain";
inline constexpr std::string_view USE_CARD_RARITY = "UseCardRarity";
inline constexpr std::string_view USE_CARD_BASE = "UseCardBase";
// The action UseCard, narrowed down by Card; the doubled word is no slip.
inline constexpr std::string_view USE_CARD_CARD = "UseCardCard";

}  // namespace SetupQuestHandlerName

}  // namespace ClanQuests

namespace Clans {

// Must differ from 0 and from real times. ClanManager.cpp takes 0 in the save for a player who
// hasn't been in a clan yet, and writes this value when a player enters one.
inline constexpr int NO_LAST_SEEN_MESSAGE = -1;

}  // namespace Clans

}  // namespace Qarn::Constants
