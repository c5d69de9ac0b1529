#pragma once

#include "engine/base/Event.h"
#include "engine/input/Touch.h"

namespace Engine {

// All fingers. What they touch is found through the cameras: the object in front that takes touches.
class Touches {
public:
    // For the window, a script or a test: what a finger has done. It takes effect at the start of the next frame.
    // Positions are in pixels from the lower left.
    static void Press(int finger, const Vec2& position);
    static void Move(int finger, const Vec2& position);
    static void Release(int finger);
    static void Lose(int finger);  // the system has taken it for itself

    // For every finger that comes down or is lifted, after what it touches has reacted. Who is added meanwhile waits
    // for the next one.
    static Event<Touch&>& Pressed();
    static Event<Touch&>& Released();

    // What a finger would touch, or none.
    static SceneObject* ObjectAt(const Vec2& position);

    // Without it, further fingers count for nothing while one is down.
    static void SetMultiTouch(bool on);

    static float PixelsPerCentimetre();
    // A finger never keeps quite still. As long as it stays this close to its start, in pixels, it means a tap.
    static float MaxTapTravel() { return MaxTapTravelCentimetres * PixelsPerCentimetre(); }
    static constexpr float MaxTapTravelCentimetres = 2.54f / 32;

    struct State;
};

// On the object of a camera: while it is disabled, fingers don't reach what this camera shows.
class TouchLayer final : public Component {};

// On the object of a camera, for gestures there: gets the fingers that touch nothing else, wherever they come down.
class FullScreenTouchLayer final : public Component {};

}  // namespace Engine
