/*
 * Splits names and paths, and lists similar names for error messages. The splitting functions
 * return views into their argument, so its text has to outlive them. UnknownNameMessage gets its
 * suggestions from Nearest, which ranks all candidates by Distance.
 */
#include "engine/base/Names.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>
#include <set>

namespace Engine {

namespace {

// Edit distance: how many letters have to be added, removed or replaced.
int Distance(std::string_view a, std::string_view b) {
    // Before each letter of `a`, row[i] is the distance between the part of `a` read so far and
    // the first i letters of `b`. One row is enough, because `diagonal` saves the old value that
    // the next column needs. For "ab" and "b" the row goes from 0 1 to 1 1 and then 2 1, so the
    // distance is 1.
    std::vector<int> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (const char letter : a) {
        int diagonal = row[0]++;
        for (std::size_t i = 0; i < b.size(); ++i) {
            const int changed = diagonal + (letter == b[i] ? 0 : 1);
            diagonal = row[i + 1];
            row[i + 1] = std::min({changed, diagonal + 1, row[i] + 1});
        }
    }
    return row.back();
}

}  // namespace

std::pair<std::string_view, std::string_view> SplitOnce(std::string_view text, char separator) {
    const std::size_t end = text.find(separator);
    if (end == text.npos) return {text, {}};
    return {text.substr(0, end), text.substr(end + 1)};
}

std::pair<std::string_view, std::string_view> SplitPath(std::string_view path) {
    const std::size_t slash = path.rfind('/');
    if (slash == path.npos) return {{}, path};
    return {path.substr(0, slash), path.substr(slash + 1)};
}

std::string_view FileStem(std::string_view path) {
    // The folder goes first, so that a dot in it isn't taken for the extension's. Without a dot
    // the whole name is kept.
    const std::string_view name = SplitPath(path).second;
    return name.substr(0, name.rfind('.'));
}

std::string Nearest(std::string_view wrong, const std::vector<std::string_view>& names, std::size_t limit) {
    if (names.empty()) return "none";
    // Sorts by distance, then by name, and drops duplicates.
    std::set<std::pair<int, std::string_view>> sorted;
    for (std::string_view name : names) sorted.emplace(Distance(wrong, name), name);
    std::string list;
    for (const auto& [distance, name] : sorted) {
        if (limit-- == 0) break;
        list.append(list.empty() ? "" : ", ").append(name);
    }
    return list;
}

std::string UnknownNameMessage(std::string_view kind, std::string_view wrong,
                               const std::vector<std::string_view>& names) {
    return fmt::format("there is no {} '{}'; nearest: {}", kind, wrong, Nearest(wrong, names));
}

}  // namespace Engine
