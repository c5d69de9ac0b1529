#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace Art {

// Draws an overview of drawings into one picture: each of them large, and at 60 pixels on a light and a dark
// background.
void DrawOverview(const std::vector<std::filesystem::path>& files, const std::filesystem::path& output);

}  // namespace Art
