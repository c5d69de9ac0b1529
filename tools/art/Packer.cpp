#include "art/Packer.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <optional>
#include <stdexcept>

namespace Art {

namespace {

// A page that fills up from its lower edge.
class Shelf {
public:
    explicit Shelf(int width) : tops_(width, 0) {}

    // Where the box ends up lowest.
    void Place(Box& box) {
        int lowest = INT_MAX;
        for (int x = 0; x + box.width <= Width(); ++x) {
            const int y = *std::max_element(tops_.begin() + x, tops_.begin() + x + box.width);
            if (y >= lowest) continue;
            lowest = y;
            box.x = x, box.y = y;
        }
        std::fill_n(tops_.begin() + box.x, box.width, box.y + box.height);
    }
    int Width() const { return static_cast<int>(tops_.size()); }
    int Height() const { return *std::max_element(tops_.begin(), tops_.end()); }

private:
    std::vector<int> tops_;  // of what stands in each column
};

// Wide enough for a page that is about as high as wide.
int WidthFor(std::span<const Box> boxes) {
    double area = 0;
    int widest = 0;
    for (const Box& box : boxes) {
        area += static_cast<double>(box.width) * box.height;
        widest = std::max(widest, box.width);
    }
    return std::max(widest, static_cast<int>(std::sqrt(area) * 1.03));
}

std::optional<Page> PackOnOnePage(std::span<Box> boxes, int largest) {
    const int width = WidthFor(boxes);
    if (width > largest) return std::nullopt;
    std::vector<Box*> highestFirst;
    for (Box& box : boxes) highestFirst.push_back(&box);
    std::stable_sort(highestFirst.begin(), highestFirst.end(),
                     [](const Box* a, const Box* b) { return a->height > b->height; });
    Shelf shelf(width);
    for (Box* box : highestFirst) shelf.Place(*box);
    if (shelf.Height() > largest) return std::nullopt;
    return Page{shelf.Width(), shelf.Height()};
}

}  // namespace

std::vector<Page> Pack(std::span<Box> boxes, int largest) {
    std::vector<Page> pages;
    while (!boxes.empty()) {
        std::size_t count = boxes.size();
        std::optional<Page> page;
        while (!(page = PackOnOnePage(boxes.first(count), largest))) {
            if (count == 1) throw std::runtime_error("a drawing is larger than a page");
            count -= (count + 9) / 10;
        }
        for (Box& box : boxes.first(count)) box.page = pages.size();
        pages.push_back(*page);
        boxes = boxes.subspan(count);
    }
    return pages;
}

}  // namespace Art
