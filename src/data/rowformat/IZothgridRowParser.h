#pragma once

#include <span>
#include <string_view>

namespace Qarn {

class RowReader;

// RowParams is in the namespace of the functions that read tokens, so that GetIntParam(row, 1) compiles without it.
namespace ZothgridFileParser {

// The tokens of a row. They point into the file's text and are only valid until Parse returns: store copies of them.
class RowParams {
public:
    explicit RowParams(std::span<std::string_view> tokens) : tokens_(tokens) {}

    int Count() const { return static_cast<int>(tokens_.size()); }
    bool Has(int index) const { return index >= 0 && index < Count(); }
    // Throws if there is no such token, unlike the functions in ZothgridFileParser.h.
    std::string_view& operator[](int index) const;

    // Returns the tokens from the index on.
    RowParams From(int index) const;

    auto begin() const { return tokens_.begin(); }
    auto end() const { return tokens_.end(); }

private:
    std::span<std::string_view> tokens_;
};

}  // namespace ZothgridFileParser

using ZothgridFileParser::RowParams;

// Interface of classes that are loaded from the rows of a file.
class IZothgridRowParser {
public:
    virtual ~IZothgridRowParser() = default;

    // Called for each row in the order of the file. A row has at least one token, which in most files is its keyword.
    virtual void Parse(RowParams rowParams) = 0;
};

}  // namespace Qarn
