#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <pugixml.hpp>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace Art {

using Names = std::vector<std::string_view>;

// Throw with the nearest names.
void RequireKnown(std::string_view kind, std::string_view name, const Names& known);
void RequireAttributes(pugi::xml_node element, const Names& known);

// What is wrong with an element. The file and its line are added where they are known.
struct ElementError : std::runtime_error {
    ElementError(pugi::xml_node element, const std::string& message)
        : runtime_error(message), offset(element.offset_debug()) {}
    std::ptrdiff_t offset;
};
// Reads the elements in another one.
void ForEachChild(pugi::xml_node element, const std::function<void(pugi::xml_node)>& read);

// The file of a figure and those that it extends. What is extended comes first, so that others can change it.
class FigureFiles {
public:
    using Read = std::function<void(pugi::xml_node)>;

    explicit FigureFiles(const std::filesystem::path& file);
    // "unit/grunt" is unit/grunt.xml, or unit/grunt/grunt.xml. None if there is neither.
    static std::optional<std::filesystem::path> Find(const std::filesystem::path& sheet, std::string_view name);

    // The root of each file.
    void ForEachRoot(const Read& read) const;
    // The elements of this name.
    void ForEach(std::string_view name, const Read& read) const;
    std::vector<std::filesystem::path> Paths() const;

private:
    struct File {
        std::filesystem::path path;
        std::string text;
        pugi::xml_document document;

        std::runtime_error Fault(std::ptrdiff_t offset, std::string_view message) const;
    };
    void Open(const std::filesystem::path& path);
    void OpenExtended(const File& file);

    std::vector<File> files_;
    std::vector<std::filesystem::path> open_;  // each is extended by the one before
};

}  // namespace Art
