/*
 * Resolves names inside a folder, reads whole files and replaces files in one step. A write goes
 * to a temporary file next to the target, is forced to the disk and only then renamed over the
 * target, so readers see either the old or the new content. One lock for the whole process puts
 * the writes in sequence.
 */
#include "engine/files/AtomicFile.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <fstream>
#include <mutex>
#include <stdexcept>
#include <system_error>

namespace Engine {

namespace fs = std::filesystem;

namespace {

// Writes a file and waits until it is on the disk.
void WriteAndSync(const fs::path& file, std::string_view content, fs::perms permissions) {
    fs::remove(file);  // a file left by a crash may have other permissions
    // O_EXCL fails if the name still exists, so the file is sure to be created here, and the
    // permissions count only for a file that open creates. O_CLOEXEC keeps it from programs that
    // the process starts.
    const int descriptor =
        open(file.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, static_cast<mode_t>(permissions));
    std::FILE* stream = descriptor < 0 ? nullptr : fdopen(descriptor, "wb");
    // The order matters: fwrite fills the stream's buffer, fflush hands it to the system, and
    // fsync waits for the disk. The first failure skips the rest.
    const bool written = stream && std::fwrite(content.data(), 1, content.size(), stream) == content.size() &&
                         std::fflush(stream) == 0 && fsync(fileno(stream)) == 0;
    // Saved now because fclose may change errno.
    const int error = errno;
    if (stream) std::fclose(stream);
    if (!written) throw std::system_error(error, std::generic_category(), "can't write " + file.string());
}

}  // namespace

std::optional<fs::path> PathInside(const fs::path& folder, std::string_view name) {
    // Normalizing moves any ".." that leads out to the front: "a/../b" becomes "b", but
    // "a/../../b" becomes "../b" and is refused below. This works on the text alone and doesn't
    // touch the disk.
    const fs::path relative = fs::path(name).lexically_normal();
    const bool hasZero = name.find('\0') != name.npos;  // the system would ignore the rest of the name
    if (relative.empty() || relative.is_absolute() || *relative.begin() == ".." || hasZero) return std::nullopt;
    return folder / relative;
}

std::optional<std::string> ReadFile(const fs::path& file, std::size_t maxSize) {
    std::error_code missing;
    if (!fs::is_regular_file(file, missing)) return std::nullopt;
    std::ifstream stream(file, std::ios::binary | std::ios::ate);
    // The stream was opened at its end, so tellg is the file's size. If opening failed, the size
    // is 0 and the stream stays failed, which the check after reading turns into an exception. An
    // empty file gives an empty string.
    std::string content(stream ? std::min(static_cast<std::size_t>(stream.tellg()), maxSize) : 0, '\0');
    stream.seekg(0);
    stream.read(content.data(), static_cast<std::streamsize>(content.size()));
    if (!stream) throw std::runtime_error("can't read " + file.string());
    return content;
}

void HideFromOthers(const fs::path& file) noexcept {
    std::error_code ignored;
    fs::permissions(file, fs::perms::group_all | fs::perms::others_all, fs::perm_options::remove, ignored);
}

void WriteFileAtomically(const fs::path& file, std::string_view content, fs::perms permissions) {
    static std::mutex lock;  // two writes of the same file would use the same temporary file
    std::lock_guard guard(lock);
    // A bare name such as "a.xml" has no parent, and there is no folder to create.
    if (file.has_parent_path()) fs::create_directories(file.parent_path());
    fs::path temporary = file;
    // "a.xml~" is in the same folder and so on the same file system, which rename needs to replace
    // the target in one step.
    temporary += "~";
    try {
        WriteAndSync(temporary, content, permissions);
        fs::rename(temporary, file);
    } catch (...) {
        std::error_code ignored;
        // The error code keeps a failed cleanup from replacing the error that is thrown again
        // below.
        fs::remove(temporary, ignored);
        throw;
    }
}

}  // namespace Engine
