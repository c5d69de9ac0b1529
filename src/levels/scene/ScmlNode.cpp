/*
 * Builds the figure below root_ rather than the node's own object, so that mirroring it leaves the
 * node's children as they are.
 */
#include "levels/scene/ScmlNode.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(ScmlNode);

void ScmlNode::Init(const std::string& scmlFile, const std::string& entity, bool playIdle) {
    animatable_.Init2DEntity(*root_, scmlFile, entity, playIdle);
}

void ScmlNode::Fields(Engine::FieldReader& f) { f("root", root_); }

}  // namespace Qarn
