#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Removes white space from both ends.
std::string_view Trim(std::string_view text);
// The parts between the separators, including empty ones.
std::vector<std::string_view> Split(std::string_view text, char separator);
// The parts between spaces, without empty ones.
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

// These change and compare only the letters A to Z, whatever the language.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualIgnoringCase(std::string_view a, std::string_view b);

// Removes the byte order mark with which some editors begin a file.
std::string_view WithoutByteOrderMark(std::string_view text);

// The functions below work on UTF-8. Each byte that is no part of a valid character is read as U+FFFD.
bool IsUtf8(std::string_view text);
// Removes the first character from a text that isn't empty, and returns it.
char32_t TakeCharacter(std::string_view& text);
void AppendCharacter(std::string& text, char32_t character);

// Rules of the game that count characters count UTF-16 units, of which an emoji has two.
std::size_t Utf16Length(std::string_view text);
// The longest beginning of the text that has at most so many units and doesn't split a character.
std::string_view Utf16Prefix(std::string_view text, std::size_t units);

}  // namespace Engine
