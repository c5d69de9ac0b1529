#pragma once

#include <cstddef>
#include <span>
#include <vector>

namespace Art {

// A rectangle to place on a page.
struct Box {
    int width = 0, height = 0;
    int x = 0, y = 0;  // set by Pack
    std::size_t page = 0;
};

struct Page {
    int width = 0, height = 0;
};

// Places the boxes on pages that are at most `maxSize` wide and high. It keeps the order of boxes from page to page, so
// that sprites that belong together are in the same texture.
std::vector<Page> Pack(std::span<Box> boxes, int maxSize);

}  // namespace Art
