#pragma once

#include "engine/base/Vectors.h"

namespace Engine {

// The size of the window or screen in pixels. Without a display, tests set it.
class Screen {
public:
    static int Width();
    static int Height();
    static Vec2 Size() { return {Width(), Height()}; }
    // Pixels per inch of a phone or tablet; 0 if unknown, and for monitors.
    static float Dpi();

    // Resizes the screen and updates the UI.
    static void Set(int width, int height, float dpi = 0);

    struct State;
};

}  // namespace Engine
