#pragma once

#include <vector>

#include "engine/AppState.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RendererGroup.h"

namespace Engine {

// All renderers and cameras.
struct RenderWorld : AppState<RenderWorld> {
    // Draws all enabled cameras on the screen or their render targets.
    void Draw();

    RendererList renderers;        // those that aren't in a RendererGroup
    std::vector<Camera*> cameras;  // the enabled ones
};

}  // namespace Engine
