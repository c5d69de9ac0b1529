#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "cards/Card.h"

namespace Qarn {

// Creates cards that nobody owns, to show them or to fight with them.
class CardsGenerator {
public:
    // Returns null if there is no such card.
    static std::unique_ptr<Card> GenerateCard(CardBaseId baseId, CardRarity rarity, std::int32_t rank,
                                              std::int32_t level, std::int32_t dups);
    // Returns new cards: either one for each rarity at which a card exists, or one with a random rarity.
    static std::vector<Card> GenerateCardsByIds(const std::vector<CardBaseId>& ids, bool allRarities);
    // These return new cards at each of their rarities.
    static std::vector<Card> GenerateAllCardsByGroup(CardGroup group);
    static std::vector<Card> GenerateAllCards();
    // Returns at most `count` different cards, each with a random rarity.
    static std::vector<Card> GenerateRandomCards(CardGroup group, std::int32_t count);

    // Returns the placeholder for a slot without a card.
    static const Card& GetEmptyCard();
};

}  // namespace Qarn
