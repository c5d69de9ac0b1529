#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// The path of a relative name in a folder. None if the name leads out of the folder.
std::optional<std::filesystem::path> PathInside(const std::filesystem::path& folder, std::string_view name);

// Content of a text or binary file, or its first bytes. None if there is no such file.
std::optional<std::string> ReadFile(const std::filesystem::path& file, std::size_t maxSize = SIZE_MAX);

// Permissions for new files. The process's umask removes some of them.
inline constexpr auto OwnerOnly = std::filesystem::perms::owner_read | std::filesystem::perms::owner_write;
inline constexpr auto DefaultPermissions = std::filesystem::perms(0666);

// Keeps other users of the device from a file, if there is one and the disk has permissions.
void HideFromOthers(const std::filesystem::path& file) noexcept;

// Writes a file and creates missing folders. After an error or crash the file has either the old or the new content,
// never a part. The permissions apply from the first byte on.
void WriteFileAtomically(const std::filesystem::path& file, std::string_view content,
                         std::filesystem::perms permissions = DefaultPermissions);

}  // namespace Engine
