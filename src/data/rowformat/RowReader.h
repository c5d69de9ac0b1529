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

// Reads the tokens of a row one after the other. If a token is missing or invalid, the functions log an error with file
// and line, and return 0 or an empty text.
class RowReader {
public:
    // By default the first token, the row's keyword, is skipped.
    explicit RowReader(RowParams row, int index = 1) : row_(row), index_(index) {}

    // Returns the whole row with its keyword.
    RowParams Row() const { return row_; }
    int Left() const { return std::max(row_.Count() - index_, 0); }
    bool HasMore() const { return Left() > 0; }
    // Goes back by one token, which will be read again.
    void StepBack() { --index_; }

    std::int32_t Int() { return ZothgridFileParser::GetIntParam(row_, index_++); }
    // "1.5f" is a number, too.
    float Float() { return ZothgridFileParser::GetFloatParam(row_, index_++, /*fSuffixCheck=*/true); }
    Engine::Vec2 Vector2() {
        const float x = Float();
        return {x, Float()};
    }
    // Reads red, green, blue and alpha as integers, of which the lowest byte counts.
    Engine::Color ByteColor() {
        Engine::Color32 color;
        for (std::uint8_t* channel : {&color.r, &color.g, &color.b, &color.a}) {
            *channel = static_cast<std::uint8_t>(Int());
        }
        return Engine::ToColor(color);
    }
    std::string_view Word() { return ZothgridFileParser::GetStringParam(row_, index_++).value_or(""); }
    std::string Text() { return std::string(Word()); }
    // Returns "arrow" for the token "slug/arrow.png".
    std::string FileName() {
        return std::string(ZothgridFileParser::GetFileNameWithoutExtension(row_, index_++).value_or(""));
    }
    // Returns the tokens that are left, joined with spaces. They can still be read one by one.
    std::optional<std::string> Rest() const { return ZothgridFileParser::GetCompoundString(row_, index_); }
    // Reads integers up to a ";" or the end of the row. Other tokens are logged and left out.
    Engine::OrderedSet<std::int32_t> Tags() { return ZothgridFileParser::GetTagsHashSet(row_, index_); }
    // Returns whether a list has another item. Lists end with the row or at a ";", which is skipped.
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
// Reads red, green and blue from 0 to 1.
inline void ReadValue(RowReader& row, Engine::Color& value) {
    value = {};
    for (float* channel : {&value.r, &value.g, &value.b}) *channel = row.Float();
}
inline void ReadValue(RowReader&, bool& value) { value = true; }  // the keyword alone is enough
template <class T>
void ReadValue(RowReader& row, std::optional<T>& value) {
    ReadValue(row, value.emplace());
}
// Adds the rest of the row to the list.
template <class T>
void ReadValue(RowReader& row, std::vector<T>& list) {
    while (row.HasMore()) ReadValue(row, list.emplace_back());
}

}  // namespace Qarn
