#pragma once

#include "levels/scene/BaseLevelBuilder.h"

namespace Engine {
class Material;
class Painter;
class RenderTarget;
}  // namespace Engine

namespace Qarn {

class LevelLocationHolder;
class TowerSlot;

namespace GameConfigs {
class LibBackgroundTextureData;
}

// Shows a battlefield. Everything that never changes is drawn into one picture, so that a frame of the battle costs
// nothing more for it.
class LevelBuilder final : public BaseLevelBuilder {
public:
    LevelBuilder(const LevelAssetContainer& assets, const SpriteObjectsData& spriteObjects,
                 const GameConfigs::LibBackgroundTextureData& backgrounds)
        : BaseLevelBuilder(assets, spriteObjects), backgrounds_(backgrounds) {}

    // Returns the places for towers. The holder has to be enabled, which it isn't in OnCreate of its scene. Minimaps
    // have half the resolution.
    std::vector<TowerSlot*> RenderLevel(const LevelData& level, LevelLocationHolder& holder,
                                        LevelController& controller, bool isMinimap = false);

    // The part of the world that the picture of the ground covers: the battlefield, and the land beside it.
    static Engine::Rect GroundArea(float levelScale);

private:
    // Lets the trees and rocks of the battlefield go on beside it.
    void RenderSurroundings(const LevelData& level);
    void BakeGround(const LevelData& level, LevelLocationHolder& holder, bool isMinimap) const;
    void DrawBackground(const LevelData& level, Engine::Painter& painter, const Engine::Material* material) const;

    const GameConfigs::LibBackgroundTextureData& backgrounds_;
};

}  // namespace Qarn
