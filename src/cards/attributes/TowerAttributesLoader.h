#pragma once

#include "cards/attributes/AttributesCollection.h"

namespace Qarn {

class Card;

class TowerAttributesLoader {
public:
    // Returns the stat sheet of a tower card, with the units that the tower summons.
    static AttributesCollection LoadAttributes(const Card& card);
};

}  // namespace Qarn
