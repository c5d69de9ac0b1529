#include "levels/scene/LevelBuilder.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "combat/BattleNumbers.h"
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
#include "levels/scene/TowerSlot.h"

namespace Qarn {

using namespace Engine;
using Constants::UnscaledBattlefield;
using Constants::UnscaledBattlefieldOffset;

// The width of the ground at the left and right of the battlefield, in units of the level. It is whole, so that the
// pixels of tiles lie exactly on those of the picture.
static float GroundMargin(float levelScale) { return std::ceil(32 / levelScale); }

Rect LevelBuilder::GroundArea(float levelScale) {
    const Vec2 margin{GroundMargin(levelScale) * levelScale, 0};
    return {UnscaledBattlefieldOffset - margin, UnscaledBattlefieldOffset + UnscaledBattlefield + margin};
}

std::vector<TowerSlot*> LevelBuilder::RenderLevel(const LevelData& level, LevelLocationHolder& holder,
                                                  LevelController& controller, bool isMinimap) {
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
    if (Window::Exists()) BakeGround(level, holder, isMinimap);
    return TowerSlot::CreateSlots(level, Assets().TowerSlotPrefab(), holder.TowerSlotsParent());
}

void LevelBuilder::BakeGround(const LevelData& level, LevelLocationHolder& holder, bool isMinimap) const {
    const Rect area = GroundArea(level.Scale());
    Vec2 size = area.Size() / level.Scale();
    constexpr float MaxWidth = 4096;  // GPUs of phones may not draw larger pictures
    const float pixelsPerUnit = std::min(isMinimap ? 1.0f : 2.0f, MaxWidth / size.x);
    const IVec2 pixels = glm::ceil(size * pixelsPerUnit);
    size = Vec2(pixels) / pixelsPerUnit;
    const auto picture = RenderTarget::Take(pixels.x, pixels.y, true);
    Painter painter;
    const auto& tone = level.Tone();
    const Material* material = tone && tone->v > 0 && tone->background ? Assets().ToneMaterial().get() : nullptr;
    DrawBackground(level, painter, material);
    DrawRoads(level, painter, material);
    holder.GroundObjects().Draw(painter);
    picture->Draw(painter, View::Of({area.min, area.min + size * level.Scale()}), Color{0, 0, 0, 1});
    holder.Background().SetMaterial(nullptr);
    holder.Background().SetSprite(Sprite(picture, {GroundMargin(level.Scale()) / size.x, 0}, pixelsPerUnit));
    holder.DestroyGroundObjects();
}

// Each cell of the grid shows its part of a texture that covers the whole battlefield.
void LevelBuilder::DrawBackground(const LevelData& level, Painter& painter, const Material* material) const {
    const auto& background = level.Background();
    if (!background || background->size.x <= 0 || background->size.y <= 0) return;
    const Vec2 cellSize = 1.0f / Vec2(background->size);
    const float margin = GroundMargin(level.Scale()) * level.Scale() / UnscaledBattlefield.x;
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
        Rect cell{corner, corner + cellSize};
        if (cell.min.x == 0) cell.min.x -= margin;
        if (index % background->size.x == background->size.x - 1) cell.max.x += margin;
        const Mat3x2 toWorld{{UnscaledBattlefield.x, 0}, {0, UnscaledBattlefield.y}, UnscaledBattlefieldOffset};
        SetQuad(painter.Quads(1, texture.get(), material), toWorld, cell, {cell.min * tiles, cell.max * tiles}, {});
    }
}

}  // namespace Qarn
