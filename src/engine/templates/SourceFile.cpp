/*
 * Loads an XML file and refuses what the parser would let pass, so that readers of the elements
 * can rely on one root of the right kind, unique attributes and no text between elements. The
 * constructor does all of it: ReadText checks the path and reads the file, pugixml parses the
 * text, and CheckElement goes through the tree. Errors in the content are thrown with file and
 * line.
 */
#include "engine/templates/SourceFile.h"

#include <fmt/format.h>

#include <filesystem>
#include <stdexcept>

#include "engine/base/Names.h"
#include "engine/files/Assets.h"
#include "engine/files/Xml.h"
#include "engine/templates/TemplateError.h"

namespace Engine {

namespace {

std::string ReadText(const AssetFiles& files, std::string_view path) {
    // Allows only one path for each file, because a template that contains itself is found by its path.
    const std::string normalized = std::filesystem::path(path).lexically_normal();
    // The path "ui/./Yes" is refused with the advice to write "ui/Yes".
    if (normalized != path) throw std::invalid_argument(fmt::format("write '{}' as '{}'", path, normalized));
    if (auto text = Assets::Read(files.PathOf(path))) return std::move(*text);
    Assets::ThrowMissing(files, path);
}

}  // namespace

SourceFile::SourceFile(const AssetFiles& files, std::string_view path)
    : file_(files.PathOf(path)), name_(SplitPath(path).second), text_(ReadText(files, path)) {
    // The parser works on a copy, so text_ stays as it was read and WithLocation can turn offsets
    // into lines later.
    const pugi::xml_parse_result result =
        document_.load_buffer(text_.data(), text_.size(), pugi::parse_default, pugi::encoding_utf8);
    if (!result) throw TemplateError(WithLocation(result.offset, result.description()));
    for (pugi::xml_node element : document_) {
        CheckElement(element);
        // Root() is the first outermost element, so a second one fails here even if its name is
        // right.
        if (element.name() != files.kind || element != Root()) {
            throw TemplateError(WithLocation(element.offset_debug(),
                                             fmt::format("the outermost element has to be one <{}>", files.kind)));
        }
    }
}

std::string SourceFile::WithLocation(std::ptrdiff_t offset, std::string_view message) const {
    return WithLine("content/" + file_, text_, offset, message);
}

// Finds errors that the parser ignores.
void SourceFile::CheckElement(pugi::xml_node element) const {
    const std::ptrdiff_t offset = element.offset_debug();
    // Spaces and comments don't get here, because parse_default drops them.
    if (element.type() != pugi::node_element) {
        throw TemplateError(WithLocation(
            offset, fmt::format("there is text between elements: '{}'; write it as an attribute", element.value())));
    }
    try {
        RequireUniqueAttributes(element);
    } catch (const std::invalid_argument& error) {
        throw TemplateError(WithLocation(offset, error.what()));
    }
    for (pugi::xml_node child : element) CheckElement(child);
}

}  // namespace Engine
