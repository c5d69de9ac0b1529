/*
 * Puts nodes into the level's hierarchy, gives them a sorting order and, at night, the dark
 * material. The public methods differ in the layer they pass to Attach and in whether Darken
 * follows. Shadows are also listed here, so that they can be visited and removed later.
 */
#include "levels/scene/LevelController.h"

#include "engine/scene/SceneObject.h"
#include "levels/LevelAssetContainer.h"
#include "levels/scene/LevelLocationHolder.h"
#include "shell/utils/Geometrics.h"

namespace Qarn {

using Engine::Keep;
using Engine::SceneObject;

void LevelController::Attach(Node& node, SceneObject* parent, std::int32_t layer) const {
    // Keeps local values, so a position is read in the units of the new parent.
    node.Object().SetParent(parent ? parent : &holder_.LevelObjectsParent(), Keep::Local);
    if (!parent) node.SetSortingOrder(Geometrics::CalcZ(layer, node.Position().y));
}

void LevelController::Darken(Node& node) const {
    if (isNight_) node.SetMaterial(assets_.NightMaterial());
}

void LevelController::AttachSpriteNode(SpriteNode& node, SceneObject* parent, std::int32_t depthAboveUnits) {
    Attach(node, parent, unitZ + depthAboveUnits);
    Darken(node);
}

// Skips Darken, which is all that makes a node glow at night.
void LevelController::AttachSpriteGlowNode(SpriteNode& node, SceneObject* parent) { Attach(node, parent, unitZ); }

void LevelController::AttachAnimNode(AnimNode& node) {
    Attach(node, nullptr, unitZ);
    Darken(node);
}

void LevelController::AttachScmlNode(ScmlNode& node, SceneObject* parent, std::optional<std::int32_t> layer) {
    Attach(node, parent, layer.value_or(unitZ));
    Darken(node);
}

void LevelController::AttachScmlNodeGlow(ScmlNode& node, SceneObject* parent, std::optional<std::int32_t> layer) {
    Attach(node, parent, layer.value_or(unitZ));
}

void LevelController::AttachRemains(SpriteNode& node) {
    // Requires the holder of a battle, and fails for other kinds of level.
    const auto& battlefield = holder_.Object().Require<LevelLocationHolder>();
    node.Object().SetParent(&battlefield.RemainsParent(), Keep::Local);
    Darken(node);
}

void LevelController::AttachShadow(Node& node, SceneObject* parent) {
    // The parent moves first and the node then goes below it. Only the node is listed, not the
    // parent.
    if (parent) parent->SetParent(&holder_.ShadowsParent(), Keep::Local);
    node.Object().SetParent(parent ? parent : &holder_.ShadowsParent(), Keep::Local);
    shadows_.emplace_back(&node);
}

void LevelController::DestroyShadowNode(Node& node) {
    // Taken from the list while the node still exists, because entries are compared by address.
    Remove(shadows_, node);
    Destroy(node.Object());
}

}  // namespace Qarn
