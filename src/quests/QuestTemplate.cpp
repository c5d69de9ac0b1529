#include "quests/QuestTemplate.h"

#include "data/json/JsonFields.h"

namespace Qarn {

void QuestTemplate::Fields(JsonFields& f) {
    using enum QuestTemplateType;
    f("Type", type);
    if (HasTotal(type)) f("TotalBase", totalBase)("TotalRand", totalRand)("TotalRound", totalRound);

    switch (type) {
        case KillFaction:
            f("Factions", factions);
            break;
        case KillFactionCard:
            f("Factions", factions)("CardBaseIds", cardBaseIds);
            break;
        case KillType:
            f("UnitTypeKeys", unitTypeKeys)("MustBeKnown", mustBeKnown);
            break;
        case KillTypeCard:
            f("UnitTypeKeys", unitTypeKeys)("MustBeKnown", mustBeKnown)("CardBaseIds", cardBaseIds);
            break;
        case WinRaidGrade:
        case BattleRaidGrade:
        case CompleteRaidGrade:
            f("RaidGradeKeys", raidGradeKeys);
            break;
        case OpenChestType:
            f("ChestIds", chestIds);
            break;
        case ObtainCardRarity:
        case FuseRarityMax:
            f("CardRarities", cardRarities);
            break;
        case CompleteCampaign:
            f("Campaigns", campaigns);
            break;
        case KillCard:
        case UseCard:
        case UseCardSingle:
            f("CardBaseIds", cardBaseIds);
            break;
        case UseCardGroup:
        case UseCardGroupSingle:
            f("CardGroups", cardGroups);
            break;
        default:
            break;
    }
    const bool hasUses = type == UseCardSingle || type == UseCardGroupSingle;
    if (hasUses) f("UsesBase", usesBase)("UsesRand", usesRand)("UsesRound", usesRound);
}

}  // namespace Qarn
