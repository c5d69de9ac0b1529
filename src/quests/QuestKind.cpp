#include "quests/QuestKind.h"

#include <algorithm>
#include <cstddef>
#include <iterator>

#include "engine/base/EnumRows.h"
#include "save/FuseEvolveCardSaveData.h"

namespace Qarn {

namespace {

using Cards = FuseEvolveCardSaveData;

bool HasHealer(const Cards& cards) {
    return cards.ContainsCardBase(CardBaseId::UNIT_HEALER) || cards.ContainsCardBase(CardBaseId::SPELL_HEALSPRING);
}
// For types that only occur in old saves.
bool Never(const Cards&) { return false; }

using enum QuestTemplateType;
using enum QuestKind::Field;

constexpr QuestKind KINDS[] = {
    {Kill, "kill", TOTAL},
    {KillCard, "kill_card", TOTAL | CARD},
    {KillFaction, "kill_faction", TOTAL | FACTION},
    {KillFactionCard, "kill_faction_card", TOTAL | FACTION | CARD},
    {KillType, "kill_type", TOTAL | UNIT_TYPE},
    {KillTypeCard, "kill_type_card", TOTAL | UNIT_TYPE | CARD},
    {Mana, "mana", TOTAL},
    {Win, "win", TOTAL},
    {WinRaid, "win_raid", TOTAL},
    {WinRaidGrade, "win_raid_grade", TOTAL | RAID_GRADE},
    {Heal, "heal", TOTAL, HasHealer},
    {OpenChest, "open_chest", TOTAL},
    {OpenChestType, "open_chest_type", TOTAL | CHEST},
    {ObtainCardRarity, "obtain_card_rarity", TOTAL | RARITY},
    {FuseLevel, "fuse_level", TOTAL, Never},
    {FuseGroupLevel, "fuse_group_level", TOTAL, Never},
    {FuseRarityMax, "fuse_rarity_max", TOTAL | RARITY},
    {Evolve, "evolve", TOTAL, Never},
    {EvolveGroup, "evolve_group", TOTAL, Never},
    {Battle, "battle", TOTAL},
    {BattleRaid, "battle_raid", TOTAL},
    {BattleRaidGrade, "battle_raid_grade", TOTAL | RAID_GRADE},
    {Revive, "revive", TOTAL, Never},
    {CompleteRaid, "complete_raid", TOTAL},
    {CompleteRaidGrade, "complete_raid_grade", TOTAL | RAID_GRADE},
    {CompleteRaidPerfect, "complete_raid_perfect", TOTAL},
    {CompleteCampaign, "complete_campaign", CAMPAIGN},
    {CompleteInvasion, "complete_invasion", TOTAL},
    {UseCard, "use_card", TOTAL | CARD},
    {UseCardSingle, "uses_card_single", TOTAL | CARD | USES},
    {UseCardGroup, "use_card_group", TOTAL | CARD_GROUP},
    {UseCardGroupSingle, "uses_card_group_single", TOTAL | CARD_GROUP | USES},
    {Scavenge, "scavenge", TOTAL, Never},
    {ClaimAttendancePerfect, "claim_attendance_perfect"},
    {LinkAccount, "link_account"},
};
static_assert(Engine::Enum::HasRowForEach(KINDS, &QuestKind::type));

}  // namespace

const QuestKind& QuestKind::Of(QuestTemplateType type) { return KINDS[static_cast<std::size_t>(type)]; }

const QuestKind* QuestKind::Find(std::string_view id) {
    const QuestKind* kind = std::ranges::find(KINDS, id, &QuestKind::id);
    return kind == std::end(KINDS) ? nullptr : kind;
}

}  // namespace Qarn
