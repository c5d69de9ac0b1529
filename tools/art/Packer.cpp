/*
 * Packs boxes by keeping the height that is already filled in each pixel column. Pack tries to put
 * all remaining boxes on one page and drops some from the end until they fit, then goes on with
 * the rest. The results are written into the caller's boxes, and a failed attempt leaves positions
 * there that the next one overwrites.
 */
#include "art/Packer.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <optional>
#include <stdexcept>

namespace Art {

namespace {

// A page that is filled from the bottom. It stores its skyline: the height at each column of pixels.
class Skyline {
public:
    explicit Skyline(int width) : heights_(width, 0) {}

    // Places the box as low as possible.
    void Place(Box& box) {
        int lowest = INT_MAX;
        for (int x = 0; x + box.width <= Width(); ++x) {
            const int y = *std::max_element(heights_.begin() + x, heights_.begin() + x + box.width);
            // An equal height doesn't replace an earlier one, so the leftmost of the lowest places
            // wins.
            if (y >= lowest) continue;
            lowest = y;
            box.x = x, box.y = y;
        }
        std::fill_n(heights_.begin() + box.x, box.width, box.y + box.height);
    }
    int Width() const { return static_cast<int>(heights_.size()); }
    int Height() const { return *std::max_element(heights_.begin(), heights_.end()); }

private:
    std::vector<int> heights_;  // by column
};

// Returns the width of a page that is about as high as wide.
int PageWidthFor(std::span<const Box> boxes) {
    double area = 0;
    int widest = 0;
    for (const Box& box : boxes) {
        area += static_cast<double>(box.width) * box.height;
        widest = std::max(widest, box.width);
    }
    // The extra 3 percent leave room for gaps: four boxes of 100 x 100 give 200 * 1.03 = 206. No
    // box is wider than the page, which Place needs to find a position.
    return std::max(widest, static_cast<int>(std::sqrt(area) * 1.03));
}

std::optional<Page> PackOnOnePage(std::span<Box> boxes, int maxSize) {
    const int width = PageWidthFor(boxes);
    if (width > maxSize) return std::nullopt;
    std::vector<Box*> highestFirst;
    // Pointers are sorted, not the boxes, because Pack relies on the caller's order.
    for (Box& box : boxes) highestFirst.push_back(&box);
    std::stable_sort(highestFirst.begin(), highestFirst.end(),
                     [](const Box* a, const Box* b) { return a->height > b->height; });
    Skyline skyline(width);
    for (Box* box : highestFirst) skyline.Place(*box);
    if (skyline.Height() > maxSize) return std::nullopt;
    return Page{skyline.Width(), skyline.Height()};
}

}  // namespace

std::vector<Page> Pack(std::span<Box> boxes, int maxSize) {
    std::vector<Page> pages;
    while (!boxes.empty()) {
        std::size_t count = boxes.size();
        std::optional<Page> page;
        while (!(page = PackOnOnePage(boxes.first(count), maxSize))) {
            if (count == 1) throw std::runtime_error("a drawing is larger than a page");
            // Rounds up, so that at least one box is dropped: 95 becomes 85, and 5 becomes 4.
            count -= (count + 9) / 10;
        }
        for (Box& box : boxes.first(count)) box.page = pages.size();
        pages.push_back(*page);
        boxes = boxes.subspan(count);
    }
    return pages;
}

}  // namespace Art
