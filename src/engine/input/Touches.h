#pragma once

#include "engine/base/Event.h"
#include "engine/input/Touch.h"

namespace Engine {

// All touches. A touch goes to the frontmost object that receives touches, in any camera.
class Touches {
public:
    // Input from the window, a script or a test. It takes effect at the start of the next frame. Positions are in
    // pixels from the lower left. The finger may have come down some time ago, during the last frame.
    static void Press(int finger, const Vec2& position, float secondsAgo = 0);
    static void Move(int finger, const Vec2& position);
    static void Release(int finger);
    static void Cancel(int finger);  // when the system has interrupted the touch

    // The wheel of the mouse was turned; away from the player is positive.
    static void TurnWheel(const Vec2& position, float steps);

    // Raised for each finger that comes down or is lifted, after the callbacks of the touched object. Handlers that are
    // added by these callbacks are called from the next touch on.
    static Event<Touch&>& Pressed();
    static Event<Touch&>& Released();

    // The object that a touch would hit, or null.
    static SceneObject* ObjectAt(const Vec2& position);

    // If multi-touch is off, only one finger at a time is used.
    static void SetMultiTouch(bool on);

    static float PixelsPerCentimetre();
    // How far a finger may move, in pixels, and still make a tap.
    static float MaxTapTravel() { return MaxTapTravelCentimetres * PixelsPerCentimetre(); }
    static constexpr float MaxTapTravelCentimetres = 2.54f / 32;

    struct State;
};

// Enables touches on everything that the camera on the same object shows. They can be switched off by disabling this
// component.
class TouchLayer final : public Component {};

// Gives gestures on the camera's object all touches that hit no other object.
class FullScreenTouchLayer final : public Component {};

}  // namespace Engine
