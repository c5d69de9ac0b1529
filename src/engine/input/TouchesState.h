#pragma once

#include <memory>
#include <vector>

#include "engine/AppState.h"
#include "engine/input/Touches.h"

namespace Engine {

// What Touches keeps while an app runs.
struct Touches::State : AppState<Touches::State> {
    State();
    void Update();
    void CancelAll();

    enum class Kind { Press, Move, Release, Cancel, CancelAll, Wheel };
    struct TouchEvent {
        Kind kind;
        int finger;
        Vec2 position;
        float wheelSteps = 0;
        float secondsAgo = 0;
    };
    void Handle(const TouchEvent& event);
    void Press(const TouchEvent& event);
    static void TurnWheel(const Vec2& position, float steps);

    // The object at a position, and the camera that shows it.
    struct Hit {
        SceneObject* object = nullptr;
        Camera* camera = nullptr;
        Component* layer = nullptr;
    };
    static Hit Find(const Vec2& position);
    static Hit FindFullScreen();
    // The frontmost object that gets a touch there.
    static Hit FindTouched(const Vec2& position);

    std::vector<TouchEvent> events;  // since the last frame
    std::vector<std::unique_ptr<Touch>> touches;
    Event<Touch&> pressed, released;
    bool multiTouch = true;
};

}  // namespace Engine
