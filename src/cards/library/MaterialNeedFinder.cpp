/*
 * Compares the next upgrade of each card in the player's save with the materials in stock. The
 * full list has one entry per card and lacking material, and GetCardsNeedMaterial filters and
 * sorts it. Both compute afresh on each call, and the results point to cards they don't own.
 */
#include "cards/library/MaterialNeedFinder.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "save/PlayerSaveData.h"
#include "shell/Game.h"

namespace Qarn {

std::vector<MaterialNeed> MaterialNeedFinder::PopulateNeededMaterialCards() {
    PlayerSaveData& save = PlayerSave();
    std::vector<MaterialNeed> needs;
    for (const auto& [ident, lump] : save.GetFuseEvolveCardSaveData().GetAllLumps()) {
        const Card& card = lump.GetCard();
        for (const MaterialAmount& material : card.GetUpgradeCost().materials) {
            // Each card is checked against the whole stock. With 10 in stock, two cards that need
            // 6 each both count as supplied.
            if (!save.IsEnoughMaterial(material.id, material.count)) needs.push_back({material.id, &card});
        }
    }
    return needs;
}

std::vector<const Card*> MaterialNeedFinder::GetCardsNeedMaterial(MaterialId material) {
    std::vector<const Card*> cards;
    for (const MaterialNeed& need : PopulateNeededMaterialCards()) {
        if (need.material == material) cards.push_back(need.card);
    }
    // Compares by rarity first and by score only among equals, both descending. Remaining ties
    // keep the order of the save.
    std::ranges::stable_sort(cards, std::greater(),
                             [](const Card* card) { return std::pair(card->CardDescriptor().rarity, card->Score()); });
    return cards;
}

}  // namespace Qarn
