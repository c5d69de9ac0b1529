#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Color.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Vectors.h"

// Functions that parse row files. Each line is a row of tokens, separated by spaces or tabs:
//
//   # a comment
//   use tower_common
//   range 170
//   slug 0 type arrow targeting normal
namespace Qarn::ZothgridFileParser {

// A function that parses the text that a "use" row includes.
using UseFile = std::function<void(std::string_view key, IZothgridRowParser& rowParser)>;

// Without `useFile` a "use" row is handled like any other row. Log messages and errors begin with file and line:
// "hints/hints:12: ", or "tower/archer:1: common:5: " in an included text.
void Parse(std::string_view text, IZothgridRowParser& rowParser, std::string_view fileName,
           const UseFile& useFile = nullptr);

// The following functions read tokens. If a token is missing or invalid, they log an error and return 0 or no value.

bool IsIndexValid(RowParams row, int index, std::string_view errorMessageParamType);

std::optional<std::string_view> GetStringParam(RowParams row, int index);
// Rounds toward zero: "2.9" is 2.
std::int32_t GetIntParam(RowParams row, int index);
// With `fSuffixCheck` the number may end with "f", which is removed from the row.
float GetFloatParam(RowParams row, int index, bool fSuffixCheck = false);
bool GetBoolFromIntParam(RowParams row, int index);

Engine::Vec2 GetVector2(RowParams row, int xIndex, int yIndex);
Engine::IVec2 GetVector2Int(RowParams row, int xIndex, int yIndex);

// Reads channels from 0 to 1.
Engine::Color GetColor(RowParams row, int rIndex, int gIndex, int bIndex);
// Reads channels from 0 to 255.
Engine::Color GetColorFromFloatNumbersRepresentingByteValues(RowParams row, int rIndex, int gIndex, int bIndex,
                                                             int aIndex);
// Reads channels as integers, of which only the low 8 bits count.
Engine::Color32 GetColor32(RowParams row, int rIndex, int gIndex, int bIndex, int aIndex);
Engine::Color32 GetColor32NoAlphaIndex(RowParams row, int rIndex, int gIndex, int bIndex, std::uint8_t aValue);

// Returns "blast" for "fx/blast.png".
std::optional<std::string_view> GetFileNameWithoutExtension(RowParams row, int index);

// Appends all tokens except the first to the list.
void GetArrayOfStrings(RowParams row, std::vector<std::string>& toList);

// Returns the tokens from the index on, joined with spaces, or no value if there are none.
std::optional<std::string> GetCompoundString(RowParams row, int startIndex);

// These read up to a separator or the end of the row, and set the index to the next token.
std::optional<std::string> GetCompoundString(RowParams row, int& startIndex, std::string_view endSeparator);
// Reads integers up to a ";".
std::vector<std::int32_t> GetTagsList(RowParams row, int& index);
Engine::OrderedSet<std::int32_t> GetTagsHashSet(RowParams row, int& index);

}  // namespace Qarn::ZothgridFileParser
