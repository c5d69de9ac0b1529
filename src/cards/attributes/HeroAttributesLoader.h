#pragma once

#include "cards/attributes/AttributesCollection.h"

namespace Qarn {

class Card;

class HeroAttributesLoader {
public:
    // Returns the stat sheet of a hero card.
    static AttributesCollection LoadAttributes(const Card& card);
};

}  // namespace Qarn
