#pragma once

#include <string_view>
#include <vector>

namespace Engine {

// Without the blanks, tabs and line ends around it.
std::string_view Trim(std::string_view text);
// The pieces between the separators, empty ones too.
std::vector<std::string_view> Split(std::string_view text, char separator);

}  // namespace Engine
