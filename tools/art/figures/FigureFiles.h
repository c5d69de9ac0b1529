#pragma once

#include <filesystem>
#include <functional>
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

// The file of a figure and those that it extends.
class FigureFiles {
public:
    explicit FigureFiles(const std::filesystem::path& file);

    // Reads the elements of this name. Those of the base come first, so that others can change them.
    void ForEach(std::string_view name, const std::function<void(pugi::xml_node)>& read) const;
    std::vector<std::filesystem::path> Paths() const;

private:
    struct File {
        std::filesystem::path path;
        std::string text;
        pugi::xml_document document;

        std::runtime_error Fault(std::ptrdiff_t offset, std::string_view message) const;
    };
    void Open(const std::filesystem::path& path);

    std::vector<File> files_;
};

}  // namespace Art
