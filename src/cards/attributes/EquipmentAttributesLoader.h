#pragma once

#include "cards/attributes/AttributesCollection.h"

namespace Qarn {

class Card;

class EquipmentAttributesLoader {
public:
    // Returns the stat sheet of a piece of equipment: what it adds to the avatar.
    static AttributesCollection LoadAttributes(const Card& card);
};

}  // namespace Qarn
