#pragma once

#include <filesystem>
#include <vector>

#include "art/SvgReader.h"

namespace Art {

// Reads the table art/cards/cards.xml. Each picture shows a figure or a drawing on a backdrop.
std::vector<NamedSvg> ReadCards(const std::filesystem::path& table, SvgReader& reader);

}  // namespace Art
