/*
 * Turns relative paths and keys into file contents by searching the folders held in State, in
 * their order. Reads go through FindFile, while listings go through Paths, which merges the
 * folders into one sorted list that Texts and Keys filter. The Load functions for texts do the
 * same work through Workers. The templates in the header keep shared assets in the two maps of
 * State, and UnloadUnused empties the loaded one of what nobody else holds. Those maps have no
 * lock here, so code that uses them has to stay on one thread.
 */
#include "engine/files/Assets.h"

#include <algorithm>
#include <filesystem>
#include <set>
#include <stdexcept>

#include "engine/async/Workers.h"
#include "engine/base/Names.h"
#include "engine/files/AssetsState.h"
#include "engine/files/AtomicFile.h"

namespace Engine {

namespace fs = std::filesystem;

namespace {

// The order is also a priority: FindText takes "a.txt" even if "a.json" exists too. The comparison
// is exact, so ".XML" doesn't count as text.
constexpr std::string_view TextExtensions[] = {".txt", ".json", ".xml", ".scml"};

bool IsText(const fs::path& file) {
    const std::string extension = file.extension();
    return std::find(std::begin(TextExtensions), std::end(TextExtensions), extension) != std::end(TextExtensions);
}

}  // namespace

void Assets::State::Clear() {
    loading.clear();
    loaded.clear();
}

std::map<Assets::Id, std::shared_ptr<void>>& Assets::Loaded() { return State::Instance().loaded; }
std::map<Assets::Id, std::any>& Assets::Loading() { return State::Instance().loading; }

std::optional<std::string> Assets::Read(std::string_view path) {
    const auto file = FindFile(path);
    return file ? ReadFile(*file) : std::nullopt;
}

std::optional<fs::path> Assets::FindFile(std::string_view path) {
    std::error_code missing;
    for (const fs::path& folder : State::Instance().folders) {
        auto file = PathInside(folder, path);
        // The first folder that has the file wins, so an earlier folder can override files of a
        // later one. With the error code, a missing file gives false instead of an exception.
        if (file && fs::is_regular_file(*file, missing)) return file;
    }
    return std::nullopt;
}

std::vector<std::string> Assets::Paths(std::string_view folder) {
    // The set sorts the paths and drops duplicates: a file that two folders have is listed once,
    // and Read then takes it from the earlier folder. Paths compare part by part, so "a/b.xml"
    // comes before "a.xml".
    std::set<fs::path> files;
    for (const fs::path& content : State::Instance().folders) {
        const auto top = PathInside(content, folder);
        if (!top) continue;
        std::error_code missing;
        // If a content folder lacks this subfolder, the error code makes the iterator an end
        // iterator, and the loop adds nothing.
        for (const auto& entry : fs::recursive_directory_iterator(*top, missing)) {
            if (entry.is_regular_file()) files.insert(entry.path().lexically_relative(content));
        }
    }
    return {files.begin(), files.end()};
}

std::optional<std::string> Assets::FindText(std::string_view path) {
    for (std::string_view extension : TextExtensions) {
        // Each extension is tried in all folders before the next one, so a .txt in the last folder
        // beats a .json in the first.
        if (auto text = Read(std::string(path).append(extension))) return text;
    }
    return std::nullopt;
}

std::string Assets::RequireText(std::string_view path) {
    if (auto text = FindText(path)) return std::move(*text);
    throw std::runtime_error("Failed to load resources for path " + std::string(path));
}

Promise<std::optional<std::string>> Assets::LoadText(std::string path) {
    return Workers::Run([path = std::move(path)] { return FindText(path); });
}

std::vector<NamedText> Assets::Texts(std::string_view folder) {
    std::vector<NamedText> texts;
    for (const std::string& path : Paths(folder)) {
        // The stem drops only the last extension and the folders: "x/a.b.json" becomes "a.b", and
        // files in different subfolders can have equal names. value() throws if the file vanished
        // after it was listed.
        if (IsText(path)) texts.push_back({fs::path(path).stem(), Read(path).value()});
    }
    return texts;
}

Promise<std::vector<NamedText>> Assets::LoadTexts(std::string folder) {
    return Workers::Run([folder = std::move(folder)] { return Texts(folder); });
}

std::vector<std::string> Assets::Keys(const AssetFiles& files) {
    std::vector<std::string> keys;
    // PathInside refuses an empty name, so "." stands for the whole content folder.
    for (const std::string& path : Paths(files.folder.empty() ? "." : files.folder)) {
        if (!path.ends_with(files.extension)) continue;
        // "clips/popup/Open.xml" has 20 characters; without "clips/" (6) and ".xml" (4), the 10 of
        // "popup/Open" remain. This reverses AssetFiles::PathOf, which adds no slash, so the
        // folder has to end with one.
        keys.push_back(path.substr(files.folder.size(), path.size() - files.folder.size() - files.extension.size()));
    }
    return keys;
}

void Assets::ThrowMissing(const AssetFiles& files, std::string_view key) {
    // The folders are scanned only here, after Require has found nothing, so successful lookups
    // don't pay for it.
    const std::vector<std::string> keys = Keys(files);
    throw std::invalid_argument(UnknownNameMessage(files.kind, key, {keys.begin(), keys.end()}));
}

void Assets::UnloadUnused() {
    // Holds the assets until erase_if is done. Their destructors may release other assets or reach
    // the map, which mustn't happen while it is being changed.
    std::vector<std::shared_ptr<void>> unused;
    do {
        unused.clear();  // may release further assets
        std::erase_if(Loaded(), [&](auto& entry) {
            // A count of 1 means that only the map holds the asset.
            if (entry.second.use_count() > 1) return false;
            unused.push_back(std::move(entry.second));
            return true;
        });
    } while (!unused.empty());
}

}  // namespace Engine
