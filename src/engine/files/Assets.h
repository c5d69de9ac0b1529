#pragma once

#include <any>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <utility>
#include <vector>

#include "engine/async/Promise.h"

namespace Engine {

struct NamedText {
    std::string name;  // of the file, without folder and ending
    std::string text;
};

// What the game ships in its content folder, and what the build makes from its art. Files and texts may be read on any
// thread. Paths come from data files: one that leads out of the folders finds nothing.
class Assets {
public:
    // The bytes of "figures/wolf.png"; none if there is no such file.
    static std::optional<std::string> File(std::string_view path);
    // Where it lies, for libraries that read files themselves.
    static std::optional<std::filesystem::path> FindFile(std::string_view path);

    // The paths of all files in a folder and below it, in order.
    static std::vector<std::string> Paths(std::string_view folder);

    // Texts go without their ending, which may be .txt, .json, .xml or .scml: "GameConfigs/GameConfigVIP".
    static std::optional<std::string> Text(std::string_view path);
    // Throws in place of none.
    static std::string RequireText(std::string_view path);
    static Promise<std::optional<std::string>> LoadText(std::string path);
    // Every text in a folder and below it, in the order of their paths.
    static std::vector<NamedText> Texts(std::string_view folder);
    static Promise<std::vector<NamedText>> LoadTexts(std::string folder);

    // An asset by its key, loaded once and shared by all who ask for it. Its class says how one is loaded:
    //
    //     static Promise<std::shared_ptr<const Sound>> LoadAsset(std::string key);
    //
    // After a failure, the next who asks starts anew.
    template <class T>
    static Promise<std::shared_ptr<const T>> Load(std::string key);
    // The same for what is read at once. Null is no asset:
    //
    //     static std::shared_ptr<Sheet> ReadAsset(const std::string& key);
    //
    template <class T>
    static std::shared_ptr<T> Get(std::string key);
    // Frees the loaded assets that nobody holds.
    static void UnloadUnused();

    struct State;

private:
    using Id = std::pair<std::type_index, std::string>;
    static std::map<Id, std::shared_ptr<void>>& Loaded();
    static std::map<Id, std::any>& Loading();  // promises
    template <class T>
    static std::shared_ptr<T> FindLoaded(const Id& id);
};

template <class T>
std::shared_ptr<T> Assets::FindLoaded(const Id& id) {
    const auto found = Loaded().find(id);
    return found != Loaded().end() ? std::static_pointer_cast<T>(found->second) : nullptr;
}

template <class T>
std::shared_ptr<T> Assets::Get(std::string key) {
    const Id id(typeid(T), std::move(key));
    auto asset = FindLoaded<T>(id);
    if (!asset && (asset = T::ReadAsset(id.second))) Loaded().emplace(id, asset);
    return asset;
}

template <class T>
Promise<std::shared_ptr<const T>> Assets::Load(std::string key) {
    using Asset = Promise<std::shared_ptr<const T>>;
    const Id id(typeid(T), std::move(key));
    if (auto asset = FindLoaded<T>(id)) co_return asset;
    if (const auto found = Loading().find(id); found != Loading().end()) {
        co_return co_await std::any_cast<Asset>(found->second);
    }
    const Asset loading = T::LoadAsset(id.second);
    Loading().emplace(id, loading);
    co_await loading.WhenSettled();
    Loading().erase(id);
    auto asset = co_await loading;
    Loaded().emplace(id, std::const_pointer_cast<T>(asset));
    co_return asset;
}

}  // namespace Engine
