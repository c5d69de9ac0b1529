#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// The file that a relative name stands for in a folder; none if the name leads out of the folder.
std::optional<std::filesystem::path> PathInside(const std::filesystem::path& folder, std::string_view name);

// Text or bytes alike; none if there is no such file.
std::optional<std::string> ReadWhole(const std::filesystem::path& file);

// Makes the folders that it needs. Whatever goes wrong, the file holds either all of the old content or all of the new.
void ReplaceWhole(const std::filesystem::path& file, std::string_view content);

}  // namespace Engine
