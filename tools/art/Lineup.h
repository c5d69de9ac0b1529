#pragma once

#include <filesystem>

namespace Art {

// Draws all units, towers with their crews, and props on every background, at the scale of a battle. Shows whether new
// drawings fit to the others.
void DrawLineup(const std::filesystem::path& art, const std::filesystem::path& output);

}  // namespace Art
