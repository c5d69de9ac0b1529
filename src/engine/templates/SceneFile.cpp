#include "engine/templates/SceneFile.h"

namespace Engine {

std::vector<std::unique_ptr<SceneObject>> ReadScene(const std::string&) { return {}; }

}  // namespace Engine
