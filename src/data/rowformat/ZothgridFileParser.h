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

// Texts whose lines are rows of tokens with blanks or tabs between them:
//
//   # a comment
//   use tower_common
//   range 170
//   slug 0 type arrow targeting normal
namespace Qarn::ZothgridFileParser {

// Parses the text that a "use" row names, in the place of that row.
using UseFile = std::function<void(std::string_view key, IZothgridRowParser& rowParser)>;

// Without `useFile`, a "use" row is a row like any other. What is logged or thrown meanwhile begins with the place in
// the file: "hints/hints:12: ", or "tower/archer:1: common:5: " in an included text.
void Parse(std::string_view text, IZothgridRowParser& rowParser, std::string_view fileName,
           const UseFile& useFile = nullptr);

// The readers of tokens. Rows may lack tokens and hold any nonsense: that is told in the debug log and reads as 0, or
// as none where there is no text.

bool IsIndexValid(RowParams row, int index, std::string_view errorMessageParamType);

std::optional<std::string_view> GetStringParam(RowParams row, int index);
// Fractions are cut off: "2.9" is 2.
std::int32_t GetIntParam(RowParams row, int index);
// With `fSuffixCheck`, "1.5f" is a number too, and the row keeps it without the "f".
float GetFloatParam(RowParams row, int index, bool fSuffixCheck = false);
bool GetBoolFromIntParam(RowParams row, int index);

Engine::Vec2 GetVector2(RowParams row, int xIndex, int yIndex);
Engine::IVec2 GetVector2Int(RowParams row, int xIndex, int yIndex);

// From numbers that go from 0 to 1.
Engine::Color GetColor(RowParams row, int rIndex, int gIndex, int bIndex);
// From numbers that go from 0 to 255.
Engine::Color GetColorFromFloatNumbersRepresentingByteValues(RowParams row, int rIndex, int gIndex, int bIndex,
                                                             int aIndex);
// From whole numbers, of which the low 8 bits count.
Engine::Color32 GetColor32(RowParams row, int rIndex, int gIndex, int bIndex, int aIndex);
Engine::Color32 GetColor32NoAlphaIndex(RowParams row, int rIndex, int gIndex, int bIndex, std::uint8_t aValue);

// "blast" for "fx/blast.png".
std::optional<std::string_view> GetFileNameWithoutExtension(RowParams row, int index);

// Appends all tokens but the first.
void GetArrayOfStrings(RowParams row, std::vector<std::string>& toList);

// The tokens from there on with a blank between them; none if there aren't any.
std::optional<std::string> GetCompoundString(RowParams row, int startIndex);

// These read up to an end mark or the end of the row, and leave the index behind what they read.
std::optional<std::string> GetCompoundString(RowParams row, int& startIndex, std::string_view endSeparator);
// Whole numbers up to a ";".
std::vector<std::int32_t> GetTagsList(RowParams row, int& index);
Engine::OrderedSet<std::int32_t> GetTagsHashSet(RowParams row, int& index);

}  // namespace Qarn::ZothgridFileParser
