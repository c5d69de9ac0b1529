#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The kinds of quests.
ENGINE_ENUM(QuestTemplateType, std::int32_t, Kill, KillCard, KillFaction, KillFactionCard, KillType, KillTypeCard, Mana,
            Win, WinRaid, WinRaidGrade, Heal, OpenChest, OpenChestType, ObtainCardRarity, FuseLevel, FuseGroupLevel,
            FuseRarityMax, Evolve, EvolveGroup, Battle, BattleRaid, BattleRaidGrade, Revive, CompleteRaid,
            CompleteRaidGrade, CompleteRaidPerfect, CompleteCampaign, CompleteInvasion, UseCard, UseCardSingle,
            UseCardGroup, UseCardGroupSingle, Scavenge, ClaimAttendancePerfect, LinkAccount)

// Whether quests of a type count something. The others are completed by a single event.
constexpr bool HasTotal(QuestTemplateType type) {
    using enum QuestTemplateType;
    return type != CompleteCampaign && type != ClaimAttendancePerfect && type != LinkAccount;
}

ENGINE_ENUM(QuestDifficulty, std::int32_t, BEGINNER, EASY, MEDIUM, HARD, EXPERT, NIGHTMARE, VIP)

}  // namespace Qarn
