#pragma once

#include <cstddef>
#include <pugixml.hpp>
#include <string>
#include <string_view>

#include "engine/files/AssetFiles.h"

namespace Engine {

// The XML file of a template, scene or clip. Its outermost element has the name of its kind.
class SourceFile {
public:
    // Throws a TemplateError if the file has errors, and std::invalid_argument if it doesn't exist.
    SourceFile(const AssetFiles& files, std::string_view path);

    const std::string& Name() const { return name_; }  // "Yes"
    pugi::xml_node Root() const { return document_.document_element(); }
    // Adds file and line to a message: "content/templates/ui/Yes.xml:12: message". `offset` is that of an XML element.
    std::string WithLocation(std::ptrdiff_t offset, std::string_view message) const;

private:
    void CheckElement(pugi::xml_node element) const;

    std::string file_;
    std::string name_;
    std::string text_;
    pugi::xml_document document_;
};

}  // namespace Engine
