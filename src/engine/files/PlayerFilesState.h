#pragma once

#include <filesystem>
#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <utility>

#include "engine/AppState.h"
#include "engine/files/PlayerFiles.h"

namespace Engine {

// What PlayerFiles keeps while an app runs.
struct PlayerFiles::State : AppState<PlayerFiles::State> {
    explicit State(std::string folder) : folder(std::move(folder)) {}

    // Throws if the name leads out of the folder.
    std::filesystem::path FileOf(std::string_view name) const;

    const std::filesystem::path folder;

    // The files, if there is no folder.
    std::mutex lock;
    std::map<std::filesystem::path, std::string> inMemory;
};

}  // namespace Engine
