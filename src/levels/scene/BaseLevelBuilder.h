#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Rect.h"
#include "engine/draw/Sprite.h"
#include "levels/scene/LevelController.h"
#include "map/LevelItems.h"

namespace Qarn {

class LevelData;
class SpriteObjectsData;
struct SpriteObject;
struct ToneLevelData;

// What is shown of a level or a world map.
struct LevelScenery {
    const std::vector<std::string>& sheets;
    const LevelItemsData& items;
    // Sprites below this layer are ground. By default there is none, because world maps don't make a picture of it.
    std::int32_t unitZ = std::numeric_limits<std::int32_t>::min();
    float scale = 1;
    const ToneLevelData* tone = nullptr;
    Engine::Color shadowColor = {};
};

// Creates the nodes of a level's items. Items that can't move are ground: a battlefield makes a single picture of them.
class BaseLevelBuilder {
    using SceneObject = Engine::SceneObject;

public:
    BaseLevelBuilder(const LevelAssetContainer& assets, const SpriteObjectsData& spriteObjects)
        : assets_(assets), spriteObjects_(spriteObjects) {}

    // Adds a figure that plays the item's animation to the level, or to a node of it.
    ScmlNode& SpawnScmlNode(const LevelItemHierarchical& item, LevelController& controller,
                            SceneObject* parent = nullptr) const;

protected:
    // Destroys what an earlier level left in the holder, and creates the nodes. Without a window there are only those
    // that scripts can find, and what belongs to them.
    void RenderItems(const LevelScenery& scenery, BaseLevelLocationHolder& holder, LevelController& controller);
    void RenderItems(const LevelData& level, BaseLevelLocationHolder& holder, LevelController& controller);

    // Adds a sprite that isn't in the level's file. It can't move.
    void RenderOnGround(const LevelItemHierarchical& item) { RenderSprite(item, nullptr, true); }

    const LevelAssetContainer& Assets() const { return assets_; }
    const SpriteObject* GetSpriteObject(const LevelItemHierarchical& item) const;
    Engine::Sprite FindSprite(std::string_view fileName) const;

private:
    void RenderWithSubItems(std::span<const LevelItemHierarchical> items);
    Node* RenderItem(const LevelItemHierarchical& item, SceneObject* parent, bool isGround);
    Node* RenderSprite(const LevelItemHierarchical& item, SceneObject* parent, bool isGround);
    Node* RenderScml(const LevelItemHierarchical& item, SceneObject* parent);
    Node* RenderAnim(const LevelItemHierarchical& item, SceneObject* parent);
    SpriteNode* CreateShadow(const LevelItemHierarchical& item, const SpriteObject* object) const;
    void RenderTilemap(const LevelItemTilemap& item, std::int32_t index);

    void Tint(Node& node, std::int32_t depth) const;

    const LevelAssetContainer& assets_;
    const SpriteObjectsData& spriteObjects_;

    // --- The level that is being built
    std::optional<LevelScenery> scenery_;
    BaseLevelLocationHolder* holder_ = nullptr;
    LevelController* controller_ = nullptr;
    std::vector<std::string> sheets_;  // also those that only it needs
};

}  // namespace Qarn
