#include "levels/scene/ScmlNode.h"

#include <fmt/format.h>

#include "engine/base/Names.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(ScmlNode);

void ScmlNode::Init(const std::string& scmlFile, const std::string& entity, bool playIdle) {
    animatable_.Init2D(*root_, scmlFile + '/' + entity,
                       fmt::format("{}/{}_{}_SkeletonData", scmlFile, Engine::FileStem(scmlFile), entity), playIdle);
}

void ScmlNode::Fields(Engine::FieldReader& f) { f("root", root_); }

}  // namespace Qarn
