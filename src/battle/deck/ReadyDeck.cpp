#include "battle/deck/ReadyDeck.h"

#include "cards/library/FuseEvolveCardLibrary.h"
#include "levels/locations/TestBattleLocation.h"
#include "shell/GameManager.h"

namespace Qarn {

std::vector<Card> ReadyDeckFor(std::int32_t difficultyRating) {
    constexpr std::int32_t LastRank = 3;
    const std::int32_t score = difficultyRating / TestBattleLocation::DeckSizeFor(difficultyRating);
    const FuseEvolveCardLibrary& library = *GameManager::Instance()->FuseEvolveCardLibrary();
    std::vector<Card> deck;
    for (const CardGroup group : {CardGroup::TOWER, CardGroup::UNIT, CardGroup::SPELL}) {
        for (const CardBaseId id : library.GetCardBaseIds(group)) {
            Card& card = deck.emplace_back(*Card::GetCard(library, {id, library.GetCardRarities(id).front()}));
            while (card.Score() < score && !card.IsMaxed() && card.Rank() <= LastRank) {
                const bool hasNextLevel = card.IsFusePossible();
                card.SetLevel(hasNextLevel ? card.Level() + 1 : Card::MINIMUM_LEVEL);
                if (!hasNextLevel) card.SetRank(card.Rank() + 1);
            }
        }
    }
    return deck;
}

}  // namespace Qarn
