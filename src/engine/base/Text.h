#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Without the blanks, tabs and line ends around it.
std::string_view Trim(std::string_view text);
// The pieces between the separators, empty ones too.
std::vector<std::string_view> Split(std::string_view text, char separator);
// What stands between blanks.
std::vector<std::string_view> WordsOf(std::string_view text);
template <class Texts>
std::string Join(const Texts& texts, std::string_view separator) {
    std::string joined;
    for (bool first = true; std::string_view text : texts) {
        if (!first) joined += separator;
        joined += text;
        first = false;
    }
    return joined;
}
std::string Replace(std::string_view text, std::string_view old, std::string_view replacement);

// Letter case counts for A to Z only, whatever the language.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualIgnoringCase(std::string_view a, std::string_view b);

// Some editors begin a file with an invisible character, the byte order mark.
std::string_view WithoutByteOrderMark(std::string_view text);

// Text is UTF-8. Each byte that belongs to no character reads as U+FFFD.
bool IsUtf8(std::string_view text);
// Takes the first character off a text that isn't empty.
char32_t TakeCharacter(std::string_view& text);
void AppendCharacter(std::string& text, char32_t character);

// Rules that count characters count UTF-16 units, of which an emoji has two.
std::size_t Utf16Length(std::string_view text);
// As much of the beginning as has no more than so many units; never a part of a character.
std::string_view Utf16Prefix(std::string_view text, std::size_t units);

}  // namespace Engine
