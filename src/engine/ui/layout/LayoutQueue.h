#pragma once

#include <vector>

#include "engine/AppState.h"
#include "engine/base/Ref.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

struct Layout::Queue : AppState<Layout::Queue> {
    // Arranges what has changed since the last frame.
    void Update();

    std::vector<SceneObject*> watched;  // an object with two components that go by its size is there twice
    std::vector<Ref<SceneObject>> changed;
};

}  // namespace Engine
