#include "art/figures/FigureFiles.h"

#include <fmt/format.h>

#include <algorithm>

#include "art/Settings.h"
#include "engine/base/Names.h"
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
            Engine::RequireSingleAttributes(child);
            read(child);
        } catch (const ElementError&) {
            throw;
        } catch (const std::exception& error) {
            throw ElementError(child, error.what());
        }
    }
}

FigureFiles::FigureFiles(const fs::path& file) {
    Open(file);
    std::reverse(files_.begin(), files_.end());
}

void FigureFiles::Open(const fs::path& path) {
    auto text = Engine::ReadFile(path);
    if (!text) throw std::runtime_error(fmt::format("there is no {}", path.string()));
    File& file = files_.emplace_back(path, std::move(*text));
    const auto result = file.document.load_buffer(file.text.data(), file.text.size());
    if (!result) throw file.Fault(result.offset, result.description());
    const pugi::xml_node root = file.document.document_element();
    const std::string base = root.attribute("extends").value();
    if (base.empty()) return;
    const fs::path next = SheetOf(path) / (base + ".xml");
    const std::vector<fs::path> open = Paths();
    if (std::ranges::count(open, next)) throw file.Fault(root.offset_debug(), "it extends itself");
    if (!fs::exists(next)) throw file.Fault(root.offset_debug(), fmt::format("there is no figure '{}'", base));
    Open(next);
}

void FigureFiles::ForEach(std::string_view name, const std::function<void(pugi::xml_node)>& read) const {
    for (const File& file : files_) {
        try {
            ForEachChild(file.document.document_element(), [&](pugi::xml_node element) {
                RequireKnown("element", element.name(), {"measures", "part", "point", "stance", "animation", "map"});
                if (element.name() == name) read(element);
            });
        } catch (const ElementError& error) {
            throw file.Fault(error.offset, error.what());
        }
    }
}

std::vector<fs::path> FigureFiles::Paths() const {
    std::vector<fs::path> paths;
    for (const File& file : files_) paths.push_back(file.path);
    return paths;
}

std::runtime_error FigureFiles::File::Fault(std::ptrdiff_t offset, std::string_view message) const {
    return std::runtime_error(Engine::AtLine(path.string(), text, offset, message));
}

}  // namespace Art
