/*
 * Helpers for ASCII and UTF-8 text, kept free of state. The splitting and trimming functions
 * return views into the text they are given, so that text must outlive the results; Replace and
 * the case functions build new strings. TakeCharacter is the one decoder: the checks and the
 * UTF-16 counts call it until their view is empty, which ends because each call removes at least
 * one byte.
 */
#include "engine/base/Text.h"

#include <algorithm>
#include <bit>

namespace Engine {

namespace {

constexpr char32_t ReplacementCharacter = 0xFFFD;

char Lower(char c) { return c >= 'A' && c <= 'Z' ? c + ('a' - 'A') : c; }
char Upper(char c) { return c >= 'a' && c <= 'z' ? c - ('a' - 'A') : c; }

// Characters above U+FFFF are a surrogate pair in UTF-16.
std::size_t UnitsOf(char32_t character) { return character > 0xFFFF ? 2 : 1; }

}  // namespace

std::string_view Trim(std::string_view text) {
    constexpr std::string_view WhiteSpace = " \t\n\v\f\r";
    const auto first = text.find_first_not_of(WhiteSpace);
    // Text that is empty or all white space ends here, so the search from the end below always
    // finds something.
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(WhiteSpace) - first + 1);
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    while (true) {
        const auto end = text.find(separator);
        // Without another separator, end is npos and substr takes the whole rest. So "a,,b" gives
        // "a", "" and "b", and an empty text gives one empty piece.
        pieces.push_back(text.substr(0, end));
        if (end == std::string_view::npos) return pieces;
        text.remove_prefix(end + 1);
    }
}

std::vector<std::string_view> WordsOf(std::string_view text) {
    std::vector<std::string_view> words = Split(text, ' ');
    // Several spaces in a row, or spaces at the ends, leave empty pieces in Split's result.
    std::erase(words, "");
    return words;
}

std::string Replace(std::string_view text, std::string_view old, std::string_view replacement) {
    std::string result;
    while (true) {
        // An empty old text would be found at position 0 again and again without shortening the
        // text, so it counts as not found and the text is returned unchanged.
        const auto found = old.empty() ? std::string_view::npos : text.find(old);
        result += text.substr(0, found);
        if (found == std::string_view::npos) return result;
        result += replacement;
        // The search goes on behind the match and never looks into the replacement: replacing "aa"
        // by "b" in "aaa" gives "ba".
        text.remove_prefix(found + old.size());
    }
}

std::string ToLower(std::string_view text) {
    std::string result(text);
    std::transform(result.begin(), result.end(), result.begin(), Lower);
    return result;
}

std::string ToUpper(std::string_view text) {
    std::string result(text);
    std::transform(result.begin(), result.end(), result.begin(), Upper);
    return result;
}

bool EqualIgnoringCase(std::string_view a, std::string_view b) {
    // With both ends given, std::equal is false for texts of different lengths instead of reading
    // past the shorter one.
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return Lower(x) == Lower(y); });
}

std::string_view WithoutByteOrderMark(std::string_view text) {
    // The mark U+FEFF takes three bytes in UTF-8.
    return text.starts_with("\uFEFF") ? text.substr(3) : text;
}

char32_t TakeCharacter(std::string_view& text) {
    // The smallest character that needs a number of bytes. Longer encodings of smaller ones are invalid.
    constexpr char32_t MinBySize[] = {0, 0, 0x80, 0x800, 0x10000};
    const auto lead = static_cast<unsigned char>(text.front());
    // The leading one bits of the first byte tell the length: none for ASCII, two to four for
    // longer characters. A single one marks a continuation byte, which can't begin a character.
    const std::size_t ones = std::countl_one(lead), length = std::max<std::size_t>(ones, 1);
    bool valid = ones != 1 && ones <= 4 && length <= text.size();
    // Keeps the payload bits of the first byte. For the bytes C3 A9, ones is 2 and the mask 1F,
    // which leaves 3; the loop then makes 3 << 6 | 29 = E9, the character U+00E9.
    char32_t character = lead & (0x7F >> ones);
    for (std::size_t i = 1; valid && i < length; ++i) {
        const auto byte = static_cast<unsigned char>(text[i]);
        // Each further byte must begin with the bits 10. The loop stops at the first that doesn't,
        // and the length check above keeps it within the text.
        valid = std::countl_one(byte) == 1;
        character = character << 6 | (byte & 0x3F);
    }
    const bool isSurrogate = character >= 0xD800 && character <= 0xDFFF;
    // valid must be tested first: length can be up to 8 for a bad first byte, which would be past
    // the end of MinBySize.
    valid = valid && character >= MinBySize[length] && character <= 0x10FFFF && !isSurrogate;
    // After an error only one byte goes, so a valid character that begins at the next byte is
    // still read.
    text.remove_prefix(valid ? length : 1);
    return valid ? character : ReplacementCharacter;
}

void AppendCharacter(std::string& text, char32_t character) {
    if (character < 0x80) {
        text += static_cast<char>(character);
        return;
    }
    const int length = character < 0x800 ? 2 : character < 0x10000 ? 3 : 4;
    // The low byte of the shifted FF00 has as many leading ones as the character has bytes; the
    // cast drops the rest. U+00E9 has length 2, so this gives C0 | 3 = C3, and the loop adds 80 |
    // 29 = A9.
    text += static_cast<char>(0xFF00 >> length | character >> 6 * (length - 1));
    for (int i = length - 2; i >= 0; --i) text += static_cast<char>(0x80 | (character >> 6 * i & 0x3F));
}

bool IsUtf8(std::string_view text) {
    while (!text.empty()) {
        const auto before = text.size();
        // A text may properly contain U+FFFD, which takes three bytes. Only a replacement
        // character for which a single byte was removed means an error.
        if (TakeCharacter(text) == ReplacementCharacter && before - text.size() == 1) return false;
    }
    return true;
}

std::size_t Utf16Length(std::string_view text) {
    std::size_t units = 0;
    while (!text.empty()) units += UnitsOf(TakeCharacter(text));
    return units;
}

std::string_view Utf16Prefix(std::string_view text, std::size_t units) {
    std::string_view rest = text;
    while (!rest.empty()) {
        // Decodes from a copy, so that rest still begins with the character if that one doesn't
        // fit.
        std::string_view next = rest;
        const std::size_t more = UnitsOf(TakeCharacter(next));
        // Compared before subtracting, because units is unsigned and would wrap around. With 2
        // units, "a" and an emoji give only "a": 1 unit is left and the emoji needs 2.
        if (more > units) break;
        units -= more;
        rest = next;
    }
    return text.substr(0, text.size() - rest.size());
}

}  // namespace Engine
