/*
 * Combines the hashes of a level's file, its sheets and their shadows into one, and remembers the
 * hash of each file it has read.
 */
#include "levels/minimap/MinimapHashData.h"

#include "engine/base/Hash.h"
#include "engine/files/Assets.h"

namespace Qarn {

std::string MinimapHashData::GetHash(const std::string& levelFilePath, const std::vector<std::string>& sheets) {
    // Held throughout, because HashOfFile changes the map without locking.
    const std::lock_guard guard(lock_);
    std::string all = HashOfFile(levelFilePath + ".txt");
    for (const std::string& sheet : sheets) {
        for (const std::string& name : {sheet, "shadow_" + sheet}) {
            all += HashOfFile(name + ".txt") + HashOfFile(name + ".texture");
        }
    }
    return Engine::ToHex(Engine::Sha1(all));
}

const std::string& MinimapHashData::HashOfFile(const std::string& path) {
    const auto [hash, isNew] = files_.try_emplace(path);
    // A file that can't be read counts as empty.
    if (isNew) hash->second = Engine::Sha1(Engine::Assets::Read(path).value_or(""));
    return hash->second;
}

}  // namespace Qarn
