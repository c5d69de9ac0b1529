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

// The texts of row files, by keys that other row files may name. Whoever parses a text for good removes it. Any thread
// may read; only the main thread loads and removes.
class ResourcesCache {
public:
    // Stays whole for those who hold it when it is removed.
    using TextAsset = std::shared_ptr<const std::string>;

    // All cards, units and projectiles, once at start-up. Here and below, a key that is there already is an error.
    static void LoadAllTextAssets();
    // Each text of a folder under its path: "cards/tower/archer".
    static void LoadAllTextAssets(std::string_view folderPath);
    // "wolf/runner"
    static void LoadBestiaryUnitDataTextAssets();
    // "arrow"
    static void LoadSlugTextAssets();
    static std::vector<Engine::NamedText> GetAllSlugTextAssets();
    // Throws if there is no such asset.
    static void LoadTextAsset(std::string_view key, std::string_view assetPath);
    // The same under its path, unless it is there already: campaigns and events share maps.
    static void LoadWorldMapTextAsset(std::string_view filePath);

    static bool HasTextAsset(std::string_view key);
    // Null, and a word in the debug log, if there is none.
    static TextAsset GetTextAsset(std::string_view key);
    static void RemoveTextAsset(std::string_view key);

    // A figure by the path of its data, held until the next reset. Null, and a word in the debug log, if there is none.
    static std::shared_ptr<const Engine::SkeletonData> GetOrCreateSkeletonDataAsset(const std::string& path);
    static void ResetSkeletonDataAsset();
};

}  // namespace Qarn
