#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Qarn {

// The types of quests. QuestKind.cpp says what each is about.
ENGINE_ENUM(QuestTemplateType, std::int32_t, Kill, KillCard, KillFaction, KillFactionCard, KillType, KillTypeCard, Mana,
            Win, WinRaid, WinRaidGrade, Heal, OpenChest, OpenChestType, ObtainCardRarity, FuseLevel, FuseGroupLevel,
            FuseRarityMax, Evolve, EvolveGroup, Battle, BattleRaid, BattleRaidGrade, Revive, CompleteRaid,
            CompleteRaidGrade, CompleteRaidPerfect, CompleteCampaign, CompleteInvasion, UseCard, UseCardSingle,
            UseCardGroup, UseCardGroupSingle, Scavenge, ClaimAttendancePerfect, LinkAccount, SpringTrap)

ENGINE_ENUM(QuestDifficulty, std::int32_t, BEGINNER, EASY, MEDIUM, HARD, EXPERT, NIGHTMARE, VIP)

}  // namespace Qarn
