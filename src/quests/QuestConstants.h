#pragma once

#include <string_view>

namespace Qarn::Constants {

// Keywords of the kinds of quests.
namespace QuestId {

inline constexpr std::string_view KILL = "kill";
inline constexpr std::string_view KILL_CARD = "kill_card";
inline constexpr std::string_view KILL_FACTION = "kill_faction";
inline constexpr std::string_view KILL_FACTION_CARD = "kill_faction_card";
inline constexpr std::string_view KILL_TYPE = "kill_type";
inline constexpr std::string_view KILL_TYPE_CARD = "kill_type_card";
inline constexpr std::string_view MANA = "mana";
inline constexpr std::string_view WIN = "win";
inline constexpr std::string_view WIN_RAID = "win_raid";
inline constexpr std::string_view WIN_RAID_GRADE = "win_raid_grade";
inline constexpr std::string_view HEAL = "heal";
inline constexpr std::string_view OPEN_CHEST = "open_chest";
inline constexpr std::string_view OPEN_CHEST_TYPE = "open_chest_type";
inline constexpr std::string_view OBTAIN_CARD_RARITY = "obtain_card_rarity";
inline constexpr std::string_view FUSE_LEVEL = "fuse_level";
inline constexpr std::string_view FUSE_GROUP_LEVEL = "fuse_group_level";
inline constexpr std::string_view FUSE_MAX_RARITY = "fuse_rarity_max";
inline constexpr std::string_view EVOLVE = "evolve";
inline constexpr std::string_view EVOLVE_GROUP = "evolve_group";
inline constexpr std::string_view BATTLE = "battle";
inline constexpr std::string_view BATTLE_RAID = "battle_raid";
inline constexpr std::string_view BATTLE_RAID_GRADE = "battle_raid_grade";
inline constexpr std::string_view REVIVE = "revive";
inline constexpr std::string_view COMPLETE_RAID = "complete_raid";
inline constexpr std::string_view COMPLETE_RAID_GRADE = "complete_raid_grade";
inline constexpr std::string_view COMPLETE_RAID_PERFECT = "complete_raid_perfect";
inline constexpr std::string_view COMPLETE_CAMPAIGN = "complete_campaign";
inline constexpr std::string_view COMPLETE_INVASION = "complete_invasion";
inline constexpr std::string_view USE_CARD = "use_card";
inline constexpr std::string_view USE_CARD_SINGLE = "uses_card_single";
inline constexpr std::string_view USE_CARD_GROUP = "use_card_group";
inline constexpr std::string_view USE_CARD_GROUP_SINGLE = "uses_card_group_single";
inline constexpr std::string_view SCAVENGE = "scavenge";
inline constexpr std::string_view CLAIM_ATTENDANCE_PERFECT = "claim_attendance_perfect";
inline constexpr std::string_view LINK_ACCOUNT = "link_account";

}  // namespace QuestId

namespace QuestSlotKeys {

inline constexpr std::string_view BEGINNER = "easy1";
inline constexpr std::string_view EASY = "easy2";
inline constexpr std::string_view MEDIUM = "easy3";
inline constexpr std::string_view HARD = "medium1";
inline constexpr std::string_view EXPERT = "medium2";
inline constexpr std::string_view NIGHTMARE = "hard2";
inline constexpr std::string_view VIP = "vip1";

}  // namespace QuestSlotKeys

namespace Missions {

inline constexpr int MAX_OUTCOME = 100;

}  // namespace Missions

}  // namespace Qarn::Constants
