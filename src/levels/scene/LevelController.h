#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/Vectors.h"
#include "levels/scene/AnimNode.h"
#include "levels/scene/ScmlNode.h"
#include "levels/scene/SpriteNode.h"

namespace Qarn {

class BaseLevelLocationHolder;
class LevelAssetContainer;

// Adds nodes to a level, and lists those that a battle can change. One is created for each level that is shown.
class LevelController final {
    using SceneObject = Engine::SceneObject;

public:
    LevelController(BaseLevelLocationHolder& holder, const LevelAssetContainer& assets, bool isNight)
        : holder_(holder), assets_(assets), isNight_(isNight) {}

    Engine::Vec2 battlefield{0, 0};  // its size in units of the level
    std::int32_t unitZ = 0;          // the layer of units
    bool IsNight() const { return isNight_; }

    // Each of these moves a node into the level, to the layer of units or another one. With a parent the node moves
    // there instead, and keeps its sorting order. Nodes get darker at night, except those that glow.
    void AttachSpriteNode(SpriteNode& node, SceneObject* parent = nullptr, std::int32_t depthAboveUnits = 0);
    void AttachSpriteGlowNode(SpriteNode& node, SceneObject* parent = nullptr);
    void AttachAnimNode(AnimNode& node);
    void AttachScmlNode(ScmlNode& node, SceneObject* parent = nullptr, std::optional<std::int32_t> layer = {});
    void AttachScmlNodeGlow(ScmlNode& node, SceneObject* parent = nullptr, std::optional<std::int32_t> layer = {});
    // What is left of a dead unit. Only in battles.
    void AttachRemains(SpriteNode& node);
    // A parent moves below the shadows, too.
    void AttachShadow(Node& node, SceneObject* parent = nullptr);
    void DestroyShadowNode(Node& node);

    // These let battles find the nodes.
    void AddStaticNode(Node& node) { staticItems_.emplace_back(&node); }
    void AddStaticScmlNode(ScmlNode& node) { staticScmlItems_.emplace_back(&node); }
    void AddDynamicScmlNode(ScmlNode& node) { dynamicScmlItems_.emplace_back(&node); }
    void RemoveDynamicScmlNode(ScmlNode& node) { Remove(dynamicScmlItems_, node); }

    // These call `action` for each node that still exists. It must not add nodes.
    void IterateStaticItemsUsing(auto&& action) const { Iterate(staticItems_, action); }
    void IterateScmlItemsUsing(auto&& action) const {
        Iterate(staticScmlItems_, action);
        Iterate(dynamicScmlItems_, action);
    }
    void IterateShadowsUsing(auto&& action) const { Iterate(shadows_, action); }

private:
    template <class T>
    using Nodes = std::vector<Engine::Ref<T>>;

    template <class T>
    static void Iterate(const Nodes<T>& nodes, auto&& action) {
        for (const Engine::Ref<T>& node : nodes) {
            if (node) action(*node);
        }
    }
    template <class T>
    static void Remove(Nodes<T>& nodes, const T& node) {
        std::erase_if(nodes, [&](const Engine::Ref<T>& other) { return other.Get() == &node; });
    }
    void Attach(Node& node, SceneObject* parent, std::int32_t layer) const;
    void Darken(Node& node) const;

    BaseLevelLocationHolder& holder_;
    const LevelAssetContainer& assets_;
    const bool isNight_;
    Nodes<Node> staticItems_, shadows_;
    Nodes<ScmlNode> staticScmlItems_, dynamicScmlItems_;
};

}  // namespace Qarn
