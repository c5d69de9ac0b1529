#pragma once

#include <string>
#include <string_view>

#include "data/json/Json.h"

namespace Qarn {

// Throws a JsonError with line and column if the text isn't valid JSON.
Json ParseJson(std::string_view text);
// Parses JSON that may also have comments, and commas after the last item of an array or object.
Json ParseHandwrittenJson(std::string_view text);
// The same for a file of the content folder, such as "server/News". Errors name it.
Json RequireJson(std::string_view path);

// Prints JSON without spaces and line breaks. Floats have seven significant digits; infinity and NaN become null.
std::string PrintJson(const Json& json);
// Prints JSON with indentation and a line for each value.
std::string PrintPrettyJson(const Json& json);

}  // namespace Qarn
