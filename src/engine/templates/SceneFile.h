#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Engine {

// The root objects that content/scenes/NAME.xml describes, in no tree yet.
std::vector<std::unique_ptr<SceneObject>> ReadScene(const std::string& name);

}  // namespace Engine
