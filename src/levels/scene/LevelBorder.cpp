/*
 * Fills a band below the battlefield with rows of randomly chosen border sprites, all in one mesh
 * with one material. Show finds the sprites of a single sheet, empties the mesh and adds four
 * vertices and two triangles for each sprite.
 */
#include "levels/scene/LevelBorder.h"

#include <algorithm>

#include "combat/BattleNumbers.h"
#include "engine/base/Random.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/SpriteShape.h"
#include "engine/draw/gpu/Material.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "levels/scene/Roads.h"

namespace Qarn {

using namespace Engine;

ENGINE_COMPONENT(LevelBorder);

namespace {

constexpr float Height = 190;  // below the battlefield, where the cards are
constexpr Vec2 Spacing{66, 30};
constexpr float Overlap = 60;  // so far the first crowns reach over the ground, because there are gaps between them

// Sprites of different sheets are never mixed, because the mesh has only one texture.
std::vector<Sprite> FindSprites(const std::vector<std::string>& sheets) {
    for (const std::string& sheet : sheets) {
        std::vector<Sprite> sprites = Sprite::InSheet(sheet);
        std::erase_if(sprites, [](const Sprite& sprite) { return !sprite->name.starts_with("border_"); });
        if (!sprites.empty()) return sprites;
    }
    return {};
}

void AddSprite(MeshRenderer& mesh, const Sprite& sprite, const Vec2& position) {
    const auto first = static_cast<std::uint32_t>(mesh.vertices.size());
    // The vertices have to exist before SetCorners writes to them. With 8 vertices already there,
    // the triangles are 8, 9, 10 and 8, 10, 11.
    mesh.vertices.resize(first + 4);
    const Rect area = AreaOf(sprite);
    SpriteShape{sprite, {area.min + position, area.max + position}, Mat4(1), {}}.SetCorners(&mesh.vertices[first]);
    for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3}) mesh.triangles.push_back(first + corner);
}

}  // namespace

void LevelBorder::Show(const std::vector<std::string>& sheets) {
    if (!Window::Exists()) return;
    auto& mesh = Object().Require<MeshRenderer>();
    // Emptied before the search, so that a level without border sprites doesn't keep the thicket
    // of the last one.
    mesh.vertices.clear();
    mesh.triangles.clear();
    const std::vector<Sprite> sprites = FindSprites(sheets);
    if (sprites.empty()) return;
    const auto material = Material::Create("night");
    material->SetMainTexture(sprites[0]->texture);
    mesh.SetMaterial(material);

    // The fixed seed gives the same thicket each time for the same sprites.
    Random random(1);
    const Vec2 edge = Constants::UnscaledBattlefield / 2.0f;
    const float end = edge.x + SurroundingsWidth;
    // Goes from the top down, 9 rows from 60 above the battlefield's lower edge to 180 below it,
    // so that nearer rows are drawn over those behind.
    for (float y = -edge.y + Overlap; y > -edge.y - Height; y -= Spacing.y) {
        for (float x = -end; x < end + Spacing.x; x += Spacing.x) {
            const Sprite& sprite = sprites[random.Next(static_cast<std::int32_t>(sprites.size()))];
            // Puts the top of the sprite at y, whatever its height, and shifts it by up to 13.2
            // sideways.
            AddSprite(mesh, sprite, {x + random.Range(-0.2f, 0.2f) * Spacing.x, y - AreaOf(sprite).max.y});
        }
    }
}

}  // namespace Qarn
