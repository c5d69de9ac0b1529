#pragma once

#include <cstddef>
#include <pugixml.hpp>
#include <string>
#include <string_view>

// What the XML parser leaves to those who read files that people wrote.
namespace Engine {

// "templates/ui/Yes.xml:12: message", for an offset in the file's text. Elements know theirs.
std::string AtLine(std::string_view file, std::string_view text, std::ptrdiff_t offset, std::string_view message);

// Throws std::invalid_argument if an attribute is given twice.
void RequireSingleAttributes(pugi::xml_node element);

}  // namespace Engine
