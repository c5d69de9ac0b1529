/*
 * Fills the placeholders of a text with arguments and writes numbers the way their specifiers ask.
 * Format copies the literal stretches and hands the inside of each pair of braces to Fill, which
 * picks the argument by its index and calls ToText on it. ToText then chooses a helper by the
 * stored type and the specifier's first letter. A format that can't be filled ends in a
 * FormatError, so a partly filled text is never returned.
 */
#include "engine/base/Format.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Numbers.h"

namespace Engine {

namespace {

// Reads what follows the specifier's letter, so the specifier mustn't be empty. A lone "D" throws,
// and the limit of 99 bounds the length of the result.
int DigitCount(std::string_view specifier) {
    const auto count = ParseNumber<std::int32_t>(specifier.substr(1));
    if (!count || *count < 0 || *count > 99) throw FormatError(fmt::format("{} has no number of digits", specifier));
    return *count;
}

// "D2"
std::string WithDigits(std::int64_t value, std::string_view specifier) {
    return fmt::format("{:0{}}", value, DigitCount(specifier) + (value < 0));  // the width includes the sign
}

// "N0"
std::string WithGroups(double value, std::string_view specifier) {
    std::string text = ToFixed(value, DigitCount(specifier));
    const auto first = text.starts_with('-') ? 1 : 0;
    // Goes from right to left, so that the positions still to come stay valid: "-1234567" gets
    // commas at 5 and then at 2, which gives "-1,234,567". Counting from `first` keeps a comma
    // from following the sign in "-123".
    for (auto at = std::min(text.find('.'), text.size()); at > first + 3u;) text.insert(at -= 3, ",");
    return text;
}

// "0", "0.0", "0.0#"
std::string WithDecimals(double value, std::string_view specifier) {
    const std::string_view decimals = specifier.substr(std::min<std::size_t>(specifier.size(), 2));
    // For "0.0#" the decimals are "0#" and `kept` is 1, so 2.00 may lose one zero and becomes
    // "2.0". A 0 after a # is rejected.
    const auto kept = std::min(decimals.find_first_not_of('0'), decimals.size());
    const bool isKnown = (specifier == "0" || specifier.starts_with("0.")) &&
                         decimals.find_first_not_of('#', kept) == std::string_view::npos;
    if (!isKnown) throw FormatError(fmt::format("{} doesn't fit this number", specifier));

    std::string text = ToFixed(value, static_cast<int>(decimals.size()));
    for (auto left = decimals.size() - kept; left > 0 && text.back() == '0'; --left) text.pop_back();
    if (text.back() == '.') text.pop_back();
    return text;
}

std::string Fill(std::string_view placeholder, std::span<const FormatArgument> arguments) {
    const auto colon = placeholder.find(':');
    const auto index = ParseNumber<std::int32_t>(placeholder.substr(0, colon));
    if (!index || *index < 0 || *index >= std::ssize(arguments)) {
        throw FormatError(fmt::format("{{{}}} names none of {} arguments", placeholder, arguments.size()));
    }
    return arguments[*index].ToText(colon == std::string_view::npos ? "" : placeholder.substr(colon + 1));
}

}  // namespace

FormatArgument::FormatArgument(float value) : value_(ToDecimal(value)) {}

std::string FormatArgument::ToText(std::string_view specifier) const {
    if (const auto* text = std::get_if<std::string>(&value_)) return *text;
    const auto* whole = std::get_if<std::int64_t>(&value_);
    if (whole && specifier.empty()) return std::to_string(*whole);
    if (whole && specifier.starts_with('D')) return WithDigits(*whole, specifier);
    // From here on whole numbers are treated as doubles. A double with a D specifier ends up in
    // WithDecimals, which throws.
    const double number = whole ? static_cast<double>(*whole) : std::get<double>(value_);
    if (specifier.empty()) return Engine::ToText(number, 15);
    return specifier.starts_with('N') ? WithGroups(number, specifier) : WithDecimals(number, specifier);
}

std::string Format(std::string_view format, std::span<const FormatArgument> arguments) {
    std::string text;
    while (!format.empty()) {
        const auto brace = std::min(format.find_first_of("{}"), format.size());
        text += format.substr(0, brace);
        format.remove_prefix(brace);
        if (format.empty()) break;

        if (format.starts_with("{{") || format.starts_with("}}")) {
            text += format.front();
            format.remove_prefix(2);
            continue;
        }
        // Doubled braces were handled above, so an `end` of 0 means a single closing brace.
        const auto end = format.find('}');
        if (end == 0 || end == std::string_view::npos) throw FormatError("a format has an unmatched brace");
        text += Fill(format.substr(1, end - 1), arguments);
        format.remove_prefix(end + 1);
    }
    return text;
}

}  // namespace Engine
