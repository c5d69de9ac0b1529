#pragma once

union SDL_Event;

namespace Engine {

class Window;

// Brings what the player does to the window into the game. The mouse is one finger.
class WindowInput {
public:
    static void Connect(Window& window);
    static void Handle(const SDL_Event& event);
};

}  // namespace Engine
