#include "data/json/JsonText.h"

#include <fmt/format.h>
#include <simdjson.h>

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace Qarn {

namespace {

using namespace simdjson;

[[noreturn]] void Refuse(std::string_view text, std::size_t place, std::string_view why) {
    const auto line = 1 + std::count(text.begin(), text.begin() + place, '\n');
    throw JsonError(fmt::format("line {} of the JSON: {}", line, why));
}

// Element, here and below, is a value or the whole document.
template <class Element>
Json BuildNumber(Element& element) {
    std::int64_t exact;
    if (element.get_int64().get(exact) == SUCCESS) return exact;
    const std::string_view text = element.raw_json_token();
    const double number = element.get_double();  // throws for what is no number, but gets one of 20 digits wrong
    if (const auto whole = Engine::ParseNumber<std::int64_t>(text)) return *whole;
    return Engine::ParseNumber<double>(text).value_or(number);
}

template <class Element>
Json Build(Element& element, int depth) {
    if (depth > Json::MaxDepth) throw simdjson_error(DEPTH_ERROR);
    switch (element.type()) {
        case ondemand::json_type::array: {
            Json array = Json::Array();
            for (ondemand::value item : element.get_array()) array.Append(Build(item, depth + 1));
            return array;
        }
        case ondemand::json_type::object: {
            Json object = Json::Object();
            for (ondemand::field member : element.get_object()) {
                const std::string_view key = member.unescaped_key();
                object.Add(key, Build(member.value(), depth + 1));
            }
            return object;
        }
        case ondemand::json_type::string:
            return std::string_view(element.get_string());
        case ondemand::json_type::number:
            return BuildNumber(element);
        case ondemand::json_type::boolean:
            return bool(element.get_bool());
        case ondemand::json_type::null:
            break;
    }
    if (!element.is_null()) throw simdjson_error(N_ATOM_ERROR);  // "nul"
    return nullptr;
}

// The UTF-16 unit of an escape such as "\ud83d"; 0 if there is none here.
unsigned EscapedUnit(std::string_view text, std::size_t place) {
    unsigned unit = 0;
    if (place + 6 <= text.size() && text.compare(place, 2, "\\u") == 0) {
        std::from_chars(&text[place + 2], &text[place + 2] + 4, unit, 16);
    }
    return unit;
}

// A server that cuts a name after so many units may leave half an emoji. It becomes U+FFFD, because the library would
// refuse the whole answer.
void ReplaceHalves(padded_string& json) {
    const std::string_view text(json);
    std::size_t place = 0;
    while ((place = text.find('\\', place)) != std::string_view::npos) {
        const unsigned unit = EscapedUnit(text, place), next = EscapedUnit(text, place + 6);
        const bool isHalf = unit >= 0xD800 && unit <= 0xDFFF;
        const bool isPair = isHalf && unit <= 0xDBFF && next >= 0xDC00 && next <= 0xDFFF;
        if (isHalf && !isPair) std::copy_n("fffd", 4, json.data() + place + 2);
        place += isPair ? 12 : 2;
    }
}

// The place behind the quote that closes the one here.
std::size_t EndOfQuote(std::string_view text, std::size_t quote) {
    for (auto place = quote + 1;; place += 2) {
        place = text.find_first_of("\"\\\n", place);
        if (place == std::string_view::npos || text[place] == '\n') Refuse(text, quote, "a text without an end");
        if (text[place] == '"') return place + 1;
    }
}

// Gives back the place behind the comment, if it is one.
std::size_t BlankComment(std::string& text, std::size_t slash) {
    const bool isLine = text.compare(slash, 2, "//") == 0;
    if (!isLine && text.compare(slash, 2, "/*") != 0) return slash + 1;
    const std::string_view end = isLine ? "\n" : "*/";
    const auto found = text.find(end, slash + 2);
    const auto behind = found == std::string::npos ? text.size() : found + end.size();
    std::replace_if(
        text.begin() + slash, text.begin() + behind, [](char c) { return c != '\n'; }, ' ');
    return behind;
}

// Puts blanks in place of comments, and of a comma after the last item.
void BlankExtras(std::string& text) {
    std::size_t place = 0;
    while ((place = text.find_first_of("\"/]}", place)) != std::string::npos) {
        if (text[place] == '"') {
            place = EndOfQuote(text, place);
        } else if (text[place] == '/') {
            place = BlankComment(text, place);
        } else {
            const auto last = std::string_view(text).substr(0, place).find_last_not_of(" \t\r\n");
            if (last != std::string::npos && text[last] == ',') text[last] = ' ';
            ++place;
        }
    }
}

class Printer {
public:
    explicit Printer(bool isPretty) : isPretty_(isPretty) {}

    std::string Print(const Json& json) && {
        Add(json);
        return std::move(text_);
    }

private:
    void Add(const Json& json) {
        switch (json.GetKind()) {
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
                AddValues(json, "[]");
                break;
            case Json::Kind::Object:
                AddValues(json, "{}");
                break;
        }
    }

    void AddNumber(const Json& json) {
        if (const auto whole = json.Whole()) {
            text_ += std::to_string(*whole);
        } else {
            text_ += std::isfinite(json.AsFloat()) ? Engine::ToText(json.AsFloat(), 7) : "null";
        }
    }

    void AddText(std::string_view text) {
        text_ += '"';
        while (!text.empty()) {
            const auto isPlain = [](unsigned char c) { return c >= ' ' && c < 0x80 && c != '"' && c != '\\'; };
            const auto plain = std::find_if_not(text.begin(), text.end(), isPlain) - text.begin();
            text_.append(text, 0, plain);
            text.remove_prefix(plain);
            if (text.empty()) break;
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

    void AddValues(const Json& json, const char* brackets) {
        const auto& values = json.Values();
        text_ += brackets[0];
        ++depth_;
        for (std::size_t i = 0; i < values.size(); ++i) {
            if (i > 0) text_ += ',';
            BreakLine();
            if (json.GetKind() == Json::Kind::Object) {
                AddText(json.Keys()[i]);
                text_ += isPretty_ ? ": " : ":";
            }
            Add(values[i]);
        }
        --depth_;
        if (!values.empty()) BreakLine();
        text_ += brackets[1];
    }

    void BreakLine() {
        if (isPretty_) text_.append("\n").append(4 * depth_, ' ');
    }

    bool isPretty_;
    int depth_ = 0;
    std::string text_;
};

}  // namespace

Json ParseJson(std::string_view text) {
    padded_string padded(text);
    ReplaceHalves(padded);
    ondemand::parser parser;
    ondemand::document document;
    if (const auto error = parser.iterate(padded).get(document)) throw JsonError(error_message(error));

    const char* place = padded.data();
    const auto isAtEnd = [&] { return document.current_location().get(place) == OUT_OF_BOUNDS; };
    try {
        Json json = Build(document, 0);
        if (!isAtEnd()) throw simdjson_error(TRAILING_CONTENT);
        return json;
    } catch (const simdjson_error& error) {
        isAtEnd();
        Refuse(text, place - padded.data(), error.what());
    }
}

Json ParseHandwrittenJson(std::string_view text) {
    if (text.starts_with("\uFEFF")) text.remove_prefix(3);  // some editors begin a file so
    std::string plain(text);
    BlankExtras(plain);
    return ParseJson(plain);
}

std::string PrintJson(const Json& json) { return Printer(false).Print(json); }
std::string PrintPrettyJson(const Json& json) { return Printer(true).Print(json); }

}  // namespace Qarn
