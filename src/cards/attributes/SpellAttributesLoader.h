#pragma once

#include "cards/attributes/AttributesCollection.h"

namespace Qarn {

class Card;

class SpellAttributesLoader {
public:
    // Returns the stat sheet of a spell card.
    static AttributesCollection LoadAttributes(const Card& card);
};

}  // namespace Qarn
