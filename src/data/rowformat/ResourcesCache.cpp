/*
 * Keeps texts and skeletons in two singleton maps. The loading functions differ in how they build
 * their keys, but all end in TextMap::Add, so the keys of cards, maps, units and projectiles share
 * one space. Getters hand out shared pointers, so an entry can be removed while a reader still
 * uses its text. The text map has a lock; the skeleton map has none.
 */
#include "data/rowformat/ResourcesCache.h"

#include <mutex>
#include <utility>

#include "data/ResourcesPaths.h"
#include "engine/animation/SkeletonData.h"
#include "engine/base/OrderedMap.h"
#include "engine/files/Assets.h"
#include "framework/Logging.h"
#include "framework/Singleton.h"

namespace Qarn {

using Brimwick::Logging;

namespace Paths = Constants::ResourcesPaths;

namespace {

// The cached texts by key.
class TextMap : public Brimwick::Singleton<TextMap> {
public:
    // Adding the same text under the same key again does nothing, so a folder can be loaded twice.
    // A different text goes on to the map's Add, which refuses the key instead of replacing the
    // text.
    void Add(std::string_view key, std::string text) {
        std::lock_guard guard(lock_);
        const auto* known = texts_.Find(key);
        if (known && **known == text) return;
        texts_.Add(key, std::make_shared<const std::string>(std::move(text)));
    }
    // Copies the shared pointer while the lock is held, so another thread's Remove can't free the
    // text in between.
    ResourcesCache::TextAsset Find(std::string_view key) const {
        std::lock_guard guard(lock_);
        const auto* text = texts_.Find(key);
        return text ? *text : nullptr;
    }
    bool Remove(std::string_view key) {
        std::lock_guard guard(lock_);
        return texts_.Remove(key);
    }

private:
    mutable std::mutex lock_;
    Engine::OrderedMap<std::string, ResourcesCache::TextAsset> texts_;
};

// Keeps skeletons loaded while no object uses them.
class SkeletonMap : public Brimwick::Singleton<SkeletonMap> {
public:
    // Has no lock, so calls that use it must not overlap.
    Engine::OrderedMap<std::string, std::shared_ptr<const Engine::SkeletonData>> skeletons;
};

void AddAll(std::vector<Engine::NamedText> assets, const std::string& keyPrefix) {
    for (auto& [name, text] : assets) TextMap::Instance().Add(keyPrefix + name, std::move(text));
}

}  // namespace

void ResourcesCache::LoadAllTextAssets() {
    for (std::string_view folder : {Paths::CARDS_EQUIPMENT, Paths::CARDS_SPELL, Paths::CARDS_TOWER, Paths::CARDS_UNIT,
                                    Paths::CARDS_UPGRADE, Paths::WORLD_MAP}) {
        LoadAllTextAssets(folder);
    }
    LoadBestiaryUnitDataTextAssets();
    LoadSlugTextAssets();
}

void ResourcesCache::LoadAllTextAssets(std::string_view folderPath) {
    AddAll(Engine::Assets::Texts(folderPath), std::string(folderPath) + '/');
}

void ResourcesCache::LoadBestiaryUnitDataTextAssets() {
    // The root folder is left out of the key: the text "runner" in "unitData/wolf" gets the key
    // "wolf/runner".
    for (std::string_view family : Paths::UNITS_DATA_FOLDER_NAMES) {
        AddAll(Engine::Assets::Texts("unitData/" + std::string(family)), std::string(family) + '/');
    }
}

void ResourcesCache::LoadSlugTextAssets() { AddAll(GetAllSlugTextAssets(), ""); }

std::vector<Engine::NamedText> ResourcesCache::GetAllSlugTextAssets() { return Engine::Assets::Texts(Paths::SLUG); }

void ResourcesCache::LoadTextAsset(std::string_view key, std::string_view assetPath) {
    TextMap::Instance().Add(key, Engine::Assets::RequireText(assetPath));
}

void ResourcesCache::LoadWorldMapTextAsset(std::string_view filePath) {
    if (!HasTextAsset(filePath)) LoadTextAsset(filePath, filePath);
}

bool ResourcesCache::HasTextAsset(std::string_view key) { return TextMap::Instance().Find(key) != nullptr; }

// The error doesn't stop the caller, which must check for null before it reads the text.
ResourcesCache::TextAsset ResourcesCache::GetTextAsset(std::string_view key) {
    auto text = TextMap::Instance().Find(key);
    Logging::AssertFormat(text != nullptr, "Failed to get text asset for text asset key: {0}", key);
    return text;
}

void ResourcesCache::RemoveTextAsset(std::string_view key) {
    const bool removed = TextMap::Instance().Remove(key);
    Logging::AssertFormat(removed, "Failed to remove text asset for key {0} from resources cache.", key);
}

std::shared_ptr<const Engine::SkeletonData> ResourcesCache::GetOrCreateSkeletonDataAsset(const std::string& path) {
    auto& skeletons = SkeletonMap::Instance().skeletons;
    if (const auto* known = skeletons.Find(path)) return *known;
    auto data = Engine::Assets::Find<Engine::SkeletonData>(path);
    // A missing skeleton isn't stored, so each later request searches and warns again.
    if (data) {
        skeletons.Add(path, data);
    } else {
        Logging::LogWarningFormat("There is no skeleton data asset {0}", path);
    }
    return data;
}

// Drops only the cache's pointers; objects that still hold a skeleton keep it.
void ResourcesCache::ResetSkeletonDataAsset() { SkeletonMap::Instance().skeletons.Clear(); }

}  // namespace Qarn
