#pragma once

#include <exception>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// Files in the player's own folder, by names such as "minimap/forest/01.png"; a name that leads out of the folder is
// refused. Content is text or bytes alike. Any thread may use them. On disk, nobody but their owner can read them. An
// app without such a folder keeps them in memory.
class PlayerFiles {
public:
    // Where the system keeps what belongs to a program and its user: ~/.local/share/NAME on a desktop.
    static std::string DefaultFolder(const char* program);

    static std::optional<std::string> Read(std::string_view name);
    // Makes the folders that the name needs. A crash or a full disk leaves the old file whole.
    static void Write(std::string_view name, std::string_view content);
    static bool Exists(std::string_view name);
    // A file that isn't there is fine.
    static void Delete(std::string_view name);
    // Replaces a file that has the new name already.
    static void Rename(std::string_view name, std::string_view newName);
    // Renames a damaged file, so that the app can start without it: "a.xml" becomes "a.damaged.xml". The log says why.
    static void SetAside(std::string_view name, std::exception_ptr error) noexcept;

    struct State;
};

}  // namespace Engine
