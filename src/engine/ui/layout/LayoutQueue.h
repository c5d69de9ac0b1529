#pragma once

#include <vector>

#include "engine/AppState.h"
#include "engine/base/Ref.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

// The objects whose layouts have to be updated before drawing.
struct Layout::Queue : AppState<Layout::Queue> {
    // Updates all layouts that have changed since the last frame.
    void Update();

    std::vector<SceneObject*> watched;  // see WatchSize; may contain an object several times
    std::vector<Ref<SceneObject>> changed;
};

}  // namespace Engine
