#pragma once

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/rowformat/ZothgridFileParser.h"
#include "engine/base/Color.h"

namespace Qarn {

// Reads the tokens of a row one after the other. A missing or wrong token is logged, with file and line, and reads as 0
// or as an empty text.
class RowReader {
public:
    // Starts behind the row's keyword.
    explicit RowReader(RowParams row, int index = 1) : row_(row), index_(index) {}

    // The whole row with its keyword.
    RowParams Row() const { return row_; }
    int Left() const { return std::max(row_.Count() - index_, 0); }
    bool HasMore() const { return Left() > 0; }
    // Puts the last token back.
    void StepBack() { --index_; }

    std::int32_t Int() { return ZothgridFileParser::GetIntParam(row_, index_++); }
    // With `fSuffixCheck`, "1.5f" is a number, too.
    float Float(bool fSuffixCheck = false) { return ZothgridFileParser::GetFloatParam(row_, index_++, fSuffixCheck); }
    Engine::Vec2 Vector2() {
        const float x = Float();
        return {x, Float()};
    }
    std::string_view Word() { return ZothgridFileParser::GetStringParam(row_, index_++).value_or(""); }
    std::string Text() { return std::string(Word()); }
    // "arrow" for the token "slug/arrow.png".
    std::string FileName() {
        return std::string(ZothgridFileParser::GetFileNameWithoutExtension(row_, index_++).value_or(""));
    }
    // All tokens that are left, with blanks between them. They can still be read one by one.
    std::optional<std::string> Rest() const { return ZothgridFileParser::GetCompoundString(row_, index_); }
    // Whether a list has another item. Lists end at a ";", which this skips, or with the row.
    bool HasMoreItems() {
        if (!HasMore()) return false;
        if (row_[index_] != ";") return true;
        ++index_;
        return false;
    }

private:
    RowParams row_;
    int index_;
};

// Each type that a keyword can set has an overload of ReadValue, beside the type.
inline void ReadValue(RowReader& row, std::int32_t& value) { value = row.Int(); }
inline void ReadValue(RowReader& row, float& value) { value = row.Float(); }
inline void ReadValue(RowReader& row, std::string& value) { value = row.Text(); }
inline void ReadValue(RowReader& row, std::optional<std::string>& value) {
    value = row.HasMore() ? std::optional(row.Text()) : std::nullopt;
}
inline void ReadValue(RowReader& row, Engine::Vec2& value) { value = row.Vector2(); }
// Red, green and blue from 0 to 1.
inline void ReadValue(RowReader& row, Engine::Color& value) {
    value = {};
    for (float* channel : {&value.r, &value.g, &value.b}) *channel = row.Float();
}
inline void ReadValue(RowReader&, bool& value) { value = true; }  // the keyword alone is enough
template <class T>
void ReadValue(RowReader& row, std::optional<T>& value) {
    ReadValue(row, value.emplace());
}
// Adds all that is left of the row to the list.
template <class T>
void ReadValue(RowReader& row, std::vector<T>& list) {
    while (row.HasMore()) ReadValue(row, list.emplace_back());
}

}  // namespace Qarn
