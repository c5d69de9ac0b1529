#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <vector>

#include "art/Drawing.h"
#include "art/SvgReader.h"

namespace Art {

// Builds a sprite sheet from the drawings of a folder: OUTPUT.texture, OUTPUT.txt, and the dependency file OUTPUT.d.
// README.md describes them.
void BuildSheet(const std::filesystem::path& folder, const std::filesystem::path& output);

// Builds a single picture, with one pixel for each unit of the drawing: OUTPUT.texture and OUTPUT.d.
void BuildPicture(const std::filesystem::path& drawing, const std::filesystem::path& output);

// Returns the drawings of a folder, without those in folders "parts", which are only used by other drawings.
std::vector<std::filesystem::path> DrawingsIn(const std::filesystem::path& folder);
void WriteSheet(const std::vector<Drawing>& drawings, double pixelsPerUnit, const std::filesystem::path& output,
                int maxPageSize = 4096);
// Writes a dependency file in the format of make.
void WriteDependencies(const std::filesystem::path& output, const std::string& ending,
                       const std::set<std::filesystem::path>& files);

}  // namespace Art
