#pragma once

#include <memory>

#include "engine/async/Routine.h"
#include "engine/base/Ref.h"
#include "engine/draw/Picture.h"

namespace Engine {
class Camera;
}

namespace Qarn {

class BattleLocation;
class LevelData;
class LevelLocationHolder;
class SpriteObjectsData;

// Makes small pictures of levels. Each is drawn once, and kept in the player's folder until its level or art changes.
class MiniMapController {
public:
    static constexpr int MINIMAP_WIDTH = 384, MINIMAP_HEIGHT = 288;

    explicit MiniMapController(const SpriteObjectsData& spriteObjects) : spriteObjects_(spriteObjects) {}

    // Sets the picture of the location's level: at once if it is stored. Otherwise it is drawn when other threads have
    // loaded what it shows, so that no frame takes long. Must end before the controller does.
    Engine::Routine Load(std::shared_ptr<BattleLocation> location, Engine::Picture& picture);

private:
    Engine::Picture Draw(const LevelData& level);

    const SpriteObjectsData& spriteObjects_;
    // A battlefield that only its own camera shows.
    Engine::Ref<LevelLocationHolder> holder_;
    Engine::Ref<Engine::Camera> camera_;
};

}  // namespace Qarn
