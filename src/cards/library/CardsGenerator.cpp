/*
 * Builds card objects from the descriptors in the card library. The functions for a group, for all
 * groups and for a random choice only collect base ids and hand them to GenerateCardsByIds, which
 * looks up the rarities and makes the cards. A single card with a given rank and level goes
 * through Card::GetCard instead. The empty card is built once and shared.
 */
#include "cards/library/CardsGenerator.h"

#include "cards/library/FuseEvolveCardLibrary.h"
#include "framework/RandomPickup.h"
#include "shell/Game.h"
#include "shell/utils/RandomUtils.h"

namespace Qarn {

namespace {

struct EmptyCardType final : ICardTypeObject {
    CommonCardTypeData commonData;

    const CommonCardTypeData& CommonData() const override { return commonData; }
};

FuseEvolveCardBaseDescriptor EmptyCardBase() {
    FuseEvolveCardBaseDescriptor base;
    base.title = "CARD_AVATARVIEW_NOCARD_TITLE";
    base.info = "CARD_AVATARVIEW_NOCARD_TEXT";
    base.cardSpriteFrameName = "nocard";
    return base;
}

}  // namespace

std::unique_ptr<Card> CardsGenerator::GenerateCard(CardBaseId baseId, CardRarity rarity, std::int32_t rank,
                                                   std::int32_t level, std::int32_t dups) {
    return Card::GetCard(CardLibrary(), {baseId, rarity}, rank, level, dups);
}

std::vector<Card> CardsGenerator::GenerateCardsByIds(const std::vector<CardBaseId>& ids, bool allRarities) {
    std::vector<Card> cards;
    for (const CardBaseId id : ids) {
        std::vector<CardRarity> rarities = CardLibrary().GetCardRarities(id);
        // An id that the library lacks has no rarities. The check keeps the random pick off an
        // empty list, and such an id then adds no card.
        if (!allRarities && !rarities.empty()) {
            rarities = {rarities[RandomUtils::RandomNonNegativeInt(static_cast<std::int32_t>(rarities.size()))]};
        }
        // The rarities come from the same library, so each pair has a descriptor and the pointer
        // isn't null here.
        for (const CardRarity rarity : rarities) cards.emplace_back(*CardLibrary().GetCardDescriptor({id, rarity}));
    }
    return cards;
}

std::vector<Card> CardsGenerator::GenerateAllCardsByGroup(CardGroup group) {
    return GenerateCardsByIds(CardLibrary().GetCardBaseIds(group), true);
}

std::vector<Card> CardsGenerator::GenerateAllCards() {
    std::vector<CardBaseId> ids;
    for (const CardGroup group : Engine::Enum::Values<CardGroup>()) {
        const std::vector<CardBaseId> ofGroup = CardLibrary().GetCardBaseIds(group);
        ids.insert(ids.end(), ofGroup.begin(), ofGroup.end());
    }
    return GenerateCardsByIds(ids, true);
}

// The sample is drawn from base ids, before the rarities are picked, so a card that exists at many
// rarities gets no extra chances.
std::vector<Card> CardsGenerator::GenerateRandomCards(CardGroup group, std::int32_t count) {
    return GenerateCardsByIds(Brimwick::RandomPickup::SelectionSampling(CardLibrary().GetCardBaseIds(group), count),
                              false);
}

const Card& CardsGenerator::GetEmptyCard() {
    // The descriptor keeps a reference to the base, so the base has to be static as well and come
    // first.
    static const FuseEvolveCardBaseDescriptor base = EmptyCardBase();
    static const FuseEvolveCardDescriptor descriptor{base, CardRarity::UNDEFINED, nullptr, {}};
    static const Card card(descriptor, std::make_unique<EmptyCardType>());
    return card;
}

}  // namespace Qarn
