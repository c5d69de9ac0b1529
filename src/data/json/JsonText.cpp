/*
 * Turns JSON text into a tree of Json values, and such a tree back into text. The parser is
 * recursive: ParseValue chooses a method by the next character, and arrays and objects call it
 * again for their items. Its methods consume `rest_` from the front, and Fail works out the line
 * and column from what has been consumed, so a method must not advance past a fault before
 * reporting it. The printer walks a tree in the same way and appends to a single string. Both use
 * PlainLength to handle runs of ordinary characters at once and look closely only at the others.
 */
#include "data/json/JsonText.h"

#include <fmt/format.h>

#include <algorithm>
#include <bit>
#include <charconv>
#include <cmath>
#include <cstring>
#include <iterator>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/files/Assets.h"

namespace Qarn {

namespace {

// Returns how many characters at the start of the text need no escape in JSON: ASCII without quotes, backslashes and
// control characters.
std::size_t PlainLength(std::string_view text) {
    // Multiplying a character by this repeats it in all eight bytes: ' ' * Ones is
    // 0x2020202020202020.
    constexpr std::uint64_t Ones = 0x0101010101010101;
    std::size_t length = 0;
    // Checks eight bytes at a time. In `others` the lowest byte with its highest bit set is the first that isn't plain.
    for (; length + 8 <= text.size(); length += 8) {
        std::uint64_t bytes;
        // Copies the bytes because the text may begin at an address that isn't aligned for a
        // 64-bit integer.
        std::memcpy(&bytes, text.data() + length, 8);
        // Sets the highest bit of a control character: 0x0A - 0x20 gives 0xEA. The borrow can
        // falsify only higher bytes, which come after this one, so the first hit remains right.
        const std::uint64_t controls = bytes - ' ' * Ones;
        // The XOR turns a matching byte into 0, and subtracting 1 makes that 0xFF. Other ASCII
        // characters become 0 to 0x7E, without the highest bit.
        const std::uint64_t quotes = (bytes ^ '"' * Ones) - Ones, backslashes = (bytes ^ '\\' * Ones) - Ones;
        const std::uint64_t others = (bytes | controls | quotes | backslashes) & 0x80 * Ones;
        // If the third byte is the first hit, bit 23 is the lowest one set, and 23 / 8 gives the
        // length 2. This relies on little-endian order, where the first character is in the lowest
        // byte.
        if (others) return length + std::countr_zero(others) / 8;
    }
    // Checks the last bytes, fewer than eight, one by one. As a signed char, a byte from 0x80 on
    // would be negative.
    const auto isPlain = [](unsigned char c) { return c >= ' ' && c < 0x80 && c != '"' && c != '\\'; };
    while (length < text.size() && isPlain(text[length])) ++length;
    return length;
}

bool IsWhitespace(char c) { return c == ' ' || c == '\n' || c == '\r' || c == '\t'; }

// Parses one JSON text.
class Parser {
public:
    // `rest_` is initialized from `text_`, so `text_` must be declared before it. Both only refer
    // to the caller's text, which must outlive the parser.
    Parser(std::string_view text, bool isHandwritten)
        : text_(Engine::WithoutByteOrderMark(text)), rest_(text_), isHandwritten_(isHandwritten) {}

    Json Parse() {
        Json json = ParseValue();
        SkipWhitespace();
        if (!rest_.empty()) Fail("nothing more was expected");
        return json;
    }

private:
    [[noreturn]] void Fail(std::string_view why) const {
        const std::string_view before = text_.substr(0, text_.size() - rest_.size());
        // In the first line rfind returns npos, and npos + 1 is 0, so the line begins with the
        // text.
        const std::string_view line = before.substr(before.rfind('\n') + 1);
        throw JsonError(fmt::format("line {}, column {}: {}", 1 + std::count(before.begin(), before.end(), '\n'),
                                    1 + Engine::Utf16Length(line), rest_.empty() ? "the JSON ends too early" : why));
    }

    // Returns the next character, or 0 at the end of the text.
    char Next() const { return rest_.empty() ? '\0' : rest_.front(); }

    void SkipWhitespace() {
        // Repeats after each comment, since more whitespace or another comment may follow it.
        do {
            std::size_t length = 0;
            while (length < rest_.size() && IsWhitespace(rest_[length])) ++length;
            rest_.remove_prefix(length);
        } while (isHandwritten_ && SkipComment());
    }
    bool SkipComment() {
        if (Next() != '/') return false;
        const bool isLine = rest_.starts_with("//");
        if (!isLine && !rest_.starts_with("/*")) Fail("a comment was expected");
        const std::string_view end = isLine ? "\n" : "*/";
        const std::size_t length = rest_.find(end, 2);
        const bool hasEnd = length != std::string_view::npos;
        // A line comment may end with the text. For an open block comment, this consumes
        // everything, so that Fail reports an early end and needs no reason.
        rest_.remove_prefix(hasEnd ? length + end.size() : rest_.size());
        if (!hasEnd && !isLine) Fail("");
        return true;
    }
    // Skips whitespace in either case, but leaves a character that isn't the expected one for the
    // caller.
    bool Skip(char expected) {
        SkipWhitespace();
        if (Next() != expected) return false;
        rest_.remove_prefix(1);
        return true;
    }

    Json ParseValue() {
        SkipWhitespace();
        switch (Next()) {
            case '{':
                return ParseObject();
            case '[':
                return ParseArray();
            case '"':
                return ParseText();
            case 't':
                return ParseWord("true", true);
            case 'f':
                return ParseWord("false", false);
            case 'n':
                return ParseWord("null", nullptr);
            default:
                // Also gets characters that can't begin a value, and the end of the text.
                // ParseNumber rejects them because it finds no digit.
                return ParseNumber();
        }
    }

    Json ParseWord(std::string_view word, Json value) {
        // Doesn't check what follows the word: "truex" leaves the x, which the caller then
        // rejects.
        if (!rest_.starts_with(word)) Fail("a value was expected");
        rest_.remove_prefix(word.size());
        return value;
    }

    // Parses an array or object from its opening bracket on. Calls `parseItem` for each item.
    void ParseItems(char end, auto parseItem) {
        // Checked on the way in, before the recursion goes deeper. The check in Json::Append would
        // come too late, as it runs only once an item is complete.
        if (++depth_ > Json::MaxDepth) Fail("this is nested too deeply");
        rest_.remove_prefix(1);
        bool hasItem = !Skip(end);
        while (hasItem) {
            parseItem();
            const bool hasComma = Skip(',');
            // After a comma, only handwritten JSON may close the bracket, so "[1,]" is one item
            // there. Otherwise the next round looks for a value at the ']' and fails.
            if (!hasComma || isHandwritten_) hasItem = !Skip(end);
            if (hasItem && !hasComma) Fail(end == ']' ? "',' or ']' was expected" : "',' or '}' was expected");
        }
        --depth_;
    }

    Json ParseArray() {
        Json array = Json::Array();
        ParseItems(']', [&] { array.Append(ParseValue()); });
        return array;
    }
    Json ParseObject() {
        Json object = Json::Object();
        ParseItems('}', [&] {
            SkipWhitespace();
            if (Next() != '"') Fail("a key in quotes was expected");
            const std::string key = ParseText();
            if (!Skip(':')) Fail("':' was expected");
            // A repeated key is added as another member, and lookups by key find the first.
            object.Add(key, ParseValue());
        });
        return object;
    }

    std::string ParseText() {
        rest_.remove_prefix(1);
        std::string text(TakePlain());
        // After a plain run comes a quote, a backslash, a character that isn't ASCII, a control
        // character or the end. TakeNonAscii rejects the last two.
        for (; Next() != '"'; text += TakePlain()) {
            if (Next() == '\\') {
                rest_.remove_prefix(1);
                Engine::AppendCharacter(text, ParseEscape());
            } else {
                text += TakeNonAscii();
            }
        }
        rest_.remove_prefix(1);
        return text;
    }
    std::string_view Take(std::size_t length) {
        const std::string_view taken = rest_.substr(0, length);
        rest_.remove_prefix(length);
        return taken;
    }
    std::string_view TakePlain() { return Take(PlainLength(rest_)); }
    std::string_view TakeNonAscii() {
        if (static_cast<unsigned char>(Next()) < 0x80)
            Fail("a text may hold no line end or control character as it is");
        // Advances a copy, so that Fail reports the position where the character begins.
        std::string_view next = rest_;
        Engine::TakeCharacter(next);
        const std::size_t length = rest_.size() - next.size();
        // A character outside ASCII has at least two bytes in UTF-8, so a single byte is no valid
        // one.
        if (length == 1) Fail("this is no UTF-8");
        return Take(length);
    }

    char32_t ParseEscape() {
        // Paired by position: 'n' is at index 5 in the first text and the line feed at index 5 in
        // the second.
        static constexpr std::string_view Letters = "\"\\/bfnrt", Characters = "\"\\/\b\f\n\r\t";
        if (Next() == 'u') return ParseUnicodeEscape();
        // At the end of the text this looks for 0, which isn't among the letters, and so fails
        // too.
        const std::size_t letter = Letters.find(Next());
        if (letter == std::string_view::npos) Fail("there is no such escape");
        rest_.remove_prefix(1);
        return Characters[letter];
    }
    // Emoji and some other characters are written as two UTF-16 units. A server that truncates a name may leave only
    // one of them, which is read as U+FFFD.
    char32_t ParseUnicodeEscape() {
        const char32_t unit = ParseUtf16Unit();
        if (unit < 0xD800 || unit > 0xDFFF) return unit;
        const std::string_view next = rest_;
        if (unit < 0xDC00 && rest_.starts_with("\\u")) {
            // Removes only the backslash, because ParseUtf16Unit expects the 'u' in front.
            rest_.remove_prefix(1);
            const char32_t second = ParseUtf16Unit();
            // Each unit holds ten bits. For D83D and DE00, 0x3D << 10 is 0xF400, and 0x10000 +
            // 0xF400 + 0x200 gives U+1F600.
            if (second >= 0xDC00 && second <= 0xDFFF) return 0x10000 + ((unit - 0xD800) << 10) + (second - 0xDC00);
            rest_ = next;
        }
        return 0xFFFD;
    }
    char32_t ParseUtf16Unit() {
        const std::string_view digits = rest_.substr(1, 4);
        const auto unit = Engine::ParseHexadecimal(digits);
        // Fewer than four characters may be left near the end of the text, so their number is
        // checked too.
        if (!unit || digits.size() < 4) Fail("four hexadecimal digits were expected");
        rest_.remove_prefix(5);
        return *unit;
    }

    Json ParseNumber() {
        const auto isDigit = [this](std::size_t position) {
            return position < rest_.size() && rest_[position] >= '0' && rest_[position] <= '9';
        };
        const bool isNegative = Next() == '-';
        // `isNegative` also serves as the position of the first digit: 1 behind a minus sign,
        // otherwise 0.
        if (!isDigit(isNegative)) Fail("a value was expected");
        // Allows "0", "-0" and "0.5", but not "01".
        if (rest_[isNegative] == '0' && isDigit(isNegative + 1)) Fail("a number may not begin with 0");

        const char *begin = rest_.data(), *end = begin + rest_.size();
        std::int64_t integer;
        const auto [integerEnd, integerError] = std::from_chars(begin, end, integer);
        const char next = integerEnd == end ? '\0' : *integerEnd;
        // "12" is complete here and stays exact. "2.5" stops at the point and "1E3" at the E, so
        // they are read again from the beginning as floating-point numbers. So is an integer that
        // doesn't fit into 64 bits, which sets the error.
        if (integerError == std::errc() && next != '.' && next != 'e' && next != 'E') {
            rest_.remove_prefix(integerEnd - begin);
            return integer;
        }
        // from_chars would accept "1." as a number, but JSON doesn't.
        if (next == '.' && !isDigit(integerEnd - begin + 1)) Fail("digits were expected behind the point");
        double number;
        const auto [numberEnd, error] = std::from_chars(begin, end, number);
        if (error != std::errc()) Fail("this number is too large or too small");
        // In "1e" the number ends before the e, which is left over and rejected by the caller.
        rest_.remove_prefix(numberEnd - begin);
        return number;
    }

    std::string_view text_;
    std::string_view rest_;
    bool isHandwritten_;
    int depth_ = 0;
};

// Writes a JSON value as text.
class Printer {
public:
    explicit Printer(bool isPretty) : isPretty_(isPretty) {}

    // Needs an rvalue, because it moves the text out and the printer can't be used again.
    std::string Print(const Json& json) && {
        Add(json);
        return std::move(text_);
    }

private:
    void Add(const Json& json) {
        switch (json.GetKind()) {
            // Json::Append ignores values of this kind, so only the root can have it.
            case Json::Kind::Nothing:
            case Json::Kind::Null:
                text_ += "null";
                break;
            case Json::Kind::Boolean:
                text_ += json.AsBool() ? "true" : "false";
                break;
            case Json::Kind::Number:
                AddNumber(json);
                break;
            case Json::Kind::Text:
                AddText(json.AsText());
                break;
            case Json::Kind::Array:
                AddItems(json, "[]");
                break;
            case Json::Kind::Object:
                AddItems(json, "{}");
                break;
        }
    }

    void AddNumber(const Json& json) {
        if (const auto integer = json.Integer()) {
            // The longest 64-bit integer has 20 characters with its sign, and to_chars adds no
            // terminating 0.
            char digits[24];
            text_.append(digits, std::to_chars(digits, std::end(digits), *integer).ptr);
        } else {
            // JSON has no notation for infinity and NaN.
            text_ += std::isfinite(json.AsFloat()) ? Engine::ToText(json.AsFloat(), 7) : "null";
        }
    }

    void AddText(std::string_view text) {
        text_ += '"';
        while (true) {
            const std::size_t plain = PlainLength(text);
            text_.append(text, 0, plain);
            text.remove_prefix(plain);
            if (text.empty()) break;
            // PlainLength stopped here, so this is a quote, a backslash, a control character or
            // one outside ASCII. The latter is written as UTF-8, not as an escape.
            const char32_t character = Engine::TakeCharacter(text);
            if (character == '"' || character == '\\') {
                text_ += '\\';
                text_ += static_cast<char>(character);
            } else if (character == '\n') {
                text_ += "\\n";
            } else if (character < ' ') {
                text_ += fmt::format("\\u{:04x}", static_cast<int>(character));
            } else {
                Engine::AppendCharacter(text_, character);
            }
        }
        text_ += '"';
    }

    void AddItems(const Json& json, const char* brackets) {
        const std::vector<Json>& values = json.Values();
        const bool isObject = json.GetKind() == Json::Kind::Object;
        text_ += brackets[0];
        ++depth_;
        for (std::size_t i = 0; i < values.size(); ++i) {
            if (i > 0) text_ += ',';
            if (isPretty_) BreakLine();
            if (isObject) {
                // The keys and values of an object have the same order, so one index serves for
                // both.
                AddText(json.Keys()[i]);
                text_ += isPretty_ ? ": " : ":";
            }
            Add(values[i]);
        }
        // Lowered before the last line break, so that the closing bracket is indented like the
        // line with the opening one. Empty arrays and objects stay on one line.
        --depth_;
        if (isPretty_ && !values.empty()) BreakLine();
        text_ += brackets[1];
    }

    void BreakLine() { text_.append("\n").append(4 * depth_, ' '); }

    bool isPretty_;
    int depth_ = 0;
    std::string text_;
};

}  // namespace

Json ParseJson(std::string_view text) { return Parser(text, false).Parse(); }
Json ParseHandwrittenJson(std::string_view text) { return Parser(text, true).Parse(); }

Json RequireJson(std::string_view path) {
    const std::string text = Engine::Assets::RequireText(path);
    try {
        return ParseHandwrittenJson(text);
    } catch (const JsonError& error) {
        throw JsonError(fmt::format("{}: {}", path, error.what()));
    }
}

std::string PrintJson(const Json& json) { return Printer(false).Print(json); }
std::string PrintPrettyJson(const Json& json) { return Printer(true).Print(json); }

}  // namespace Qarn
