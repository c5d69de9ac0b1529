#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/files/Assets.h"

namespace Engine {
class SkeletonData;
}

namespace Qarn {

// A cache of the texts of row files. They stay there, because other row files can include them by key.
// Any thread may get texts, but only the main thread may load and remove them.
class ResourcesCache {
public:
    // Stays valid after the text has been removed from the cache.
    using TextAsset = std::shared_ptr<const std::string>;

    // Loads all cards, units, projectiles and world maps when the app starts. This and the functions below throw if a
    // key is already in use for another text.
    static void LoadAllTextAssets();
    // Loads each text of a folder, with its path as key: "cards/tower/archer".
    static void LoadAllTextAssets(std::string_view folderPath);
    // Loads the units, with keys such as "wolf/runner".
    static void LoadBestiaryUnitDataTextAssets();
    // Loads the projectiles, with keys such as "arrow".
    static void LoadSlugTextAssets();
    static std::vector<Engine::NamedText> GetAllSlugTextAssets();
    // Throws if there is no such file.
    static void LoadTextAsset(std::string_view key, std::string_view assetPath);
    // Loads a map, with its path as key, unless it is already loaded: campaigns and events share maps.
    static void LoadWorldMapTextAsset(std::string_view filePath);

    static bool HasTextAsset(std::string_view key);
    // Returns null and logs an error if there is no such text.
    static TextAsset GetTextAsset(std::string_view key);
    static void RemoveTextAsset(std::string_view key);

    // Loads a skeleton by the path of its data, and keeps it until the next reset. Returns null and logs a warning if
    // there is none.
    static std::shared_ptr<const Engine::SkeletonData> GetOrCreateSkeletonDataAsset(const std::string& path);
    static void ResetSkeletonDataAsset();
};

}  // namespace Qarn
