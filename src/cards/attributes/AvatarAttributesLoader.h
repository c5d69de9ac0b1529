#pragma once

#include "cards/attributes/AttributesCollection.h"

namespace Qarn {

struct UnitType;

class AvatarAttributesLoader {
public:
    // Returns the stat sheet of the avatar, as its level and its equipment make it.
    static AttributesCollection LoadAttributes(const UnitType& avatar);
};

}  // namespace Qarn
