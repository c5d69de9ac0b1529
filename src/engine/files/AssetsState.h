#pragma once

#include <filesystem>
#include <utility>
#include <vector>

#include "engine/AppState.h"
#include "engine/files/Assets.h"

namespace Engine {

// What Assets keeps while an app runs.
struct Assets::State : AppState<Assets::State> {
    explicit State(std::vector<std::filesystem::path> folders) : folders(std::move(folders)) {}
    ~State() { Clear(); }

    void Clear();

    const std::vector<std::filesystem::path> folders;  // searched in this order
    std::map<Id, std::shared_ptr<void>> loaded;
    std::map<Id, std::any> loading;
};

}  // namespace Engine
