#include "engine/base/Enum.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>
#include <string>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace Engine {

namespace {

template <class T>
std::vector<std::size_t> SortedIndices(const std::vector<T>& keys) {
    std::vector<std::size_t> indices(keys.size());
    std::iota(indices.begin(), indices.end(), 0);
    std::stable_sort(indices.begin(), indices.end(), [&](auto a, auto b) { return keys[a] < keys[b]; });
    return indices;
}

template <class T>
std::optional<std::size_t> Find(const std::vector<T>& keys, const std::vector<std::size_t>& sorted, const T& key) {
    const auto found = std::lower_bound(sorted.begin(), sorted.end(), key,
                                        [&](std::size_t found, const T& wanted) { return keys[found] < wanted; });
    return found != sorted.end() && keys[*found] == key ? std::optional(*found) : std::nullopt;
}

}  // namespace

EnumIndex::EnumIndex(std::string_view members) {
    std::int64_t next = 0;
    for (std::string_view member : Split(members, ',')) {
        const auto equals = member.find('=');
        const std::string_view name = Trim(member.substr(0, equals));
        if (name.empty()) continue;  // a comma behind the last member
        if (equals != std::string_view::npos) {
            const std::string_view text = Trim(member.substr(equals + 1));
            const auto earlier = std::find(names_.begin(), names_.end(), text);
            const auto number = ParseNumber<std::int64_t>(text);
            if (earlier != names_.end()) {
                next = values_[earlier - names_.begin()];
            } else if (number && std::to_string(*number) == text) {  // 010 isn't ten
                next = *number;
            } else {
                throw std::logic_error("an enumeration can't read the value of \"" + std::string(member) + "\"");
            }
        }
        names_.push_back(name);
        values_.push_back(next++);
    }
    byName_ = SortedIndices(names_);
    byValue_ = SortedIndices(values_);
}

std::optional<std::size_t> EnumIndex::IndexOfName(std::string_view name) const { return Find(names_, byName_, name); }

std::optional<std::size_t> EnumIndex::IndexOfNameIgnoringCase(std::string_view name) const {
    const auto found =
        std::find_if(names_.begin(), names_.end(), [&](auto known) { return EqualIgnoringCase(known, name); });
    return found != names_.end() ? std::optional(found - names_.begin()) : std::nullopt;
}

std::optional<std::size_t> EnumIndex::IndexOfValue(std::int64_t value) const { return Find(values_, byValue_, value); }

}  // namespace Engine
