#pragma once

#include <filesystem>
#include <utility>
#include <vector>

#include "engine/AppState.h"
#include "engine/files/Assets.h"

namespace Engine {

struct Assets::State : AppState<Assets::State> {
    explicit State(std::vector<std::filesystem::path> folders) : folders(std::move(folders)) {}
    ~State() { Clear(); }

    void Clear();

    const std::vector<std::filesystem::path> folders;  // the earlier hides files of the later
    std::map<Id, std::shared_ptr<void>> loaded;
    std::map<Id, std::any> loading;
};

}  // namespace Engine
