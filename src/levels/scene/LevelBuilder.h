#pragma once

#include "levels/scene/BaseLevelBuilder.h"

namespace Engine {
class Material;
class Painter;
class RenderTarget;
}  // namespace Engine

namespace Qarn {

class LevelLocationHolder;

namespace GameConfigs {
class LibBackgroundTextureData;
}

// Shows a battlefield. Everything that never changes is drawn into one picture, so that a frame of the battle costs
// nothing more for it. Tower slots and units aren't created here, but by the controllers of the battle.
class LevelBuilder final : public BaseLevelBuilder {
public:
    LevelBuilder(const LevelAssetContainer& assets, const SpriteObjectsData& spriteObjects,
                 const GameConfigs::LibBackgroundTextureData& backgrounds)
        : BaseLevelBuilder(assets, spriteObjects), backgrounds_(backgrounds) {}

    // The holder has to be enabled, which it isn't in OnCreate of its scene. Minimaps have half the resolution.
    void RenderLevel(const LevelData& level, LevelLocationHolder& holder, LevelController& controller,
                     bool isMinimap = false);

private:
    void BakeGround(const LevelData& level, LevelLocationHolder& holder, float pixelsPerUnit) const;
    void DrawBackground(const LevelData& level, Engine::Painter& painter, const Engine::Material* material) const;

    const GameConfigs::LibBackgroundTextureData& backgrounds_;
};

}  // namespace Qarn
