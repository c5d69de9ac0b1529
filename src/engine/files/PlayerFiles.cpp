#include "engine/files/PlayerFiles.h"

#include <SDL_error.h>
#include <SDL_filesystem.h>
#include <SDL_stdinc.h>

#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <stdexcept>

#include "engine/base/Errors.h"
#include "engine/files/AtomicFile.h"
#include "engine/files/Log.h"

namespace Engine {

namespace fs = std::filesystem;

namespace {

fs::path folder;

// Without a folder, the files are here.
std::mutex lock;
std::map<fs::path, std::string> inMemory;

fs::path FileOf(std::string_view name) {
    auto file = PathInside(folder, name);
    if (!file) throw std::invalid_argument("no name of a player's file: \"" + std::string(name) + "\"");
    return std::move(*file);
}

}  // namespace

std::string PlayerFiles::DefaultFolder(const char* program) {
    const std::unique_ptr<char, decltype(&SDL_free)> path(SDL_GetPrefPath(nullptr, program), &SDL_free);
    if (!path) throw std::runtime_error(std::string("there is no folder for the player's files: ") + SDL_GetError());
    return path.get();
}

void PlayerFiles::Start(std::string playerFolder) {
    folder = std::move(playerFolder);
    inMemory.clear();
}

std::optional<std::string> PlayerFiles::Read(std::string_view name) {
    const fs::path file = FileOf(name);
    if (!folder.empty()) return ReadFile(file);
    std::lock_guard guard(lock);
    const auto found = inMemory.find(file);
    return found == inMemory.end() ? std::nullopt : std::optional(found->second);
}

void PlayerFiles::Write(std::string_view name, std::string_view content) {
    const fs::path file = FileOf(name);
    if (!folder.empty()) return WriteFileAtomically(file, content, OwnerOnly);
    std::lock_guard guard(lock);
    inMemory.insert_or_assign(file, std::string(content));
}

bool PlayerFiles::Exists(std::string_view name) {
    const fs::path file = FileOf(name);
    if (!folder.empty()) return fs::is_regular_file(file);
    std::lock_guard guard(lock);
    return inMemory.contains(file);
}

void PlayerFiles::Delete(std::string_view name) {
    const fs::path file = FileOf(name);
    if (!folder.empty()) {
        fs::remove(file);
        return;
    }
    std::lock_guard guard(lock);
    inMemory.erase(file);
}

void PlayerFiles::Rename(std::string_view name, std::string_view newName) {
    const fs::path file = FileOf(name), newFile = FileOf(newName);
    if (!folder.empty()) return fs::rename(file, newFile);
    std::lock_guard guard(lock);
    std::string content = std::move(inMemory.at(file));
    inMemory.erase(file);
    inMemory.insert_or_assign(newFile, std::move(content));
}

void PlayerFiles::SetAside(std::string_view name, std::exception_ptr error) noexcept {
    Guarded([&] {
        const fs::path file = name;
        const std::string newName = fs::path(file).replace_extension(".damaged" + file.extension().string());
        Log::Error(file.string() + " is damaged and becomes " + newName + ": " + MessageOf(error));
        Rename(name, newName);
    });
}

}  // namespace Engine
