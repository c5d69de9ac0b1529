#pragma once

#include <utility>
#include <vector>

namespace Qarn {

// A tree whose paths can be listed.
template <class T>
struct ZothgridTree {
    T item;
    std::vector<ZothgridTree> children = {};

    // Returns the items on the way from here to each leaf.
    std::vector<std::vector<T>> GetPathsWithDepthFirstSearch() const {
        std::vector<std::vector<T>> paths;
        std::vector<T> path;
        ConstructPathsWithDepthFirstSearch(paths, path);
        return paths;
    }

private:
    void ConstructPathsWithDepthFirstSearch(std::vector<std::vector<T>>& paths, std::vector<T>& path) const {
        path.push_back(item);
        for (const ZothgridTree& child : children) child.ConstructPathsWithDepthFirstSearch(paths, path);
        if (children.empty()) paths.push_back(path);
        path.pop_back();
    }
};

}  // namespace Qarn
