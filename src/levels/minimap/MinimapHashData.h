#pragma once

#include <string>

namespace Qarn {

class LevelData;

// Says whether a stored picture of a level is still up to date.
class MinimapHashData {
public:
    // Returns a hash of a level's file and of all that it is drawn with.
    static std::string GetHash(const std::string& levelFilePath, const LevelData& level);
};

}  // namespace Qarn
