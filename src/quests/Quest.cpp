#include "quests/Quest.h"

#include "data/json/JsonFields.h"
#include "framework/Logging.h"

namespace Qarn {

std::unique_ptr<Quest> Quest::CreateFromJson(const Json& json) {
    std::string id;
    JSONObjectUtils::GetField(json, id, "Id");
    const QuestKind* kind = QuestKind::Find(id);
    if (!kind) {
        Brimwick::Logging::LogErrorFormat("Quest id {0} is not supported by quest factory.", id);
        return nullptr;
    }
    auto quest = std::make_unique<Quest>(kind->type);
    quest->Load(json);
    return quest;
}

void Quest::Fields(JsonFields& f) {
    const QuestKind& kind = Kind();
    if (!f.IsLoading()) {
        std::string id(kind.id);
        f("Id", id);
    }
    if (kind.Has(QuestKind::TOTAL)) f("Count", count)("Total", total);
    if (kind.Has(QuestKind::FACTION)) f("Faction", faction);
    if (kind.Has(QuestKind::UNIT_TYPE)) f("UnitTypeKey", unitTypeKey);
    if (kind.Has(QuestKind::CARD)) f("CardBaseId", cardBaseId);
    if (kind.Has(QuestKind::CARD_GROUP)) f("CardGroup", cardGroup);
    if (kind.Has(QuestKind::RAID_GRADE)) f("RaidGradeKey", raidGradeKey);
    if (kind.Has(QuestKind::RARITY)) f("CardRarity", rarity);
    if (kind.Has(QuestKind::CHEST)) f("ChestId", chestId);
    if (kind.Has(QuestKind::CAMPAIGN)) f("CampaignId", campaignId);
    if (kind.Has(QuestKind::USES)) f("UsesCount", usesCount);
    if (!kind.Has(QuestKind::TOTAL)) f("Complete", isFlagSet);
}

}  // namespace Qarn
