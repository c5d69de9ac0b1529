/*
 * Enlarges the player's collection with copies of the library's cards, each under a new base id,
 * until it holds the wanted number.
 */
#include "gallery/ManyCards.h"

#include <deque>
#include <vector>

#include "cards/library/FuseEvolveCardLibrary.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"

namespace Gallery {

using namespace Qarn;

void AddManyCards(std::size_t count) {
    // The player's cards refer to them.
    static std::deque<FuseEvolveCardBaseDescriptor> bases;
    // A deque keeps its elements in place when it grows at the end, so pointers and references to
    // earlier copies remain valid.
    static std::deque<FuseEvolveCardDescriptor> cards;
    const FuseEvolveCardLibrary& library = CardLibrary();
    std::vector<const FuseEvolveCardDescriptor*> originals;
    for (const CardGroup group : {CardGroup::TOWER, CardGroup::UNIT, CardGroup::SPELL}) {
        for (const CardBaseId id : library.GetCardBaseIds(group)) {
            originals.push_back(library.GetCardDescriptor({id, library.GetCardRarities(id).front()}));
        }
    }
    FuseEvolveCardSaveData& save = SavedCards();
    for (std::size_t i = 0; save.GetAllCards().size() < count; ++i) {
        constexpr std::size_t FirstUnusedId = 1'000'000;
        const FuseEvolveCardDescriptor& original = *originals.at(i % originals.size());
        FuseEvolveCardBaseDescriptor& base = bases.emplace_back(original.base);
        // The size already counts the new base, so the first id is 1,000,001. The deque is never
        // emptied, so a later call continues with higher ids.
        base.baseId = static_cast<CardBaseId>(FirstUnusedId + bases.size());
        save.AddFuseEvolveCard(
            &cards.emplace_back(base, original.rarity, original.upgradeFile, original.upgradeMaterialPalette));
    }
}

}  // namespace Gallery
