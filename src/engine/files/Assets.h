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
#include "engine/files/AssetFiles.h"

namespace Engine {

// The content of a text file.
struct NamedText {
    std::string name;  // name of the file, without folder and extension
    std::string text;
};

// Access to the files of the content folder and those that are built from art/. Files and texts can be read on any
// thread. Paths come from data files, so those that lead out of the folders find nothing.
class Assets {
public:
    // Returns the bytes of "figures/wolf.png", or none if there is no such file.
    static std::optional<std::string> Read(std::string_view path);
    // Returns the file's path on this machine, for libraries that read files themselves.
    static std::optional<std::filesystem::path> FindFile(std::string_view path);

    // The paths of all files in a folder and its subfolders, sorted.
    static std::vector<std::string> Paths(std::string_view folder);

    // Texts are named without their extension, which may be .txt, .json, .xml or .scml: "GameConfigs/GameConfigVIP".
    static std::optional<std::string> FindText(std::string_view path);
    static std::string RequireText(std::string_view path);
    static Promise<std::optional<std::string>> LoadText(std::string path);
    // All texts in a folder and its subfolders, sorted by path.
    static std::vector<NamedText> Texts(std::string_view folder);
    static Promise<std::vector<NamedText>> LoadTexts(std::string folder);

    // Returns an asset of the class T. Each asset is read once and shared. The class has to define where its assets are
    // and how to read one:
    //
    //     static constexpr AssetFiles Files{"clip", "clips/", ".xml"};
    //     static std::shared_ptr<Clip> ReadAsset(const std::string& key);  // returns null if there is none
    //
    template <class T>
    static std::shared_ptr<T> Find(std::string_view key);
    // The same, but throws if there is no such asset. The message has the most similar names.
    template <class T>
    static std::shared_ptr<T> Require(std::string_view key);
    // For classes that are read on another thread. If loading fails, the next call tries again.
    //
    //     static Promise<std::shared_ptr<const Sound>> LoadAsset(std::string key);
    //
    template <class T>
    static Promise<std::shared_ptr<const T>> Load(std::string key);
    // Frees all assets that aren't in use.
    static void UnloadUnused();

    // The keys of all assets of a kind, sorted.
    static std::vector<std::string> Keys(const AssetFiles& files);
    [[noreturn]] static void ThrowMissing(const AssetFiles& files, std::string_view key);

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
std::shared_ptr<T> Assets::Find(std::string_view key) {
    const Id id(typeid(T), key);
    auto asset = FindLoaded<T>(id);
    if (!asset && (asset = T::ReadAsset(id.second))) Loaded().emplace(id, asset);
    return asset;
}

template <class T>
std::shared_ptr<T> Assets::Require(std::string_view key) {
    if (auto asset = Find<T>(key)) return asset;
    ThrowMissing(T::Files, key);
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
