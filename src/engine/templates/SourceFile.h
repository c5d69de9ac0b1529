#pragma once

#include <cstddef>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// What a template or scene is read from: content/templates/ui/Yes.xml is the "template" "ui/Yes".
class SourceFile {
public:
    // Throws a TemplateError for a wrong file, and another exception, with the nearest names, for a missing one.
    SourceFile(std::string_view kind, std::string_view path);

    // "Yes"
    const std::string& Name() const { return name_; }
    pugi::xml_node Root() const { return document_.document_element(); }
    // "content/templates/ui/Yes.xml:12: message". Elements know their offsets.
    std::string Fault(std::ptrdiff_t offset, std::string_view message) const;

    // Throws if there is no such file.
    static std::string Text(std::string_view kind, std::string_view path);
    static std::vector<std::string> PathsOfAll(std::string_view kind);

private:
    void RequireProper(pugi::xml_node element) const;

    std::string file_;
    std::string name_;
    std::string text_;
    pugi::xml_document document_;
};

}  // namespace Engine
