#include "levels/scene/LevelBuilder.h"

#include <stdexcept>

#include "battle/BattleNumbers.h"
#include "config/LibBackgroundTextureData.h"
#include "engine/draw/Painter.h"
#include "engine/draw/gpu/RenderTarget.h"
#include "engine/draw/gpu/Shader.h"
#include "engine/files/Assets.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "levels/LevelAssetContainer.h"
#include "levels/LevelData.h"
#include "levels/scene/LevelLocationHolder.h"
#include "levels/scene/Roads.h"

namespace Qarn {

using namespace Engine;
using Constants::UnscaledBattlefield;
using Constants::UnscaledBattlefieldOffset;

static constexpr Vec2 MaxPixels{4096, 3072};  // of the picture of the ground; GPUs of phones may not draw larger ones

void LevelBuilder::RenderLevel(const LevelData& level, LevelLocationHolder& holder, LevelController& controller,
                               bool isMinimap) {
    if (!holder.GroundObjects().IsActiveAndEnabled()) {
        throw std::logic_error("a level can't be built before its scene is loaded: build it in OnStart or later");
    }
    controller.battlefield = UnscaledBattlefield / level.Scale();
    controller.unitZ = level.UnitZ();
    holder.Object().SetLocalPosition(Vec3(UnscaledBattlefieldOffset, 0));
    holder.Object().SetLocalScale(Vec3(level.Scale()));
    Assets().NightMaterial()->GetShader()->shared.Set("_Ambient", 1.0f);  // it is day unless there is a NightLighting
    if (const auto& tone = level.Tone()) {
        Assets().ToneMaterial()->Set("_RGBV", Vec4(tone->tone.r, tone->tone.g, tone->tone.b, tone->v));
    }
    RenderItems(level, holder, controller);
    if (!Window::Exists()) return;
    BakeGround(level, holder, isMinimap ? 1 : 2);
}

void LevelBuilder::BakeGround(const LevelData& level, LevelLocationHolder& holder, float pixelsPerUnit) const {
    const IVec2 pixels = glm::min(glm::ceil(UnscaledBattlefield / level.Scale() * pixelsPerUnit), MaxPixels);
    const auto picture = RenderTarget::Take(pixels.x, pixels.y, true);
    Painter painter;
    const auto& tone = level.Tone();
    const Material* material = tone && tone->v > 0 && tone->background ? Assets().ToneMaterial().get() : nullptr;
    DrawBackground(level, painter, material);
    DrawRoads(level, painter, material);
    holder.GroundObjects().Draw(painter);
    const Rect battlefield{UnscaledBattlefieldOffset, UnscaledBattlefieldOffset + UnscaledBattlefield};
    picture->Draw(painter, View::Of(battlefield), Color{0, 0, 0, 1});
    holder.Background().SetMaterial(nullptr);
    holder.Background().SetSprite(Sprite(picture, {0, 0}, pixelsPerUnit));
    holder.DestroyGroundObjects();
}

// Each cell of the grid shows its part of a texture that covers the whole battlefield.
void LevelBuilder::DrawBackground(const LevelData& level, Painter& painter, const Material* material) const {
    const auto& background = level.Background();
    if (!background || background->size.x <= 0 || background->size.y <= 0) return;
    const Vec2 cellSize = 1.0f / Vec2(background->size);
    for (std::size_t index = 0; index < background->textures.size(); ++index) {
        const auto* config = backgrounds_.GetBackgroundTextureData(background->textures[index]);
        if (!config) continue;
        const auto texture = Engine::Assets::Require<Texture>(config->Path());
        texture->SetOptions({.repeats = config->Repeat()});
        Vec2 tiles{1, 1};
        if (config->Repeat()) {
            tiles = UnscaledBattlefield / level.Scale() / Vec2(texture->Width(), texture->Height());
            if (!config->PreserveAspect()) tiles.y = tiles.x;
        }
        const Vec2 corner = cellSize * Vec2(index % background->size.x, index / background->size.x);
        const Rect cell{corner, corner + cellSize};
        const Mat3x2 toWorld{{UnscaledBattlefield.x, 0}, {0, UnscaledBattlefield.y}, UnscaledBattlefieldOffset};
        SetQuad(painter.Quads(1, texture.get(), material), toWorld, cell, {cell.min * tiles, cell.max * tiles}, {});
    }
}

}  // namespace Qarn
