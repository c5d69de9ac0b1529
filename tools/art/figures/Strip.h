#pragma once

#include <filesystem>
#include <string_view>
#include <vector>

namespace Art {

// Draws the animations of a folder's figures into one picture: each a row of moments on the ground, large and as small
// as in the game. Without names all of them.
void DrawStrip(const std::filesystem::path& folder, const std::vector<std::string_view>& animations,
               const std::filesystem::path& output);

}  // namespace Art
