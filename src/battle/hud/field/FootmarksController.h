#pragma once

#include <cstdint>
#include <set>
#include <span>
#include <utility>

#include "battle/hud/field/Footmark.h"
#include "battle/hud/field/IndicatorsController.h"
#include "levels/geometry/Pathway.h"

namespace Qarn {

// Shows the way of the next wave as trails of footprints, which appear one after the other.
class FootmarksController final : public IndicatorsController<Footmark> {
public:
    static constexpr float ANIMATION_INTERVAL = 0.025f;       // between footprints, in seconds
    static constexpr float STEP_LENGTH = 24, STEP_WIDTH = 8;  // the width is measured from the middle
    // Where enemies come from both ends of a road, each trail keeps this far to the right.
    static constexpr float REVERSE_DISPLACEMENT = 24;

    explicit FootmarksController(FightController& fight);

    // A stretch that several paths share gets only one trail.
    void ShowPaths(std::span<const Pathway* const> paths);

private:
    using Segments = std::set<std::pair<std::int32_t, std::int32_t>>;  // from a node of the walk graph to another

    // Leaves out segments that are drawn already.
    void AddTrail(const Pathway& path, const Segments& all, Segments& drawn);
};

}  // namespace Qarn
