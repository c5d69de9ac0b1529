#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace Art {

// Numbers with names. Each may be said by others, "thigh+shin", and changes with them.
class Measures {
public:
    void Set(std::string name, std::string expression) { expressions_[std::move(name)] = std::move(expression); }
    // A number, a measure, or what they make with + - * / and brackets, without blanks: "-0.5*(thigh+shin)".
    double Value(std::string_view expression) const;

private:
    double Sum(std::string_view& rest) const;
    double Product(std::string_view& rest) const;
    double Single(std::string_view& rest) const;
    double Named(std::string_view name) const;

    std::map<std::string, std::string, std::less<>> expressions_;
    mutable int depth_ = 0;  // of measures that are said by others
};

}  // namespace Art
