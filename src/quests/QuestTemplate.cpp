#include "quests/QuestTemplate.h"

#include <algorithm>
#include <optional>

#include "combat/units/UnitType.h"
#include "data/json/JsonFields.h"
#include "quests/Quest.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"
#include "shell/utils/RandomUtils.h"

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

namespace {

// Draws one of the items for which `isPossible` is true. Returns false if there is none.
template <class T>
bool Draw(T& subject, const std::vector<T>& items, auto&& isPossible) {
    std::vector<const T*> possible;
    for (const T& item : items) {
        if (isPossible(item)) possible.push_back(&item);
    }
    if (possible.empty()) return false;
    subject = *possible[RandomUtils::RandomNonNegativeInt(static_cast<std::int32_t>(possible.size()))];
    return true;
}
template <class T>
bool Draw(T& subject, const std::vector<T>& items) {
    return Draw(subject, items, [](const T&) { return true; });
}

std::int32_t DrawNumber(std::int32_t fixed, std::int32_t random, std::int32_t round) {
    const std::int32_t number = fixed + (random >= 1 ? RandomUtils::RandomNonNegativeInt(random + 1) : 0);
    return round > 1 ? number / round * round : number;
}

// How often the player can use the subject of the quest in a battle.
std::int32_t CountUses(const FuseEvolveCardSaveData& cards, const Quest& quest) {
    std::int32_t uses = 0;
    for (const auto& [ident, lump] : cards.GetAllLumps()) {
        const bool isSubject = quest.type == QuestTemplateType::UseCardSingle
                                   ? ident.baseId == quest.cardBaseId
                                   : lump.GetCard().CardDescriptor().base.group == quest.cardGroup;
        if (isSubject) uses += lump.GetCard().TypeObject().CastingCount();
    }
    return uses;
}

}  // namespace

std::unique_ptr<Quest> QuestTemplate::CreateQuest() const {
    using enum QuestTemplateType;
    // Milestones are also created while the save is loaded. Then the player counts as having nothing.
    PlayerSaveData* save = GameManager::PlayerSave();
    static const FuseEvolveCardSaveData NoCards([] {});
    static const BestiaryProgress NoEnemies;
    const FuseEvolveCardSaveData& cards = save ? save->GetFuseEvolveCardSaveData() : NoCards;
    const BestiaryProgress& bestiary = save ? save->GetBestiaryProgress() : NoEnemies;
    auto quest = std::make_unique<Quest>(type);

    const auto drawCard = [&] {
        return Draw(quest->cardBaseId, cardBaseIds, [&](CardBaseId id) { return cards.ContainsCardBase(id); });
    };
    const auto drawGroup = [&] {
        return Draw(quest->cardGroup, cardGroups, [&](CardGroup group) { return cards.ContainsCardGroup(group); });
    };
    const auto drawFaction = [&] {
        return Draw(quest->faction, factions, [&](FactionType faction) { return bestiary.IsFactionKnown(faction); });
    };
    const auto drawUnitType = [&] {
        return Draw(quest->unitTypeKey, unitTypeKeys, [&](const std::string& key) {
            return (!mustBeKnown || bestiary.IsEnemyKnown(key)) && UnitType::HasBestiaryUnitType(key);
        });
    };
    const auto drawUses = [&] {
        // In this pair, unlike in that of the total, usesRand is the fixed part.
        const std::int32_t uses = DrawNumber(usesRand, usesBase, usesRound);
        quest->usesCount = std::min(uses, CountUses(cards, *quest));
        return uses >= 1;
    };
    const auto drawSubject = [&] {
        switch (type) {
            case Heal:
                return cards.ContainsCardBase(CardBaseId::UNIT_HEALER) ||
                       cards.ContainsCardBase(CardBaseId::SPELL_HEALSPRING);
            case KillCard:
            case UseCard:
                return drawCard();
            case KillFaction:
                return drawFaction();
            case KillFactionCard:
                return drawFaction() && drawCard();
            case KillType:
                return drawUnitType();
            case KillTypeCard:
                return drawUnitType() && drawCard();
            case WinRaidGrade:
            case BattleRaidGrade:
            case CompleteRaidGrade:
                return Draw(quest->raidGradeKey, raidGradeKeys);
            case ObtainCardRarity:
            case FuseRarityMax:
                return Draw(quest->rarity, cardRarities);
            case OpenChestType:
                return Draw(quest->chestId, chestIds);
            case CompleteCampaign:
                return Draw(quest->campaignId, campaigns);
            case UseCardSingle:
                return drawCard() && drawUses();
            case UseCardGroup:
                return drawGroup();
            case UseCardGroupSingle:
                return drawGroup() && drawUses();
            case FuseLevel:
            case FuseGroupLevel:
            case Evolve:
            case EvolveGroup:
            case Revive:
            case Scavenge:
                return false;  // only in old saves
            default:
                return true;
        }
    };
    if (!drawSubject()) return nullptr;
    if (HasTotal(type)) quest->total = DrawNumber(totalBase, totalRand, totalRound);
    return quest;
}

}  // namespace Qarn
