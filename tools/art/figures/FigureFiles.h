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

// These throw an error that suggests similar names if a name isn't known.
void RequireKnown(std::string_view kind, std::string_view name, const Names& known);
void RequireAttributes(pugi::xml_node element, const Names& known);

// An error in an XML element. FigureFiles adds the file and the line to the message.
struct ElementError : std::runtime_error {
    ElementError(pugi::xml_node element, const std::string& message)
        : runtime_error(message), offset(element.offset_debug()) {}
    std::ptrdiff_t offset;
};
// Calls a function for each child element. Errors become an ElementError.
void ForEachChild(pugi::xml_node element, const std::function<void(pugi::xml_node)>& read);

// The file of a figure and those that it extends. Extended files come first, so that the others can override them.
class FigureFiles {
public:
    using Read = std::function<void(pugi::xml_node)>;

    explicit FigureFiles(const std::filesystem::path& file);
    // Returns the file of a figure: for "unit/grunt" it is unit/grunt.xml or unit/grunt/grunt.xml.
    static std::optional<std::filesystem::path> Find(const std::filesystem::path& sheet, std::string_view name);

    // Calls a function for the root element of each file.
    void ForEachRoot(const Read& read) const;
    // Calls a function for all elements of this name.
    void ForEach(std::string_view name, const Read& read) const;
    std::vector<std::filesystem::path> Paths() const;

private:
    struct File {
        std::filesystem::path path;
        std::string text;
        pugi::xml_document document;

        std::runtime_error ErrorAt(std::ptrdiff_t offset, std::string_view message) const;
    };
    void Open(const std::filesystem::path& path);
    void OpenExtended(const File& file);

    std::vector<File> files_;
    std::vector<std::filesystem::path> open_;  // each is extended by the one before
};

}  // namespace Art
