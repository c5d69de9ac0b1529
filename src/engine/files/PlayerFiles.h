#pragma once

#include <exception>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Reads and writes files in the player's own folder, by names such as "minimap/forest/01.png". Names that lead out of
// the folder throw std::invalid_argument. Can be used on any thread. Only the player's user account can read the files.
// If the app has no such folder, they are kept in memory.
class PlayerFiles {
public:
    // The system's folder for a program's data: ~/.local/share/NAME on a desktop.
    static std::string DefaultFolder(const char* program);

    static std::optional<std::string> Read(std::string_view name);
    // Returns the file's path on this machine, for libraries that write files themselves. Creates missing folders.
    // Returns none if files are kept in memory.
    static std::optional<std::string> FindPath(std::string_view name);
    // Creates missing folders. After a crash or on a full disk, the old file stays complete.
    static void Write(std::string_view name, std::string_view content);
    static bool Exists(std::string_view name);
    // Does nothing if there is no such file.
    static void Delete(std::string_view name);
    // Replaces an existing file with the new name.
    static void Rename(std::string_view name, std::string_view newName);
    // Returns the first of the names "a.xml", "a.2.xml", "a.3.xml" and so on that no file has.
    static std::string FreeName(std::string_view name);
    // Returns those of these names that files have, if there are gaps of less than ten.
    static std::vector<std::string> FindNumbered(std::string_view name);
    // Renames a damaged file and logs the error, so that the app can start without it: "a.xml" becomes "a.damaged.xml".
    static void SetAside(std::string_view name, std::exception_ptr error) noexcept;

    struct State;
};

}  // namespace Engine
