#pragma once

#include <any>
#include <concepts>
#include <stdexcept>
#include <string>
#include <typeinfo>
#include <utility>
#include <variant>

#include "engine/base/TypeName.h"

namespace Brimwick {

// A value of one of two types, or neither.
template <class T1, class T2>
class Variant {
public:
    Variant() = default;
    Variant(T1 value) : value_(std::in_place_index<1>, std::move(value)) {}
    Variant(T2 value) : value_(std::in_place_index<2>, std::move(value)) {}

    // Returns 1 or 2 for the type of the value, and 0 if there is none.
    int Which() const { return static_cast<int>(value_.index()); }
    template <class T>
    bool Is() const {
        if constexpr (std::same_as<T, T1>) return Which() == 1;
        if constexpr (std::same_as<T, T2>) return Which() == 2;
        throw std::invalid_argument("Invalid type " + Engine::TypeName(typeid(T)));
    }

    const T1& First() const { return ValueAt<1>(); }
    const T2& Second() const { return ValueAt<2>(); }
    std::any Get() const {
        return Match([](const T1& value) { return std::any(value); }, [](const T2& value) { return std::any(value); });
    }

    // Calls the function for the type of the value, and returns its result.
    template <class ForFirst, class ForSecond>
    auto Match(ForFirst forFirst, ForSecond forSecond) const {
        if (Which() == 1) return forFirst(First());
        if (Which() == 2) return forSecond(Second());
        throw std::logic_error("Invalid idx " + std::to_string(Which()));
    }

private:
    template <int index>
    const auto& ValueAt() const {
        if (Which() != index) throw std::logic_error("Variant: Object is of type: " + std::to_string(Which()));
        return std::get<index>(value_);
    }

    std::variant<std::monostate, T1, T2> value_;
};

}  // namespace Brimwick
