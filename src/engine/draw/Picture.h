#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"

namespace Engine {

// Pixels in plain memory, the lowest row first.
struct Picture {
    int width = 0;
    int height = 0;
    std::vector<Color32> pixels;

    static std::optional<Picture> FromPng(std::string_view png);
    std::string ToPng() const;
};

}  // namespace Engine
