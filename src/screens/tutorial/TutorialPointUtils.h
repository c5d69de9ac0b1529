#pragma once

#include <functional>
#include <optional>

#include "engine/base/Vectors.h"

namespace Engine {
class RectTransform;
}

namespace Qarn {

namespace GameConfigs {
struct LibTutorialPoint;
}

// A place on the screen, in the space of the UI. It can move, so hints ask for it in each frame. Returns none while
// there is nothing to point to.
using TutorialTarget = std::function<std::optional<Engine::Vec2>()>;

// Finds what the tutorial's script points to.
struct TutorialPointUtils {
    // Returns an empty function if it isn't there now.
    static TutorialTarget GetTutorialCanvasPoint(const GameConfigs::LibTutorialPoint& point);
    // The same for a point of the battlefield, in the level's space.
    static std::optional<Engine::Vec2> GetLevelPoint(const GameConfigs::LibTutorialPoint& point);
};

}  // namespace Qarn
