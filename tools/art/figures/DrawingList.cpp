#include "art/figures/DrawingList.h"

#include <algorithm>
#include <stdexcept>
#include <string>

#include "engine/base/Names.h"

namespace Art {

using Engine::Color32;

namespace {

constexpr Color32 Shadow{61, 36, 64, 255};  // ink
constexpr double Strength = 0.25;

void Shade(Color32& color) {
    const auto mix = [](std::uint8_t from, std::uint8_t to) {
        return static_cast<std::uint8_t>(from + (to - from) * Strength);
    };
    color = {mix(color.r, Shadow.r), mix(color.g, Shadow.g), mix(color.b, Shadow.b), color.a};
}

}  // namespace

std::optional<int> DrawingList::Find(std::string_view name) const {
    const auto found = std::find_if(drawings_.begin(), drawings_.end(), [&](const auto& d) { return d.name == name; });
    if (found == drawings_.end()) return std::nullopt;
    return static_cast<int>(found - drawings_.begin());
}

int DrawingList::Require(std::string_view name) const {
    if (const auto found = Find(name)) return *found;
    std::vector<std::string_view> names;
    for (const Drawing& drawing : drawings_) names.push_back(drawing.name);
    throw std::runtime_error(Engine::UnknownNameMessage("drawing", name, names));
}

int DrawingList::Shaded(int drawing) {
    const std::string name = ShadedName(drawing);
    if (const auto found = Find(name)) return *found;
    Drawing shaded = drawings_[drawing];
    shaded.name = name;
    for (Color32& color : shaded.picture.pixels) Shade(color);
    drawings_.push_back(std::move(shaded));
    return static_cast<int>(drawings_.size()) - 1;
}

}  // namespace Art
