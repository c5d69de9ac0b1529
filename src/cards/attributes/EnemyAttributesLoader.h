#pragma once

#include <cstdint>

#include "cards/attributes/AttributesCollection.h"

namespace Qarn {

struct UnitType;

class EnemyAttributesLoader {
public:
    // Returns the stat sheet of an enemy in a battle with this power level.
    static AttributesCollection LoadAttributes(const UnitType& enemy, std::int32_t powerLevel);
};

}  // namespace Qarn
