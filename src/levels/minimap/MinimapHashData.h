#pragma once

#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "framework/Singleton.h"

namespace Qarn {

// Says whether a stored picture of a level is still up to date. Can be used on any thread.
class MinimapHashData : public Brimwick::Singleton<MinimapHashData> {
public:
    // Returns a hash of a level's file and of the sheets that it is drawn with.
    std::string GetHash(const std::string& levelFilePath, const std::vector<std::string>& sheets);

private:
    const std::string& HashOfFile(const std::string& path);

    std::mutex lock_;
    std::map<std::string, std::string> files_;  // hashes by path. Files don't change while the game runs
};

}  // namespace Qarn
