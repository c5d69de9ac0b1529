/*
 * Loads the XML file of a figure with all that it extends, and calls functions for their elements.
 * Opening a file first opens the files that it extends, so the list runs from the most basic file
 * to the figure's own. Errors gain their place on the way out: ForEachChild adds the element's
 * offset, and ForEachRoot turns it into a message with file and line.
 */
#include "art/figures/FigureFiles.h"

#include <fmt/format.h>

#include <algorithm>

#include "art/Settings.h"
#include "engine/base/Names.h"
#include "engine/base/Text.h"
#include "engine/files/AtomicFile.h"
#include "engine/files/Xml.h"

namespace Art {

namespace fs = std::filesystem;

void RequireKnown(std::string_view kind, std::string_view name, const Names& known) {
    if (std::count(known.begin(), known.end(), name) == 0)
        throw std::runtime_error(Engine::UnknownNameMessage(kind, name, known));
}

void RequireAttributes(pugi::xml_node element, const Names& known) {
    for (const auto attribute : element.attributes()) RequireKnown("attribute", attribute.name(), known);
}

void ForEachChild(pugi::xml_node element, const std::function<void(pugi::xml_node)>& read) {
    for (const pugi::xml_node child : element.children()) {
        try {
            Engine::RequireUniqueAttributes(child);
            read(child);
        } catch (const ElementError&) {
            // It already has the offset of a deeper element, which is more exact.
            throw;
        } catch (const std::exception& error) {
            throw ElementError(child, error.what());
        }
    }
}

FigureFiles::FigureFiles(const fs::path& file) { Open(file); }

std::optional<fs::path> FigureFiles::Find(const fs::path& sheet, std::string_view name) {
    const fs::path path = sheet / name;
    // The ending is appended instead of replacing one, so a name with a dot stays whole. The first
    // file that exists wins.
    for (const fs::path& file : {fs::path(path.string() + ".xml"), path / (path.filename().string() + ".xml")}) {
        if (fs::exists(file)) return file;
    }
    return std::nullopt;
}

void FigureFiles::Open(const fs::path& path) {
    auto text = Engine::ReadFile(path);
    if (!text) throw std::runtime_error(fmt::format("there is no {}", path.string()));
    // The text is kept because errors need it to turn an offset into a line.
    File file{path, std::move(*text), {}};
    const auto result = file.document.load_buffer(file.text.data(), file.text.size());
    if (!result) throw file.ErrorAt(result.offset, result.description());
    OpenExtended(file);
    files_.push_back(std::move(file));
}

void FigureFiles::OpenExtended(const File& file) {
    open_.push_back(file.path);
    const pugi::xml_node root = file.document.document_element();
    for (const std::string_view name : Engine::WordsOf(root.attribute("extends").value())) {
        const auto path = Find(SheetOf(file.path), name);
        if (!path) throw file.ErrorAt(root.offset_debug(), fmt::format("there is no figure '{}'", name));
        // This has to come before the next check: a file that is still open isn't in files_ yet,
        // so a circle would open its files without end.
        if (std::ranges::count(open_, *path)) throw file.ErrorAt(root.offset_debug(), "it extends itself");
        // Two files may extend the same one, which is then read once, at its first place.
        if (std::ranges::count(files_, *path, &File::path) == 0) Open(*path);
    }
    open_.pop_back();
}

void FigureFiles::ForEachRoot(const Read& read) const {
    for (const File& file : files_) {
        try {
            read(file.document.document_element());
        } catch (const ElementError& error) {
            throw file.ErrorAt(error.offset, error.what());
        } catch (const std::exception& error) {
            // Without an element, the error is placed at the root.
            throw file.ErrorAt(file.document.document_element().offset_debug(), error.what());
        }
    }
}

void FigureFiles::ForEach(std::string_view name, const Read& read) const {
    ForEachRoot([&](pugi::xml_node root) {
        ForEachChild(root, [&](pugi::xml_node element) {
            // Elements of other names are checked too, so a misspelt one fails in the first pass
            // instead of being ignored.
            RequireKnown("element", element.name(),
                         {"measures", "part", "point", "stance", "animation", "alias", "map"});
            if (element.name() == name) read(element);
        });
    });
}

std::vector<fs::path> FigureFiles::Paths() const {
    std::vector<fs::path> paths;
    for (const File& file : files_) paths.push_back(file.path);
    return paths;
}

std::runtime_error FigureFiles::File::ErrorAt(std::ptrdiff_t offset, std::string_view message) const {
    return std::runtime_error(Engine::WithLine(path.string(), text, offset, message));
}

}  // namespace Art
