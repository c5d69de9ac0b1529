#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <vector>

#include "art/Drawing.h"
#include "art/SvgReader.h"

namespace Art {

// Builds the drawings of a folder into one sheet: OUTPUT.png, OUTPUT.txt, and OUTPUT.d, which tells the build what they
// were made of. README.md describes them.
void BuildSheet(const std::filesystem::path& folder, const std::filesystem::path& output);

// Builds one drawing into a picture of its own, a pixel for a unit: OUTPUT.png, and OUTPUT.d.
void BuildPicture(const std::filesystem::path& drawing, const std::filesystem::path& output);

// The steps of these. What is in a folder "parts" is only used by other drawings.
std::vector<std::filesystem::path> DrawingsIn(const std::filesystem::path& folder);
// Drawings are in the order of their names.
std::vector<Drawing> DrawAll(const std::filesystem::path& folder, SvgReader& reader, double pixelsPerUnit);
void WriteSheet(const std::vector<Drawing>& drawings, double pixelsPerUnit, const std::filesystem::path& output);
// As make reads it.
void WriteDependencies(const std::filesystem::path& output, const std::string& ending,
                       const std::set<std::filesystem::path>& files);

}  // namespace Art
