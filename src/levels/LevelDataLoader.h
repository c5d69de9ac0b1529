#pragma once

#include <memory>

#include "levels/LevelData.h"

namespace Qarn {

class LevelDataLoader {
public:
    // Returns a copy of a location's level, with the changes that the location makes. Each file is read only once per
    // difficulty. Throws if there is no such file, or if it has no graph or no collision map.
    static std::unique_ptr<LevelData> LoadLevel(const BattleLocation& location, LevelDataLoadMode mode);
};

}  // namespace Qarn
