/*
 * Converts texts from files to basic values, vectors and colours. Each function checks the text
 * before it assigns, so a text that is rejected with an exception leaves the value as it was.
 */
#include "engine/templates/FieldTexts.h"

#include <fmt/format.h>

#include "engine/base/Text.h"

namespace Engine {

std::vector<float> ParseNumbers(std::string_view text) {
    std::vector<float> numbers;
    for (std::string_view word : WordsOf(text)) numbers.push_back(RequireNumber<float>(word));
    return numbers;
}

void ReadText(std::string_view text, bool& value) {
    // The spelling has to match exactly: "True" and "1" are errors.
    if (text != "true" && text != "false")
        throw std::invalid_argument(fmt::format("'{}' is neither true nor false", text));
    value = text == "true";
}

void ReadText(std::string_view text, std::string& value) { value = text; }

void ReadText(std::string_view text, Vec2& value) {
    const auto numbers = ParseNumbers(text);
    if (numbers.size() != 2) throw std::invalid_argument(fmt::format("'{}' should be two numbers: \"10 20\"", text));
    value = {numbers[0], numbers[1]};
}

void ReadText(std::string_view text, Vec3& value) {
    const auto numbers = ParseNumbers(text);
    if (numbers.size() != 2 && numbers.size() != 3) {
        throw std::invalid_argument(fmt::format("'{}' should be two or three numbers: \"10 20\"", text));
    }
    // With two numbers, z comes from the value passed in, so callers have to fill that in first.
    // If it holds (1, 2, 5), "10 20" makes it (10, 20, 5).
    value = {numbers[0], numbers[1], numbers.size() == 3 ? numbers[2] : value.z};
}

void ReadText(std::string_view text, Color& value) {
    const auto color = ParseColor(text);
    if (!color) throw std::invalid_argument(fmt::format("'{}' isn't a colour like \"#RRGGBB\" or \"#RRGGBBAA\"", text));
    value = *color;
}

}  // namespace Engine
