#include "quests/Quest.h"

#include <algorithm>
#include <iterator>

#include "data/json/JsonFields.h"
#include "framework/Logging.h"
#include "quests/QuestConstants.h"

namespace Qarn {

namespace {

namespace QuestId = Constants::QuestId;

// In the order of QuestTemplateType.
constexpr std::string_view IDS[] = {
    QuestId::KILL,
    QuestId::KILL_CARD,
    QuestId::KILL_FACTION,
    QuestId::KILL_FACTION_CARD,
    QuestId::KILL_TYPE,
    QuestId::KILL_TYPE_CARD,
    QuestId::MANA,
    QuestId::WIN,
    QuestId::WIN_RAID,
    QuestId::WIN_RAID_GRADE,
    QuestId::HEAL,
    QuestId::OPEN_CHEST,
    QuestId::OPEN_CHEST_TYPE,
    QuestId::OBTAIN_CARD_RARITY,
    QuestId::FUSE_LEVEL,
    QuestId::FUSE_GROUP_LEVEL,
    QuestId::FUSE_MAX_RARITY,
    QuestId::EVOLVE,
    QuestId::EVOLVE_GROUP,
    QuestId::BATTLE,
    QuestId::BATTLE_RAID,
    QuestId::BATTLE_RAID_GRADE,
    QuestId::REVIVE,
    QuestId::COMPLETE_RAID,
    QuestId::COMPLETE_RAID_GRADE,
    QuestId::COMPLETE_RAID_PERFECT,
    QuestId::COMPLETE_CAMPAIGN,
    QuestId::COMPLETE_INVASION,
    QuestId::USE_CARD,
    QuestId::USE_CARD_SINGLE,
    QuestId::USE_CARD_GROUP,
    QuestId::USE_CARD_GROUP_SINGLE,
    QuestId::SCAVENGE,
    QuestId::CLAIM_ATTENDANCE_PERFECT,
    QuestId::LINK_ACCOUNT,
};
static_assert(std::size(IDS) == static_cast<std::size_t>(QuestTemplateType::LinkAccount) + 1);

}  // namespace

std::unique_ptr<Quest> Quest::CreateFromJson(const Json& json) {
    std::string id;
    JSONObjectUtils::GetField(json, id, "Id");
    const auto* found = std::ranges::find(IDS, id);
    if (found == std::end(IDS)) {
        Brimwick::Logging::LogErrorFormat("Quest id {0} is not supported by quest factory.", id);
        return nullptr;
    }
    auto quest = std::make_unique<Quest>(static_cast<QuestTemplateType>(found - IDS));
    quest->Load(json);
    return quest;
}

std::string_view Quest::Id() const { return IDS[static_cast<std::size_t>(type)]; }

void Quest::Fields(JsonFields& f) {
    using enum QuestTemplateType;
    if (!f.IsLoading()) {
        std::string id(Id());
        f("Id", id);
    }
    if (HasTotal(type)) f("Count", count)("Total", total);

    switch (type) {
        case KillCard:
        case UseCard:
            f("CardBaseId", cardBaseId);
            break;
        case KillFaction:
            f("Faction", faction);
            break;
        case KillFactionCard:
            f("Faction", faction)("CardBaseId", cardBaseId);
            break;
        case KillType:
            f("UnitTypeKey", unitTypeKey);
            break;
        case KillTypeCard:
            f("UnitTypeKey", unitTypeKey)("CardBaseId", cardBaseId);
            break;
        case WinRaidGrade:
        case BattleRaidGrade:
        case CompleteRaidGrade:
            f("RaidGradeKey", raidGradeKey);
            break;
        case ObtainCardRarity:
        case FuseRarityMax:
            f("CardRarity", rarity);
            break;
        case OpenChestType:
            f("ChestId", chestId);
            break;
        case UseCardSingle:
            f("CardBaseId", cardBaseId)("UsesCount", usesCount);
            break;
        case UseCardGroup:
            f("CardGroup", cardGroup);
            break;
        case UseCardGroupSingle:
            f("CardGroup", cardGroup)("UsesCount", usesCount);
            break;
        case CompleteCampaign:
            f("CampaignId", campaignId);
            break;
        default:
            break;
    }
    if (!HasTotal(type)) f("Complete", isFlagSet);
}

}  // namespace Qarn
