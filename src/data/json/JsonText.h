#pragma once

#include <string>
#include <string_view>

#include "data/json/Json.h"

namespace Qarn {

// Throws a JsonError that names the line, where it is known.
Json ParseJson(std::string_view text);
// For files that people write: comments are fine, and so is a comma after the last item.
Json ParseHandwrittenJson(std::string_view text);

// Without any blanks. Floats have seven significant digits; one that is no number becomes null.
std::string PrintJson(const Json& json);
// With a line for each value.
std::string PrintPrettyJson(const Json& json);

}  // namespace Qarn
