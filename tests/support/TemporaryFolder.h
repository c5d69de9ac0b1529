#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>
#include <string_view>

namespace Engine {

// A new folder, deleted together with this object.
class TemporaryFolder {
public:
    TemporaryFolder() : path_(mkdtemp((std::filesystem::temp_directory_path() / "test-XXXXXX").string().data())) {}
    TemporaryFolder(const TemporaryFolder&) = delete;
    ~TemporaryFolder() { std::filesystem::remove_all(path_); }

    std::string Path() const { return path_; }

    void Write(std::string_view name, std::string_view content) const {
        const auto file = path_ / name;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file, std::ios::binary) << content;
    }
    // Returns an empty text if there is no such file.
    std::string Read(std::string_view name) const {
        std::ostringstream content;
        content << std::ifstream(path_ / name, std::ios::binary).rdbuf();
        return content.str();
    }

private:
    std::filesystem::path path_;
};

}  // namespace Engine
