#pragma once

#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "data/rowformat/ZothgridFileParser.h"

namespace Qarn {

// Reads the tokens of a row one after the other, from the one behind the keyword on. A missing or wrong one is told in
// the log and reads as 0 or as an empty text.
class RowReader {
public:
    explicit RowReader(RowParams row, int index = 1) : row_(row), index_(index) {}

    // The whole row, for readers that want it from its keyword on.
    RowParams Row() const { return row_; }
    int Left() const { return std::max(row_.Count() - index_, 0); }
    bool HasMore() const { return Left() > 0; }
    // The next token is read again.
    void StepBack() { --index_; }

    std::int32_t Int() { return ZothgridFileParser::GetIntParam(row_, index_++); }
    float Float() { return ZothgridFileParser::GetFloatParam(row_, index_++); }
    Engine::Vec2 Vector2() {
        const float x = Float();
        return {x, Float()};
    }
    std::string_view Word() { return ZothgridFileParser::GetStringParam(row_, index_++).value_or(""); }
    std::string Text() { return std::string(Word()); }
    // "arrow" for "slug/arrow.png".
    std::string FileName() {
        return std::string(ZothgridFileParser::GetFileNameWithoutExtension(row_, index_++).value_or(""));
    }
    // Whether the row has another item of a list that ends at a ";" or with the row. Skips the ";".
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

// How values are read for SetField, below. A class that is a field adds an overload beside itself.
inline void ReadValue(RowReader& row, std::int32_t& value) { value = row.Int(); }
inline void ReadValue(RowReader& row, float& value) { value = row.Float(); }
inline void ReadValue(RowReader& row, std::string& value) { value = row.Text(); }
inline void ReadValue(RowReader& row, Engine::Vec2& value) { value = row.Vector2(); }
inline void ReadValue(RowReader&, bool& value) { value = true; }  // the keyword alone switches it on

// Reads one field: {"velocity", SetField<&UnitType::velocity>}.
template <auto Field>
inline constexpr auto SetField = [](auto& object, RowReader& row) { ReadValue(row, object.*Field); };
// One that the file gives as the name of a picture, with or without its folder and ending.
template <auto Field>
inline constexpr auto SetFileName = [](auto& object, RowReader& row) { object.*Field = row.FileName(); };

// What the keywords of a file, or the words within a row, do to the object that is being read.
template <class T>
class RowKeywords {
public:
    using Action = void (*)(T& object, RowReader& row);

    RowKeywords(std::initializer_list<std::pair<std::string_view, Action>> actions) : actions_(actions) {
        std::ranges::sort(actions_, {}, &std::pair<std::string_view, Action>::first);
    }

    // False if there is no such keyword.
    bool Read(std::string_view keyword, T& object, RowReader& row) const {
        const auto found = std::ranges::lower_bound(actions_, keyword, {}, &std::pair<std::string_view, Action>::first);
        if (found == actions_.end() || found->first != keyword) return false;
        found->second(object, row);
        return true;
    }

private:
    std::vector<std::pair<std::string_view, Action>> actions_;
};

}  // namespace Qarn
