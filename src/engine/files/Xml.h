#pragma once

#include <cstddef>
#include <pugixml.hpp>
#include <string>
#include <string_view>

// Error handling for XML files that people write.
namespace Engine {

// Adds file and line to a message: "templates/ui/Yes.xml:12: message". `offset` is a position in the file's text, such
// as that of an XML element.
std::string WithLine(std::string_view file, std::string_view text, std::ptrdiff_t offset, std::string_view message);

// Throws std::invalid_argument if an attribute is given twice.
void RequireUniqueAttributes(pugi::xml_node element);

}  // namespace Engine
