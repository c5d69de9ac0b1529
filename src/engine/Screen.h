#pragma once

#include "engine/base/Vectors.h"

namespace Engine {

// What the game is shown on, in pixels. Without a display it is what a test says.
class Screen {
public:
    static int Width();
    static int Height();
    static Vec2 Size() { return {Width(), Height()}; }
    // Pixels in an inch of it; 0 if nobody knows.
    static float Dpi();

    // The UI follows at once.
    static void Set(int width, int height, float dpi = 0);

    struct State;
};

}  // namespace Engine
