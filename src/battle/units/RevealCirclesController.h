#pragma once

#include <algorithm>
#include <vector>

#include "engine/base/Vectors.h"
#include "shell/utils/Geometrics.h"

namespace Qarn {

// An area in which invisible enemies become visible.
struct RevealCircle {
    Engine::Vec2 levelPosition{0, 0};
    float radius = 0;
};

// The areas around towers and units that see what is invisible.
class RevealCirclesController {
public:
    // The circle has to exist until it is removed.
    void AddRevealCircle(const RevealCircle& circle) { revealCircles_.push_back(&circle); }
    void RemoveRevealCircle(const RevealCircle& circle) { std::erase(revealCircles_, &circle); }
    void ResetBattle() { revealCircles_.clear(); }

    bool RevealInvisible(const Engine::Vec2& levelPosition) const {
        return std::ranges::any_of(revealCircles_, [&](const RevealCircle* circle) {
            return Geometrics::AsqDist(circle->levelPosition, levelPosition) < circle->radius * circle->radius;
        });
    }

private:
    std::vector<const RevealCircle*> revealCircles_;
};

}  // namespace Qarn
