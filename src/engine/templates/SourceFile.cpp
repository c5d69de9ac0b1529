#include "engine/templates/SourceFile.h"

#include <fmt/format.h>

#include <filesystem>
#include <stdexcept>

#include "engine/base/Names.h"
#include "engine/files/Assets.h"
#include "engine/files/Xml.h"
#include "engine/templates/TemplateError.h"

namespace Engine {

SourceFile::SourceFile(std::string_view kind, std::string_view path)
    : file_(fmt::format("{}s/{}.xml", kind, path)), name_(SplitPath(path).second), text_(Text(kind, path)) {
    const pugi::xml_parse_result result =
        document_.load_buffer(text_.data(), text_.size(), pugi::parse_default, pugi::encoding_utf8);
    if (!result) throw TemplateError(WithLocation(result.offset, result.description()));
    for (pugi::xml_node element : document_) {
        CheckElement(element);
        if (element.name() != kind || element != Root()) {
            throw TemplateError(
                WithLocation(element.offset_debug(), fmt::format("the outermost element has to be one <{}>", kind)));
        }
    }
}

std::string SourceFile::WithLocation(std::ptrdiff_t offset, std::string_view message) const {
    return AtLine("content/" + file_, text_, offset, message);
}

// Finds errors that the parser ignores.
void SourceFile::CheckElement(pugi::xml_node element) const {
    const std::ptrdiff_t offset = element.offset_debug();
    if (element.type() != pugi::node_element) {
        throw TemplateError(WithLocation(
            offset, fmt::format("there is text between elements: '{}'; write it as an attribute", element.value())));
    }
    try {
        RequireSingleAttributes(element);
    } catch (const std::invalid_argument& error) {
        throw TemplateError(WithLocation(offset, error.what()));
    }
    for (pugi::xml_node child : element) CheckElement(child);
}

std::string SourceFile::Text(std::string_view kind, std::string_view path) {
    // Allows only one path for each file, because a template that contains itself is found by its path.
    const std::string normalized = std::filesystem::path(path).lexically_normal();
    if (normalized != path) throw std::invalid_argument(fmt::format("write '{}' as '{}'", path, normalized));
    if (auto text = Assets::File(fmt::format("{}s/{}.xml", kind, path))) return std::move(*text);
    const std::vector<std::string> paths = AllPaths(kind);
    throw std::invalid_argument(UnknownNameMessage(kind, path, {paths.begin(), paths.end()}));
}

std::vector<std::string> SourceFile::AllPaths(std::string_view kind) {
    const std::string folder = fmt::format("{}s/", kind);
    std::vector<std::string> paths;
    for (const std::string& file : Assets::Paths(folder)) {
        if (file.ends_with(".xml")) paths.push_back(file.substr(folder.size(), file.size() - folder.size() - 4));
    }
    return paths;
}

}  // namespace Engine
