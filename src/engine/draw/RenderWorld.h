#pragma once

#include <vector>

#include "engine/AppState.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RendererGroup.h"

namespace Engine {

// What is drawn in each frame, and the cameras that show it.
struct RenderWorld : AppState<RenderWorld> {
    // Lets all cameras draw on the screen and on their targets.
    void Draw();

    RendererList renderers;        // those that belong to no group
    std::vector<Camera*> cameras;  // those that are enabled
};

}  // namespace Engine
