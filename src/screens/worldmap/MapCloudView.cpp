#include "screens/worldmap/MapCloudView.h"

#include <fmt/format.h>

#include <array>
#include <utility>

#include "config/LibWorldMapData.h"
#include "engine/draw/SpriteShape.h"
#include "engine/scene/SceneObject.h"
#include "screens/worldmap/CloudsController.h"

namespace Qarn {

using Engine::Color32, Engine::Rect, Engine::Vec2, Engine::Vec3;

ENGINE_COMPONENT(MapCloudView);

namespace {

constexpr int FullCell = CloudsController::FILL_CLOUD_TEXTURE_INDEX;

// From back to front: the shadow on the land, the underside of the clouds, and their upper side.
struct Coat {
    Vec2 offset;
    Color32 color;
};
constexpr std::array Coats{Coat{{0, -34}, {22, 40, 60, 60}}, Coat{{0, -9}, {196, 214, 232, 255}}, Coat{{0, 0}, {}}};

}  // namespace

// Cells that are full of clouds and stand side by side are drawn as one.
void MapCloudView::Redraw(const CloudsController& clouds, const GameConfigs::LibWorldMapData& configuration) {
    pieces_.clear();
    const auto& sets = configuration.CloudMeshSpritesSets();
    for (int y = 0; y < clouds.Cells().y; ++y) {
        for (int x = 0; x < clouds.Cells().x; ++x) {
            const int shape = clouds.ShapeOf({x, y});
            if (shape == 0 || static_cast<std::size_t>(shape) >= sets.size()) continue;
            const auto& variants = sets[static_cast<std::size_t>(shape)].cloudMeshSpriteInfos;
            if (variants.empty()) continue;
            const auto& variant = variants[static_cast<std::size_t>(5 * (x + y)) % variants.size()];
            Rect area{clouds.CornerOf({x, y}), {}};
            while (shape == FullCell && x + 1 < clouds.Cells().x && clouds.ShapeOf({x + 1, y}) == FullCell) ++x;
            area.max = clouds.CornerOf({x + 1, y + 1});
            if (variant.flipX) std::swap(area.min.x, area.max.x);
            if (variant.flipY) std::swap(area.min.y, area.max.y);
            pieces_.push_back({Engine::Sprite::Find(fmt::format(MAP_CLOUD_SPRITE_FORMAT, variant.idx)), area});
        }
    }
}

void MapCloudView::Draw(Engine::Painter& painter) {
    for (const Coat& coat : Coats) {
        if (&coat == &Coats.front() && !hasShadow_) continue;
        const Engine::Mat4 transform = glm::translate(Object().LocalToWorld(), Vec3(coat.offset, 0));
        for (const Piece& piece : pieces_) {
            if (piece.sprite) Engine::SpriteShape{piece.sprite, piece.area, transform, coat.color}.Draw(painter);
        }
    }
}

}  // namespace Qarn
