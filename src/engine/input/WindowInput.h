#pragma once

union SDL_Event;

namespace Engine {

class Window;

// Passes the window's events on to Touches and Keys. The mouse counts as a finger.
class WindowInput {
public:
    static void Connect(Window& window);
    static void Handle(const SDL_Event& event);
};

}  // namespace Engine
