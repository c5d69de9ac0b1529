/*
 * Evaluates arithmetic text by recursive descent: a sum reads products, a product reads factors,
 * and a factor is a negation, a parenthesis, a number or a name. They share one string_view, which
 * shrinks as they read. A name leads back to Value with its stored expression, so it is worked out
 * anew at each use, and measures can be set in any order before that.
 */
#include "art/figures/Measures.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "engine/base/Names.h"
#include "engine/base/Numbers.h"

namespace Art {

namespace {

bool Take(std::string_view& rest, char c) {
    if (!rest.starts_with(c)) return false;
    rest.remove_prefix(1);
    return true;
}

// An operator ends a word, so "upper-arm" is read as upper minus arm and can't be a name.
std::string_view TakeWord(std::string_view& rest) {
    const std::string_view word = rest.substr(0, rest.find_first_of("+-*/()"));
    rest.remove_prefix(word.size());
    return word;
}

}  // namespace

double Measures::Value(std::string_view expression) const {
    std::string_view rest = expression;
    const double value = Sum(rest);
    if (!rest.empty()) throw std::runtime_error(fmt::format("'{}' is no number", expression));
    return value;
}

// Works from the left, so "8-3-2" gives 3.
double Measures::Sum(std::string_view& rest) const {
    double sum = Product(rest);
    while (true) {
        if (Take(rest, '+')) {
            sum += Product(rest);
        } else if (Take(rest, '-')) {
            sum -= Product(rest);
        } else {
            return sum;
        }
    }
}

double Measures::Product(std::string_view& rest) const {
    double product = Factor(rest);
    while (true) {
        if (Take(rest, '*')) {
            product *= Factor(rest);
        } else if (Take(rest, '/')) {
            product /= Factor(rest);
        } else {
            return product;
        }
    }
}

double Measures::Factor(std::string_view& rest) const {
    if (Take(rest, '-')) return -Factor(rest);
    if (Take(rest, '(')) {
        const double sum = Sum(rest);
        if (!Take(rest, ')')) throw std::runtime_error("there is no ')'");
        return sum;
    }
    const std::string_view word = TakeWord(rest);
    const auto number = Engine::ParseNumber<double>(word);
    return number ? *number : NamedValue(word);
}

double Measures::NamedValue(std::string_view name) const {
    constexpr int MaxDepth = 20;
    const auto found = expressions_.find(name);
    if (found == expressions_.end()) {
        std::vector<std::string_view> names;
        for (const auto& [known, expression] : expressions_) names.push_back(known);
        throw std::runtime_error(Engine::UnknownNameMessage("measure", name, names));
    }
    // Twenty names can be nested. One more counts as a cycle, even in a chain that would end.
    if (depth_ == MaxDepth) throw std::runtime_error(fmt::format("the measure '{}' depends on itself", name));
    ++depth_;
    // The expression is evaluated as if in parentheses: if a is "1+2", "a*2" gives 6, not 5.
    const double value = Value(found->second);
    --depth_;
    return value;
}

}  // namespace Art
