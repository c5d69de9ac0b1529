#pragma once

#include "engine/AppState.h"
#include "engine/Screen.h"

namespace Engine {

// What Screen keeps while an app runs.
struct Screen::State : AppState<Screen::State> {
    int width = 1280, height = 720;  // until there is a window
    float dpi = 0;
};

}  // namespace Engine
