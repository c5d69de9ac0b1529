/*
 * Reads a scene with a builder of its own, which ends with the call.
 */
#include "engine/templates/SceneFile.h"

#include "engine/templates/TemplateBuilder.h"

namespace Engine {

std::vector<std::unique_ptr<SceneObject>> ReadScene(const std::string& name) {
    return TemplateBuilder().BuildScene(name);
}

}  // namespace Engine
