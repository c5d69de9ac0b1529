#include "levels/minimap/MinimapHashData.h"

#include <map>

#include "engine/base/Hash.h"
#include "engine/files/Assets.h"
#include "framework/Singleton.h"
#include "levels/LevelData.h"

namespace Qarn {

namespace {

// Files are as they are while the game runs.
struct FileHashes : Brimwick::Singleton<FileHashes> {
    const std::string& Of(const std::string& path) {
        const auto [hash, isNew] = hashes.try_emplace(path);
        if (isNew) hash->second = Engine::Sha1(Engine::Assets::Read(path).value_or(""));
        return hash->second;
    }
    std::map<std::string, std::string> hashes;
};

}  // namespace

std::string MinimapHashData::GetHash(const std::string& levelFilePath, const LevelData& level) {
    FileHashes& files = FileHashes::Instance();
    std::string all = files.Of(levelFilePath + ".txt");
    for (const std::string& sheet : level.Sheets()) {
        for (const std::string& name : {sheet, "shadow_" + sheet})
            all += files.Of(name + ".txt") + files.Of(name + ".texture");
    }
    return Engine::ToHex(Engine::Sha1(all));
}

}  // namespace Qarn
