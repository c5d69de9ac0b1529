/*
 * Keeps the latest 200 lines in memory and appends each line to a file as well, if a path for it
 * is found.
 */
#include "engine/services/ServiceLog.h"

#include <filesystem>
#include <fstream>
#include <system_error>

#include "engine/files/PlayerFiles.h"

namespace Engine {

void ServiceLog::Add(std::string line) {
    constexpr std::size_t KeptLines = 200, LargestFile = 50'000;
    if (const auto path = PlayerFiles::FindPath(file_)) {
        std::error_code ignored;  // there may be no file yet
        const auto size = std::filesystem::file_size(*path, ignored);
        // Runs before the append, and an earlier ".old" file is replaced.
        if (!ignored && size > LargestFile) std::filesystem::rename(*path, *path + ".old", ignored);
        std::ofstream(*path, std::ios::app) << line << '\n';
    }
    lines_.push_back(std::move(line));
    if (lines_.size() > KeptLines) lines_.pop_front();
}

}  // namespace Engine
