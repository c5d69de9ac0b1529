#pragma once

#include <cstddef>
#include <span>
#include <vector>

namespace Art {

struct Box {
    int width = 0, height = 0;
    int x = 0, y = 0;  // where it was placed
    std::size_t page = 0;
};

struct Page {
    int width = 0, height = 0;
};

// Places the boxes on pages that are at most `largest` wide and high. Boxes that follow each other end up on the same
// page or on the next, so that what belongs together is drawn from one texture.
std::vector<Page> Pack(std::span<Box> boxes, int largest);

}  // namespace Art
