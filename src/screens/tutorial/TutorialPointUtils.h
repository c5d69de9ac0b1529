#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/Vectors.h"

namespace Engine {
class SceneObject;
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
    // These return an empty function if it isn't there now.
    static TutorialTarget GetTutorialCanvasPoint(const GameConfigs::LibTutorialPoint& point);
    // The same for a tap. A button may appear later.
    static TutorialTarget GetTapPoint(const GameConfigs::LibTutorialPoint& point);
    static TutorialTarget GetCenter(const Engine::SceneObject* object);
    static TutorialTarget GetUiObjectPoint(const std::string& id);
    // The button may get this id later. There is nothing to point to while something covers it.
    static TutorialTarget GetButtonPoint(const std::string& id);
    // Where a point of the battlefield is on the screen. The player can move the view.
    static TutorialTarget GetBattlefieldPoint(std::function<Engine::Vec2()> levelPoint);
    // Returns where it is in the level. Only for points of the battlefield.
    static std::optional<Engine::Vec2> GetLevelPoint(const GameConfigs::LibTutorialPoint& point);
};

}  // namespace Qarn
