#include "server/DatabaseLock.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>

#include <cerrno>
#include <filesystem>
#include <stdexcept>

namespace Qarn {

namespace fs = std::filesystem;

// Follows links, also to a file that doesn't exist yet.
static fs::path FindFile(const fs::path& path) {
    if (fs::exists(path) || !fs::is_symlink(path)) return fs::weakly_canonical(path);
    return FindFile(path.parent_path() / fs::read_symlink(path));
}

void LockForServer(const std::string& database) {
    // The lock has a file of its own: SQLite loses its locks when the process closes the database's.
    const std::string file = FindFile(database), lockFile = file + ".lock";
    const int descriptor = open(lockFile.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);  // stays open
    if (descriptor < 0) throw std::runtime_error(fmt::format("{} can't be written", lockFile));
    // Some network folders have no locks. There the server runs without.
    if (flock(descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        throw std::runtime_error(fmt::format(
            "another server uses {} already: end it first, or give this one another folder with --player", file));
    }
}

}  // namespace Qarn
