#pragma once

#include <vector>

#include "cards/MaterialId.h"

namespace Qarn {

class Card;

// A material of which the player hasn't enough for the next upgrade of a card.
struct MaterialNeed {
    MaterialId material;
    const Card* card;
};

// Finds what the player's cards lack.
class MaterialNeedFinder {
public:
    static std::vector<MaterialNeed> PopulateNeededMaterialCards();
    // Returns the cards that lack a material. The rarest ones come first, and among these the strongest.
    static std::vector<const Card*> GetCardsNeedMaterial(MaterialId material);
};

}  // namespace Qarn
