/*
 * Stores the player's files under checked relative names, either on the disk or, if the folder of
 * State is empty, in a map. Operations first turn the name into a path with FileOf, which throws
 * for invalid names in both modes, and then pick the mode. The lock guards only the map; on the
 * disk, WriteFileAtomically does its own locking. Numbered names and SetAside are built on Exists
 * and Rename.
 */
#include "engine/files/PlayerFiles.h"

#include <SDL_error.h>
#include <SDL_filesystem.h>
#include <SDL_stdinc.h>

#include <filesystem>
#include <memory>
#include <stdexcept>
#include <utility>

#include "engine/base/Errors.h"
#include "engine/files/AtomicFile.h"
#include "engine/files/Log.h"
#include "engine/files/PlayerFilesState.h"

namespace Engine {

namespace fs = std::filesystem;

std::string PlayerFiles::DefaultFolder(const char* program) {
    // SDL allocates the path, so it has to be released with SDL_free; the caller gets a copy.
    const std::unique_ptr<char, decltype(&SDL_free)> path(SDL_GetPrefPath(nullptr, program), &SDL_free);
    if (!path) throw std::runtime_error(std::string("there is no folder for the player's files: ") + SDL_GetError());
    return path.get();
}

fs::path PlayerFiles::State::FileOf(std::string_view name) const {
    // Without a folder the result is just the normalized name, which serves as the key of the map:
    // "a/../b.xml" and "b.xml" are the same file in both modes.
    auto file = PathInside(folder, name);
    if (!file) throw std::invalid_argument("invalid name of a player's file: \"" + std::string(name) + "\"");
    return std::move(*file);
}

std::optional<std::string> PlayerFiles::Read(std::string_view name) {
    State& state = State::Instance();
    const fs::path file = state.FileOf(name);
    if (!state.folder.empty()) {
        HideFromOthers(file);  // a copy that was put back may have other permissions
        return ReadFile(file);
    }
    std::lock_guard guard(state.lock);
    const auto found = state.inMemory.find(file);
    return found == state.inMemory.end() ? std::nullopt : std::optional(found->second);
}

std::optional<std::string> PlayerFiles::FindPath(std::string_view name) {
    State& state = State::Instance();
    const fs::path file = state.FileOf(name);
    if (state.folder.empty()) return std::nullopt;
    // A library that opens the path itself may not create folders, so they have to exist before it
    // is returned.
    fs::create_directories(file.parent_path());
    return file.string();
}

void PlayerFiles::Write(std::string_view name, std::string_view content) {
    State& state = State::Instance();
    const fs::path file = state.FileOf(name);
    if (!state.folder.empty()) return WriteFileAtomically(file, content, OwnerOnly);
    std::lock_guard guard(state.lock);
    state.inMemory.insert_or_assign(file, std::string(content));
}

bool PlayerFiles::Exists(std::string_view name) {
    State& state = State::Instance();
    const fs::path file = state.FileOf(name);
    // False for a missing file and for a folder with that name. Other errors, such as a denied
    // access, throw.
    if (!state.folder.empty()) return fs::is_regular_file(file);
    std::lock_guard guard(state.lock);
    return state.inMemory.contains(file);
}

void PlayerFiles::Delete(std::string_view name) {
    State& state = State::Instance();
    const fs::path file = state.FileOf(name);
    if (!state.folder.empty()) {
        fs::remove(file);
        return;
    }
    std::lock_guard guard(state.lock);
    state.inMemory.erase(file);
}

void PlayerFiles::Rename(std::string_view name, std::string_view newName) {
    State& state = State::Instance();
    // Both names are checked before anything changes.
    const fs::path file = state.FileOf(name), newFile = state.FileOf(newName);
    if (!state.folder.empty()) return fs::rename(file, newFile);
    std::lock_guard guard(state.lock);
    // at() throws if there is no such file, as the rename on the disk does. Taking the content out
    // and erasing before the insertion keeps the file even if both names are the same.
    std::string content = std::move(state.inMemory.at(file));
    state.inMemory.erase(file);
    state.inMemory.insert_or_assign(newFile, std::move(content));
}

// "a.xml" for 1, then "a.2.xml".
static std::string NumberedName(const fs::path& file, int number) {
    if (number == 1) return file.string();
    // The new extension includes the number: ".xml" of "maps/a.xml" is replaced by ".2.xml", which
    // gives "maps/a.2.xml".
    return fs::path(file).replace_extension('.' + std::to_string(number) + file.extension().string()).string();
}

// Tries the numbers from 1 upwards. The name isn't reserved, so it is free only until someone else
// writes a file with it.
std::string PlayerFiles::FreeName(std::string_view name) {
    int number = 1;
    while (Exists(NumberedName(name, number))) ++number;
    return NumberedName(name, number);
}

std::vector<std::string> PlayerFiles::FindNumbered(std::string_view name) {
    std::vector<std::string> found;
    // Each hit extends the search to ten numbers beyond it. With the files 1, 2 and 12 the search
    // reaches 12 and goes on to 22; if 13 came after 2, it would stop at 12 and miss it.
    for (int number = 1, last = 0; number <= last + 10; ++number) {
        std::string file = NumberedName(name, number);
        if (!Exists(file)) continue;
        found.push_back(std::move(file));
        last = number;
    }
    return found;
}

void PlayerFiles::SetAside(std::string_view name, std::exception_ptr error) noexcept {
    // The method is noexcept, so an exception that left it would end the app.
    CatchAndReport([&] {
        const fs::path file = name;
        // "a.xml" becomes "a.damaged.xml" or, if an earlier damaged file has that name,
        // "a.damaged.2.xml", so older ones aren't overwritten.
        const std::string newName =
            FreeName(fs::path(file).replace_extension(".damaged" + file.extension().string()).string());
        // Logged before the renaming, so the cause is known even if that fails.
        Log::Error(file.string() + " is damaged and becomes " + newName + ": " + MessageOf(error));
        Rename(name, newName);
    });
}

}  // namespace Engine
