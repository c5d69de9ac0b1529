/*
 * Turns a configured template into a concrete quest. The template's type selects a QuestKind,
 * which decides both the fields that are stored in JSON and the subjects that are drawn.
 * CreateQuest first asks whether the kind is possible, then draws the subjects from what the
 * player owns or has met, and last the numbers. Whenever a step finds nothing suitable, the result
 * is null.
 */
#include "quests/QuestTemplate.h"

#include <algorithm>
#include <optional>

#include "combat/units/UnitType.h"
#include "data/json/JsonFields.h"
#include "quests/Quest.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/utils/RandomUtils.h"

namespace Qarn {

void QuestTemplate::Fields(JsonFields& f) {
    // The type must come first: when loading, the kind that selects all other fields depends on
    // it.
    f("Type", type);
    const QuestKind& kind = QuestKind::Of(type);
    if (kind.Has(QuestKind::TOTAL)) f("TotalBase", totalBase)("TotalRand", totalRand)("TotalRound", totalRound);
    if (kind.Has(QuestKind::FACTION)) f("Factions", factions);
    if (kind.Has(QuestKind::UNIT_TYPE)) f("UnitTypeKeys", unitTypeKeys)("MustBeKnown", mustBeKnown);
    if (kind.Has(QuestKind::CARD)) f("CardBaseIds", cardBaseIds);
    if (kind.Has(QuestKind::CARD_GROUP)) f("CardGroups", cardGroups);
    if (kind.Has(QuestKind::RAID_GRADE)) f("RaidGradeKeys", raidGradeKeys);
    if (kind.Has(QuestKind::RARITY)) f("CardRarities", cardRarities);
    if (kind.Has(QuestKind::CHEST)) f("ChestIds", chestIds);
    if (kind.Has(QuestKind::CAMPAIGN)) f("Campaigns", campaigns);
    if (kind.Has(QuestKind::USES)) f("UsesBase", usesBase)("UsesRand", usesRand)("UsesRound", usesRound);
}

namespace {

// Draws one of the items for which `isPossible` is true. Returns false if there is none.
template <class T>
bool Draw(T& subject, const std::vector<T>& items, auto&& isPossible) {
    // Holds pointers into items, which must not change during the draw. An item that is listed
    // twice also gets two entries, and so a greater chance.
    std::vector<const T*> possible;
    for (const T& item : items) {
        if (isPossible(item)) possible.push_back(&item);
    }
    if (possible.empty()) return false;
    subject = *possible[RandomUtils::RandomNonNegativeInt(static_cast<std::int32_t>(possible.size()))];
    return true;
}

// The random part includes its upper end: 10 plus up to 7 gives 10 to 17, and with a round of 5,
// 13 becomes 10 and 17 becomes 15. Rounding can go below the fixed part. A round of 0 or 1 changes
// nothing, which also avoids a division by zero.
std::int32_t DrawNumber(std::int32_t fixed, std::int32_t random, std::int32_t round) {
    const std::int32_t number = fixed + (random >= 1 ? RandomUtils::RandomNonNegativeInt(random + 1) : 0);
    return round > 1 ? number / round * round : number;
}

// How often the player can use the subject of the quest in a battle.
std::int32_t CountUses(const FuseEvolveCardSaveData& cards, const Quest& quest) {
    // Adds up the casting counts of all matching cards: two that can be cast 2 and 3 times give 5.
    // The subject must have been drawn before.
    std::int32_t uses = 0;
    for (const auto& [ident, lump] : cards.GetAllLumps()) {
        const bool isSubject = quest.Kind().Has(QuestKind::CARD)
                                   ? ident.baseId == quest.cardBaseId
                                   : lump.GetCard().CardDescriptor().base.group == quest.cardGroup;
        if (isSubject) uses += lump.GetCard().TypeObject().CastingCount();
    }
    return uses;
}

}  // namespace

std::unique_ptr<Quest> QuestTemplate::CreateQuest() const {
    const FuseEvolveCardSaveData& cards = SavedCards();
    const BestiaryProgress& bestiary = PlayerSave().GetBestiaryProgress();
    const QuestKind& kind = QuestKind::Of(type);
    const bool isPossible = kind.event != QuestEvent::None && (!kind.isPossible || kind.isPossible(cards));
    if (!isPossible) return nullptr;

    auto quest = std::make_unique<Quest>(type);
    // A field that the kind lacks counts as a success, so the chain below goes on to the next one.
    const auto draw = [&](QuestKind::Field field, auto& subject, const auto& items, auto&& isPossible) {
        return !kind.Has(field) || Draw(subject, items, isPossible);
    };
    const auto always = [](const auto&) { return true; };
    const bool hasSubjects =
        draw(QuestKind::FACTION, quest->faction, factions, [&](auto id) { return bestiary.IsFactionKnown(id); }) &&
        draw(QuestKind::UNIT_TYPE, quest->unitTypeKey, unitTypeKeys,
             [&](const std::string& key) {
                 // Keys without a bestiary unit are left out even if mustBeKnown is off.
                 return (!mustBeKnown || bestiary.IsEnemyKnown(key)) && UnitType::HasBestiaryUnitType(key);
             }) &&
        draw(QuestKind::CARD, quest->cardBaseId, cardBaseIds, [&](auto id) { return cards.ContainsCardBase(id); }) &&
        draw(QuestKind::CARD_GROUP, quest->cardGroup, cardGroups,
             [&](auto group) { return cards.ContainsCardGroup(group); }) &&
        draw(QuestKind::RAID_GRADE, quest->raidGradeKey, raidGradeKeys, always) &&
        draw(QuestKind::RARITY, quest->rarity, cardRarities, always) &&
        draw(QuestKind::CHEST, quest->chestId, chestIds, always) &&
        draw(QuestKind::CAMPAIGN, quest->campaignId, campaigns, always);
    if (!hasSubjects) return nullptr;

    if (kind.Has(QuestKind::USES)) {
        // In this pair, unlike in that of the total, usesRand is the fixed part.
        const std::int32_t uses = DrawNumber(usesRand, usesBase, usesRound);
        if (uses < 1) return nullptr;
        // Asks for no more than the player's cards allow: if 5 is drawn but they can be used 3
        // times, it becomes 3.
        quest->usesCount = std::min(uses, CountUses(cards, *quest));
    }
    if (kind.Has(QuestKind::TOTAL)) quest->total = DrawNumber(totalBase, totalRand, totalRound);
    return quest;
}

}  // namespace Qarn
