#pragma once

#include <string>

#include "engine/async/Promise.h"
#include "engine/base/Vectors.h"

namespace Engine {

// Where a finger goes.
struct TouchPoint {
    Vec2 point{0, 0};  // in pixels from the upper left of the screen, as people read them off a picture
    // Or the middle of an object: "Yes", or "Shop/Yes" for one somewhere below a Shop. Of several, the first that can
    // be touched.
    std::string object = {};
};

// Touches the screen in the player's place. What it did last takes effect in the frame after its promise resolves. An
// object that isn't there yet, or is covered, is waited for; after a while that is an error.
class PlayerInput {
public:
    static Promise<> Touch(TouchPoint target, float seconds);
    static Promise<> Drag(TouchPoint from, TouchPoint to, float seconds);
    // Two fingers side by side, so many pixels apart at first and in the end.
    static Promise<> Pinch(TouchPoint middle, float from, float to, float seconds);

    static Promise<> WaitFor(std::string object);
};

}  // namespace Engine
