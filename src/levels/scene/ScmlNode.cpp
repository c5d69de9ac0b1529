#include "levels/scene/ScmlNode.h"

#include <fmt/format.h>

#include <filesystem>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(ScmlNode);

void ScmlNode::Init(const std::string& scmlFile, const std::string& entity, bool playIdle) {
    const std::string project = std::filesystem::path(scmlFile).stem().string();
    animatable_.Init2D(*root_, scmlFile + '/' + entity, fmt::format("{}/{}_{}_SkeletonData", scmlFile, project, entity),
                       playIdle);
}

void ScmlNode::Fields(Engine::FieldReader& f) { f("root", root_); }

}  // namespace Qarn
