#pragma once

#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

namespace Qarn {

// Beside the readers of tokens, so that GetIntParam(row, 1) finds them without their namespace.
namespace ZothgridFileParser {

// The tokens of a row. They are views of the file's text and good until Parse returns: whoever keeps one keeps it as a
// std::string.
class RowParams {
public:
    explicit RowParams(std::span<std::string_view> tokens) : tokens_(tokens) {}

    int Count() const { return static_cast<int>(tokens_.size()); }
    bool Has(int index) const { return index >= 0 && index < Count(); }
    // Throws if there is no such token, unlike the readers in ZothgridFileParser.h.
    std::string_view& operator[](int index) const {
        if (!Has(index)) throw std::out_of_range("a row has no token " + std::to_string(index));
        return tokens_[index];
    }

    // The tokens from there on; none if there aren't that many.
    RowParams From(int index) const { return RowParams(tokens_.subspan(Has(index) ? index : tokens_.size())); }

    auto begin() const { return tokens_.begin(); }
    auto end() const { return tokens_.end(); }

private:
    std::span<std::string_view> tokens_;
};

}  // namespace ZothgridFileParser

using ZothgridFileParser::RowParams;

// What is filled from the rows of a file.
class IZothgridRowParser {
public:
    virtual ~IZothgridRowParser() = default;

    // Gets the rows one by one in the order of the file. Each has a token at least: its keyword, in most files.
    virtual void Parse(RowParams rowParams) = 0;
};

}  // namespace Qarn
