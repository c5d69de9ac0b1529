/*
 * Turns text positions into line numbers for error messages and rejects elements that repeat an
 * attribute.
 */
#include "engine/files/Xml.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace Engine {

std::string WithLine(std::string_view file, std::string_view text, std::ptrdiff_t offset, std::string_view message) {
    const auto line = 1 + std::count(text.begin(), text.begin() + offset, '\n');
    return fmt::format("{}:{}: {}", file, line, message);
}

void RequireUniqueAttributes(pugi::xml_node element) {
    for (pugi::xml_attribute attribute : element.attributes()) {
        // The lookup by name finds the first match, so a later duplicate compares unequal to it.
        if (element.attribute(attribute.name()) == attribute) continue;
        throw std::invalid_argument(fmt::format("'{}' is given twice", attribute.name()));
    }
}

}  // namespace Engine
