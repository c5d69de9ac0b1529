#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Text.h"

namespace Qarn {

// A row of a data file, written as a text: Damage(Row("damage 0 10 5")).
class Row {
public:
    explicit Row(std::string text) : text_(std::move(text)), tokens_(Engine::WordsOf(text_)) {}
    Row(const Row&) = delete;
    operator RowParams() { return RowParams(tokens_); }

private:
    std::string text_;
    std::vector<std::string_view> tokens_;
};

// Reads a file of rows.
inline void ParseRows(IZothgridRowParser& parser, const std::string& text) {
    for (const std::string_view line : Engine::Split(text, '\n')) {
        if (!Engine::Trim(line).empty()) parser.Parse(Row(std::string(line)));
    }
}

// Returns an object with what the rows say: ReadRows<SlugType>("time 2\nflop").
template <class T>
T ReadRows(const std::string& text) {
    T object;
    ParseRows(object, text);
    return object;
}

}  // namespace Qarn
