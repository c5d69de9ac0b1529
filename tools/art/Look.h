#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace Art {

// Draws each file large and at 60 pixels, on light and on dark, into one picture to look at.
void Look(const std::vector<std::filesystem::path>& files, const std::filesystem::path& output);

}  // namespace Art
