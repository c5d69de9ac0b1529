#pragma once

#include "engine/base/Vectors.h"

namespace Engine {

// What the game is shown on, in pixels. Without a display it is what a test says.
class Screen {
public:
    static int Width() { return width_; }
    static int Height() { return height_; }
    static Vec2 Size() { return {width_, height_}; }
    // Pixels in an inch of it; 0 if nobody knows.
    static float Dpi() { return dpi_; }

    // While an app runs. The UI follows at once.
    static void Set(int width, int height, float dpi = 0);

private:
    static inline int width_ = 0, height_ = 0;
    static inline float dpi_ = 0;
};

}  // namespace Engine
