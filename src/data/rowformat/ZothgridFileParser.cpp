/*
 * Splits a text into lines and tokens without copying it, and passes the rows to a row parser or,
 * for "use" rows with a key, to a callback. The row parser then reads tokens by index with the
 * functions below. Those log a missing or invalid number and go on with 0, whereas an exception
 * ends the parse. A log context adds file and line to the messages.
 */
#include "data/rowformat/ZothgridFileParser.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>
#include <stdexcept>

#include "engine/base/Names.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/files/Log.h"
#include "framework/Logging.h"

namespace Qarn::ZothgridFileParser {

using Brimwick::Logging;

namespace {

std::string_view TakeLine(std::string_view& text) {
    const auto end = std::min(text.find('\n'), text.size());
    std::string_view line = text.substr(0, end);
    // Without a line break `end` is the size of the text, and end + 1 would go past the end of the
    // view.
    text.remove_prefix(std::min(end + 1, text.size()));
    if (line.ends_with('\r')) line.remove_suffix(1);
    return line;
}

void SplitIntoTokens(std::string_view line, std::vector<std::string_view>& tokens) {
    constexpr std::string_view Separators = " \t";
    tokens.clear();
    for (auto start = line.find_first_not_of(Separators); start != std::string_view::npos;) {
        const auto end = std::min(line.find_first_of(Separators, start), line.size());
        tokens.push_back(line.substr(start, end - start));
        start = line.find_first_not_of(Separators, end);
    }
}

float ReadNumber(RowParams row, int index, const char* type) {
    if (!IsIndexValid(row, index, type)) return 0;
    if (const auto number = Engine::ParseNumber<float>(row[index])) return *number;
    Logging::LogErrorFormat("ZothgridFileParser: failed to parse {0} param: '{1}'", type, row[index]);
    return 0;
}

// Keeps the lowest byte: 256 becomes 0, and -1 becomes 255.
std::uint8_t GetByte(RowParams row, int index) { return static_cast<std::uint8_t>(GetIntParam(row, index)); }

std::string JoinTokens(RowParams row, int first, int last) {
    return Engine::Join(std::span(row.begin() + first, row.begin() + last), " ");
}

// Moves the index past each token it reads, even one that isn't a number, and past the ";". For "3
// x 5 ; 7" it adds 3 and 5, logs x and leaves the index at the 7.
template <class Add>
void ReadTags(RowParams row, int& index, Add add) {
    while (row.Has(index)) {
        const std::string_view token = row[index++];
        if (token == ";") return;
        if (const auto tag = Engine::ParseNumber<std::int32_t>(token)) {
            add(*tag);
        } else {
            Logging::LogErrorFormat("Failed to parse string {0} to int", token);
        }
    }
}

}  // namespace

void Parse(std::string_view text, IZothgridRowParser& rowParser, std::string_view fileName, const UseFile& useFile) {
    int line = 0;
    // Captures the line by reference, so a message names the row that is current when it is
    // logged.
    const auto location = [&] { return fmt::format("{}:{}: ", fileName, line); };
    const Engine::LogContext context(location);
    std::vector<std::string_view> tokens;
    text = Engine::WithoutByteOrderMark(text);
    try {
        while (!text.empty()) {
            // Counted before blank lines and comments are skipped, so that the numbers match the
            // file.
            ++line;
            SplitIntoTokens(TakeLine(text), tokens);
            if (tokens.empty() || tokens[0].starts_with('#')) continue;
            // Without a callback a "use" row goes to the row parser like any other.
            if (!useFile || tokens[0] != "use") {
                rowParser.Parse(RowParams(tokens));
            } else if (tokens.size() > 1) {
                useFile(tokens[1], rowParser);
            }
        }
    } catch (const std::exception& error) {
        // An error in an included text passes through here once for each open text, so its message
        // shows the whole path, such as "a:3: b:7: ". Rows parsed before the error stay in the row
        // parser.
        throw std::runtime_error(location() + error.what());
    }
}

std::string_view& RowParams::operator[](int index) const {
    if (!Has(index)) throw std::out_of_range("a row has no token " + std::to_string(index));
    return tokens_[index];
}

// An index outside the row, even a negative one, gives an empty row.
RowParams RowParams::From(int index) const { return RowParams(tokens_.subspan(Has(index) ? index : tokens_.size())); }

bool IsIndexValid(RowParams row, int index, std::string_view errorMessageParamType) {
    if (row.Has(index)) return true;
    Logging::LogErrorFormat("ZothgridFileParser: {0} param index out of bounds", errorMessageParamType);
    return false;
}

std::optional<std::string_view> GetStringParam(RowParams row, int index) {
    return IsIndexValid(row, index, "string") ? std::optional(row[index]) : std::nullopt;
}

// The token is read as a float first, so whole numbers are exact only up to 16777216.
std::int32_t GetIntParam(RowParams row, int index) { return Engine::ToInt(ReadNumber(row, index, "int")); }

float GetFloatParam(RowParams row, int index, bool fSuffixCheck) {
    // Cuts the "f" from the token itself, so other copies of this row see "1.5" afterwards, too.
    // Has comes first because row[index] throws for a missing token, which ReadNumber only logs.
    if (fSuffixCheck && row.Has(index) && row[index].ends_with('f')) row[index].remove_suffix(1);
    return ReadNumber(row, index, "float");
}

bool GetBoolFromIntParam(RowParams row, int index) { return GetIntParam(row, index) != 0; }

Engine::Vec2 GetVector2(RowParams row, int xIndex, int yIndex) {
    return {GetFloatParam(row, xIndex), GetFloatParam(row, yIndex)};
}

Engine::IVec2 GetVector2Int(RowParams row, int xIndex, int yIndex) {
    return {GetIntParam(row, xIndex), GetIntParam(row, yIndex)};
}

Engine::Color GetColor(RowParams row, int rIndex, int gIndex, int bIndex) {
    return {GetFloatParam(row, rIndex), GetFloatParam(row, gIndex), GetFloatParam(row, bIndex), 1};
}

Engine::Color GetColorFromFloatNumbersRepresentingByteValues(RowParams row, int rIndex, int gIndex, int bIndex,
                                                             int aIndex) {
    return {GetFloatParam(row, rIndex) / 255, GetFloatParam(row, gIndex) / 255, GetFloatParam(row, bIndex) / 255,
            GetFloatParam(row, aIndex) / 255};
}

Engine::Color32 GetColor32(RowParams row, int rIndex, int gIndex, int bIndex, int aIndex) {
    return GetColor32NoAlphaIndex(row, rIndex, gIndex, bIndex, GetByte(row, aIndex));
}

Engine::Color32 GetColor32NoAlphaIndex(RowParams row, int rIndex, int gIndex, int bIndex, std::uint8_t aValue) {
    return {GetByte(row, rIndex), GetByte(row, gIndex), GetByte(row, bIndex), aValue};
}

std::optional<std::string_view> GetFileNameWithoutExtension(RowParams row, int index) {
    const auto path = GetStringParam(row, index);
    return path ? std::optional(Engine::FileStem(*path)) : std::nullopt;
}

void GetArrayOfStrings(RowParams row, std::vector<std::string>& toList) {
    for (int i = 1; i < row.Count(); ++i) toList.emplace_back(row[i]);
}

// Joins with single spaces, so wider gaps in the file are lost. A missing token isn't logged here.
std::optional<std::string> GetCompoundString(RowParams row, int startIndex) {
    return row.Has(startIndex) ? std::optional(JoinTokens(row, startIndex, row.Count())) : std::nullopt;
}

std::optional<std::string> GetCompoundString(RowParams row, int& startIndex, std::string_view endSeparator) {
    const int first = startIndex;
    while (row.Has(startIndex) && row[startIndex] != endSeparator) ++startIndex;
    // For "say Hello there ; 5" from index 1 with the separator ";", first is 1 and last is 3. The
    // index then moves to 4, behind the separator, even if no text came before it.
    const int last = startIndex;
    if (row.Has(startIndex)) ++startIndex;
    return last > first ? std::optional(JoinTokens(row, first, last)) : std::nullopt;
}

std::vector<std::int32_t> GetTagsList(RowParams row, int& index) {
    std::vector<std::int32_t> tags;
    ReadTags(row, index, [&](std::int32_t tag) { tags.push_back(tag); });
    return tags;
}

Engine::OrderedSet<std::int32_t> GetTagsHashSet(RowParams row, int& index) {
    Engine::OrderedSet<std::int32_t> tags;
    ReadTags(row, index, [&](std::int32_t tag) {
        // The condition does the adding, so the set would stay empty without this line. A
        // duplicate is logged and the set keeps one.
        Logging::AssertFormat(tags.Add(tag), "{0} already exists in Tags HashSet", tag);
    });
    return tags;
}

}  // namespace Qarn::ZothgridFileParser
