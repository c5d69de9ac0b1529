#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"

namespace Engine {

// A bitmap in main memory. The first row is the lowest one.
struct Picture {
    int width = 0;
    int height = 0;
    std::vector<Color32> pixels;

    Picture() = default;
    Picture(int width, int height, Color32 color = {0, 0, 0, 0});

    Color32& At(int x, int y) { return pixels[static_cast<std::size_t>(y) * width + x]; }
    Color32 At(int x, int y) const { return pixels[static_cast<std::size_t>(y) * width + x]; }

    // None if the data isn't a valid PNG.
    static std::optional<Picture> FromPng(std::string_view png);
    // Leaves out the alpha channel if every pixel is opaque.
    std::string ToPng() const;
};

}  // namespace Engine
