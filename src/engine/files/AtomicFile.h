#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// The file that a relative name stands for in a folder; none if the name leads out of the folder.
std::optional<std::filesystem::path> PathInside(const std::filesystem::path& folder, std::string_view name);

// Text or bytes alike; none if there is no such file.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Permissions of a new file. The process's umask takes some of them away.
inline constexpr auto OwnerOnly = std::filesystem::perms::owner_read | std::filesystem::perms::owner_write;
inline constexpr auto Everybody = std::filesystem::perms(0666);

// Makes the folders that it needs. Whatever goes wrong, the file holds either all of the old content or all of the new.
// The permissions hold from the first byte on.
void WriteFileAtomically(const std::filesystem::path& file, std::string_view content,
                         std::filesystem::perms permissions = Everybody);

}  // namespace Engine
