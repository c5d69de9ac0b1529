#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace Art {

// Named numbers, which can be expressions of other ones, such as "thigh+shin".
class Measures {
public:
    void Set(std::string name, std::string expression) { expressions_[std::move(name)] = std::move(expression); }
    // Returns the value of an expression of numbers, names, + - * / and parentheses, without spaces:
    // "-0.5*(thigh+shin)".
    double Value(std::string_view expression) const;

private:
    double Sum(std::string_view& rest) const;
    double Product(std::string_view& rest) const;
    double Factor(std::string_view& rest) const;
    double NamedValue(std::string_view name) const;

    std::map<std::string, std::string, std::less<>> expressions_;
    mutable int depth_ = 0;  // depth of nested names
};

}  // namespace Art
