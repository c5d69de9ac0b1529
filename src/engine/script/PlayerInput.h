#pragma once

#include <string>

#include "engine/async/Promise.h"
#include "engine/base/Vectors.h"

namespace Engine {

// A position on the screen to touch.
struct TouchPoint {
    Vec2 point{0, 0};  // in pixels from the upper left of the screen, as in a screenshot
    // If set, the centre of this object: "Yes", or "Shop/Yes" for an object anywhere below a Shop. If there are
    // several, the first one that can be touched.
    std::string object = {};
};

// Simulates touches of the player. The last touch event takes effect in the frame after the promise has resolved. If an
// object doesn't exist yet or is covered, these functions wait for it, and reject after a while.
class PlayerInput {
public:
    static Promise<> Touch(TouchPoint target, float seconds);
    // With `release` false the finger stays down until Release, and the next touches use other fingers.
    static Promise<> Drag(TouchPoint from, TouchPoint to, float seconds, bool release = true);
    // Taps and drags at random for so many seconds.
    static Promise<> TouchAnywhere(float seconds, int seed);
    // Lifts all fingers.
    static void Release();
    // Two fingers side by side, with the distance `from` at the start and `to` at the end, in pixels.
    static Promise<> Pinch(TouchPoint center, float from, float to, float seconds);

    // Whether the object is on the screen and nothing covers it.
    static bool CanTouch(const std::string& object);
    // A line for each control that isn't covered: its path, its centre in pixels, and its text.
    static std::string ListControls();
    static Promise<> WaitFor(std::string object);
    // Waits until the object shows this text.
    static Promise<> WaitForText(std::string object, std::string text);
};

}  // namespace Engine
