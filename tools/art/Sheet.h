#pragma once

#include <filesystem>

namespace Art {

// Builds the drawings of a folder into one sheet: OUTPUT.png, OUTPUT.txt, and OUTPUT.d, which tells the build what they
// were made of. README.md describes them.
void BuildSheet(const std::filesystem::path& folder, const std::filesystem::path& output);

// Builds one drawing into a picture of its own, a pixel for a unit: OUTPUT.png, and OUTPUT.d.
void BuildPicture(const std::filesystem::path& drawing, const std::filesystem::path& output);

}  // namespace Art
