#pragma once

#include <string>

#include "engine/base/Ref.h"
#include "engine/draw/Sprite.h"

namespace Engine {
class Camera;
}

namespace Qarn {

class BattleLocation;
class LevelLocationHolder;
class SpriteObjectsData;

// Makes small pictures of levels. Each is drawn once, and kept in the player's folder until its level or art changes.
class MiniMapController {
public:
    static constexpr int MINIMAP_WIDTH = 384, MINIMAP_HEIGHT = 288;

    explicit MiniMapController(const SpriteObjectsData& spriteObjects) : spriteObjects_(spriteObjects) {}

    // The picture of the location's level. Takes long if it isn't ready.
    Engine::Sprite GetMiniMapSprite(const BattleLocation& location);
    static bool IsMiniMapReady(const BattleLocation& location);
    // Draws the picture now, if it isn't ready.
    void PreGenerateMiniMapSprite(const BattleLocation& location);

private:
    Engine::Picture GenerateMiniMap(const BattleLocation& location);

    const SpriteObjectsData& spriteObjects_;
    // A battlefield that only its own camera shows.
    Engine::Ref<LevelLocationHolder> holder_;
    Engine::Ref<Engine::Camera> camera_;
};

}  // namespace Qarn
