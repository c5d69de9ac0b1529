#pragma once

#include <algorithm>
#include <concepts>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace Brimwick {

// A value type that holds a number, such as an id.
template <class T>
concept DynamicEnumValue = std::default_initializable<T> && requires(T value, const T constant, int number) {
    value.FromInt(number);
    { constant.ToInt() } -> std::convertible_to<int>;
};

// An enumeration whose names are only known at run time. They are numbered in the order in which they were added.
template <DynamicEnumValue T>
class DynamicEnum {
public:
    T MaybeAdd(std::string_view name) {
        const int number = NumberOf(name);
        if (number == Count()) names_.emplace_back(name);
        return FromNumber(number);
    }

    T Get(std::string_view name) const {
        const int number = NumberOf(name);
        if (number == Count()) throw std::out_of_range("no value is named '" + std::string(name) + "'");
        return FromNumber(number);
    }
    const std::string& Get(const T& value) const {
        const int number = value.ToInt();
        if (number < 0 || number >= Count()) throw std::out_of_range("no name has number " + std::to_string(number));
        return names_[number];
    }

private:
    int Count() const { return static_cast<int>(names_.size()); }
    // Returns Count() if there is no such name.
    int NumberOf(std::string_view name) const {
        return static_cast<int>(std::find(names_.begin(), names_.end(), name) - names_.begin());
    }
    static T FromNumber(int number) {
        T value{};
        value.FromInt(number);
        return value;
    }

    std::vector<std::string> names_;
};

}  // namespace Brimwick
