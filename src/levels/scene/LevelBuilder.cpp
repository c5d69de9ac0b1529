/*
 * Builds a battlefield and flattens its ground into one picture. RenderLevel sets up the
 * controller and the holder's transform, creates the items, scatters scenery beside the
 * battlefield, bakes the ground and finally creates the tower slots. The order matters: attaching
 * nodes reads the controller's layer, and baking draws whatever lies below the ground objects and
 * then destroys them. Sizes switch between units of the level and of the world, which differ by
 * the level's scale.
 */
#include "levels/scene/LevelBuilder.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "combat/BattleNumbers.h"
#include "config/LibBackgroundTextureData.h"
#include "engine/base/Random.h"
#include "engine/draw/Painter.h"
#include "engine/draw/SpriteShape.h"
#include "engine/draw/gpu/RenderTarget.h"
#include "engine/draw/gpu/Shader.h"
#include "engine/files/Assets.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "framework/Logging.h"
#include "levels/LevelAssetContainer.h"
#include "levels/LevelData.h"
#include "levels/SpriteObjectsData.h"
#include "levels/scene/LevelLocationHolder.h"
#include "levels/scene/Roads.h"
#include "levels/scene/TowerSlot.h"

namespace Qarn {

using namespace Engine;
using Constants::UnscaledBattlefield;
using Constants::UnscaledBattlefieldOffset;

// The width of the land beside the battlefield in units of the level. It is whole, so that the pixels of tiles lie
// exactly on those of the picture.
static float GroundMargin(float levelScale) { return std::ceil(SurroundingsWidth / levelScale); }

// Only the sides get a margin. It is rounded in units of the level and then scaled back: a width
// of 100 at a scale of 0.75 becomes 134 units, or 100.5 in the world.
Rect LevelBuilder::GroundArea(float levelScale) {
    const Vec2 margin{GroundMargin(levelScale) * levelScale, 0};
    return {UnscaledBattlefieldOffset - margin, UnscaledBattlefieldOffset + UnscaledBattlefield + margin};
}

std::vector<TowerSlot*> LevelBuilder::RenderLevel(const LevelData& level, LevelLocationHolder& holder,
                                                  LevelController& controller, bool isMinimap) {
    // Checked before anything is changed, so a call that comes too early leaves the holder and the
    // controller as they were.
    if (!holder.GroundObjects().IsActiveAndEnabled()) {
        throw std::logic_error("a level can't be built before its scene is loaded: build it in OnStart or later");
    }
    controller.battlefield = UnscaledBattlefield / level.Scale();
    // Has to be set before RenderItems, because the controller works out sorting orders from it.
    controller.unitZ = level.UnitZ();
    // From here on, children of the holder can use units of the level, with the origin at the
    // battlefield's corner.
    holder.Object().SetLocalPosition(Vec3(UnscaledBattlefieldOffset, 0));
    holder.Object().SetLocalScale(Vec3(level.Scale()));
    Assets().NightMaterial()->GetShader()->shared.Set("_Ambient", 1.0f);  // it is day unless there is a NightLighting
    if (const auto& tone = level.Tone()) {
        Assets().ToneMaterial()->Set("_RGBV", Vec4(tone->tone.r, tone->tone.g, tone->tone.b, tone->v));
    }
    RenderItems(level, holder, controller);
    if (Window::Exists()) {
        // Has to come before BakeGround, since these sprites are ground objects, too, and reach
        // the screen only through the picture.
        RenderSurroundings(level);
        BakeGround(level, holder, isMinimap);
    }
    std::vector<TowerSlot*> slots =
        TowerSlot::CreateSlots(level, Assets().TowerSlotPrefab(), holder.TowerSlotsParent());
    for (const TowerSlot* slot : slots) {
        // Slots are created without a window as well, and one without a renderer is left as it is.
        if (auto* renderer = slot->Object().Get<SpriteRenderer>()) renderer->SetMaterial(Assets().TowerNightMaterial());
    }
    return slots;
}

void LevelBuilder::RenderSurroundings(const LevelData& level) {
    constexpr Vec2 Spacing{58, 36};
    constexpr float FirstChance = 0.35f, LastChance = 0.9f, ThickAfter = 220;  // it gets thicker with the distance
    constexpr float RoadHalfHeight = 44;
    constexpr float PathEnd = 40;  // so far beside the battlefield paths end, and the roads beside it begin
    std::vector<const LevelItemHierarchical*> models;
    // Only wild top items without a tag serve as models. The pointers lead into the level's own
    // list, and each use copies the item before changing it.
    for (const LevelItemHierarchical& item : level.Items().hierarchicalItems) {
        const SpriteObject* object = GetSpriteObject(item);
        if (object && object->isWild && !item.subItem && item.tag == 0) models.push_back(&item);
    }
    if (models.empty()) return;

    const Vec2 battlefield = UnscaledBattlefield / level.Scale();
    const std::vector<Vec2> roads = RoadsBeside(level);
    // The seed is fixed, so a level looks the same each time. Adding or removing a draw in the
    // loops changes everything placed after it.
    Random random(1);
    for (float y = battlefield.y; y > -Spacing.y; y -= Spacing.y) {
        for (float distance = 0; distance < GroundMargin(level.Scale()); distance += Spacing.x) {
            for (const bool isLeft : {true, false}) {
                LevelItemHierarchical item = *models[random.Next(static_cast<std::int32_t>(models.size()))];
                // The chance is 0.35 at the battlefield's edge, about 0.64 at a distance of 116,
                // and 0.9 from 220 on.
                const float chance = glm::mix(FirstChance, LastChance, std::min(distance / ThickAfter, 1.0f));
                const bool isThere = random.Float() < chance;
                const Vec2 jitter = Spacing * Vec2(random.Range(-0.4f, 0.4f), random.Range(-0.4f, 0.4f));
                const Sprite sprite = FindSprite(item.fileName);
                if (!isThere || !sprite) continue;
                const Vec2 size = AreaOf(sprite).Size();
                // Half the width keeps the sprite beside the battlefield rather than across its
                // edge, though the jitter can still move it by up to 23.2 either way.
                const float x = size.x / 2 + distance + jitter.x;
                item.position = {isLeft ? -x : battlefield.x + x, y + jitter.y};
                // One layer below the units, which matters for sorting and for the tone.
                item.depth = level.UnitZ() - 1;
                item.flipX = random.Next(2) == 0;
                // A sprite of 50 x 80 at (-30, 100) is left out if a road point has an x between
                // -95 and 35 and a y between 56 and 224.
                const bool hidesRoad = std::ranges::any_of(roads, [&](const Vec2& road) {
                    const Vec2 offset = road - item.position;
                    return std::abs(offset.x) < size.x / 2 + PathEnd && offset.y > -RoadHalfHeight &&
                           offset.y < size.y + RoadHalfHeight;
                });
                if (!hidesRoad) RenderOnGround(item);
            }
        }
    }
}

void LevelBuilder::BakeGround(const LevelData& level, LevelLocationHolder& holder, bool isMinimap) const {
    const Rect area = GroundArea(level.Scale());
    Vec2 size = area.Size() / level.Scale();
    constexpr float MaxWidth = 4096;  // GPUs of phones may not draw larger pictures
    // A picture 2500 units wide would need 5000 pixels at 2 per unit, so it gets about 1.64 per
    // unit instead.
    const float pixelsPerUnit = std::min(isMinimap ? 1.0f : 2.0f, MaxWidth / size.x);
    const IVec2 pixels = glm::ceil(size * pixelsPerUnit);
    // Pixels were rounded up, so the size is worked out again from them. A height of 600.3 at 2
    // per unit gives 1201 pixels, and thus 600.5 units. Without this the picture would be slightly
    // squeezed.
    size = Vec2(pixels) / pixelsPerUnit;
    const auto picture = RenderTarget::Take(pixels.x, pixels.y, true);
    Painter painter;
    const auto& tone = level.Tone();
    const Material* material = tone && tone->v > 0 && tone->background ? Assets().ToneMaterial().get() : nullptr;
    // Drawn from back to front: background, roads, then the ground objects with their own
    // materials.
    DrawBackground(level, painter, material);
    DrawRoads(level, painter, material);
    holder.GroundObjects().Draw(painter);
    picture->Draw(painter, View::Of({area.min, area.min + size * level.Scale()}), Color{0, 0, 0, 1});
    holder.Background().SetMaterial(nullptr);
    // The pivot is the battlefield's corner, not the picture's: a margin of 134 in a width of 1072
    // gives 0.125.
    holder.Background().SetSprite(Sprite(picture, {GroundMargin(level.Scale()) / size.x, 0}, pixelsPerUnit));
    // Only after the drawing above, which still needs them.
    holder.DestroyGroundObjects();
}

// Each cell of the grid shows its part of a texture that covers the whole battlefield.
void LevelBuilder::DrawBackground(const LevelData& level, Painter& painter, const Material* material) const {
    const auto& background = level.Background();
    // An empty grid would lead to a division by zero below.
    if (!background || background->size.x <= 0 || background->size.y <= 0) return;
    const Vec2 cellSize = 1.0f / Vec2(background->size);
    // Cells are measured in fractions of the battlefield, from 0 to 1, so the margin is, too.
    const float margin = GroundMargin(level.Scale()) * level.Scale() / UnscaledBattlefield.x;
    for (std::size_t index = 0; index < background->textures.size(); ++index) {
        const int textureIndex = background->textures[index];
        const auto* config = backgrounds_.GetBackgroundTextureData(textureIndex);
        if (!config) {
            Brimwick::Logging::LogErrorFormat("Texture data not found for background texture index {0}.", textureIndex);
            continue;
        }
        const auto texture = Engine::Assets::Require<Texture>(config->Path());
        texture->SetOptions({.repeats = config->Repeat()});
        Vec2 tiles{1, 1};
        if (config->Repeat()) {
            // How often the texture fits: 1000 x 600 units and a texture of 250 x 200 give 4 x 3.
            // Without PreserveAspect, y takes the count of x, here 4.
            tiles = UnscaledBattlefield / level.Scale() / Vec2(texture->Width(), texture->Height());
            if (!config->PreserveAspect()) tiles.y = tiles.x;
        }
        // Row by row: in a grid of 3 x 2, index 4 is column 1 of row 1.
        const Vec2 corner = cellSize * Vec2(index % background->size.x, index / background->size.x);
        Rect cell{corner, corner + cellSize};
        // The outer columns reach over the land beside the battlefield. Their texture coordinates
        // grow along with them beyond 0 to 1, so the picture isn't stretched. A single column is
        // widened on both sides.
        if (cell.min.x == 0) cell.min.x -= margin;
        if (index % background->size.x == background->size.x - 1) cell.max.x += margin;
        const Mat3x2 toWorld{{UnscaledBattlefield.x, 0}, {0, UnscaledBattlefield.y}, UnscaledBattlefieldOffset};
        SetQuad(painter.Quads(1, texture.get(), material), toWorld, cell, {cell.min * tiles, cell.max * tiles}, {});
    }
}

}  // namespace Qarn
