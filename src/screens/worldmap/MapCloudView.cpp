#include "screens/worldmap/MapCloudView.h"

#include <fmt/format.h>

#include <array>
#include <cmath>
#include <cstdint>
#include <utility>

#include "config/LibWorldMapData.h"
#include "engine/Time.h"
#include "engine/draw/SpriteShape.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "screens/worldmap/CloudsController.h"

namespace Qarn {

using Engine::Color32, Engine::Rect, Engine::Vec2, Engine::Vec3;

ENGINE_COMPONENT(MapCloudView);

namespace {

constexpr int FullCell = CloudsController::FILL_CLOUD_TEXTURE_INDEX;
// Number of variants of a cell's shape that take turns.
constexpr std::size_t UsedVariants = 8;

// From back to front: the shadow on the land, the underside of the clouds, and their upper side.
struct Coat {
    Vec2 offset;
    Color32 color;
    float rim = 0;  // how far it looks out on all sides
};
constexpr std::array Coats{Coat{{0, -64}, {22, 40, 60, 60}}, Coat{{0, -6}, {176, 198, 224, 255}, 9}, Coat{{0, 0}, {}}};

// A number that looks random, but is always the same for a cell.
std::uint32_t MixOf(const Vec2& corner) {
    const auto mix = static_cast<std::uint32_t>(static_cast<int>(corner.x) * 73 + static_cast<int>(corner.y) * 151);
    return mix * 2654435761u >> 16;
}

// Some cells have a puff on top.
bool HasPuff(const Vec2& corner) { return MixOf(corner) % 8 == 0; }

// The middle of those corners of a cell that are under clouds.
Vec2 CenterOf(int shape, const Vec2& corner, const Vec2& size) {
    constexpr std::array Corners{Vec2(0, 0), Vec2(0, 1), Vec2(1, 0), Vec2(1, 1)};
    Vec2 sum{0, 0};
    int count = 0;
    for (std::size_t i = 0; i < Corners.size(); ++i) {
        if (!(shape >> i & 1)) continue;
        sum += Corners[i];
        ++count;
    }
    return corner + sum / static_cast<float>(count) * size;
}

}  // namespace

void MapCloudView::SetLandmark(Engine::Sprite sprite, const Vec2& position) {
    landmark_ = std::move(sprite);
    landmarkPosition_ = position;
}

// Whether the cell and those on which its shadow falls are full of clouds.
static bool IsBuried(const CloudsController& clouds, int x, int y) {
    constexpr int ShadowCells = 2;
    if (y < ShadowCells) return false;
    for (int below = 0; below <= ShadowCells; ++below) {
        if (clouds.ShapeOf({x, y - below}) != FullCell) return false;
    }
    return true;
}

// Cells that are full of clouds and stand side by side are drawn as one.
void MapCloudView::Redraw(const CloudsController& clouds, const GameConfigs::LibWorldMapData& configuration) {
    constexpr std::array Radii{34.0f, 44.0f, 58.0f};
    pieces_.clear();
    balls_.clear();
    puffs_.clear();
    const auto& sets = configuration.CloudMeshSpritesSets();
    for (int y = 0; y < clouds.Cells().y; ++y) {
        for (int x = 0; x < clouds.Cells().x; ++x) {
            const int shape = clouds.ShapeOf({x, y});
            if (shape == 0 || static_cast<std::size_t>(shape) >= sets.size()) continue;
            const Vec2 corner = clouds.CornerOf({x, y});
            if (shape != FullCell)
                balls_.push_back({CenterOf(shape, corner, clouds.CellSize()), Radii.at(MixOf(corner) % Radii.size())});
            else if (HasPuff(corner))
                puffs_.push_back(corner);
            const auto& variants = sets[static_cast<std::size_t>(shape)].cloudMeshSpriteInfos;
            if (variants.empty()) continue;
            const auto& variant = variants[static_cast<std::size_t>(5 * (x + y)) % UsedVariants % variants.size()];
            Rect area{corner, {}};
            const bool isBuried = IsBuried(clouds, x, y);
            while (shape == FullCell && x + 1 < clouds.Cells().x && clouds.ShapeOf({x + 1, y}) == FullCell &&
                   IsBuried(clouds, x + 1, y) == isBuried) {
                if (HasPuff(clouds.CornerOf({++x, y}))) puffs_.push_back(clouds.CornerOf({x, y}));
            }
            area.max = clouds.CornerOf({x + 1, y + 1});
            if (variant.flipX) std::swap(area.min.x, area.max.x);
            if (variant.flipY) std::swap(area.min.y, area.max.y);
            pieces_.push_back({SpriteOf(variant.idx), area, isBuried});
        }
    }
}

// Looking for a sprite by its name takes longer than drawing it.
const Engine::Sprite& MapCloudView::SpriteOf(std::int32_t index) {
    Engine::Sprite& sprite = sprites_[index];
    if (!sprite) sprite = Engine::Sprite::Find(fmt::format(MAP_CLOUD_SPRITE_FORMAT, index));
    return sprite;
}

void MapCloudView::Draw(Engine::Painter& painter) {
    for (const Coat& coat : Coats) {
        if (&coat == &Coats.front() && !hasShadow_) continue;
        const Engine::Mat4 transform = glm::translate(Object().LocalToWorld(), Vec3(coat.offset, 0));
        for (const Piece& piece : pieces_) {
            if (piece.isBuried && &coat != &Coats.back()) continue;
            if (piece.sprite) Engine::SpriteShape{piece.sprite, piece.area, transform, coat.color}.Draw(painter);
        }
        if (&coat == &Coats.front()) continue;  // balls overlap, which would show in the shadow
        for (const Ball& ball : balls_) {
            const float radius = ball.radius + coat.rim;
            const Rect area{ball.center - radius, ball.center + radius};
            if (ball_) Engine::SpriteShape{ball_, area, transform, coat.color}.Draw(painter);
        }
    }
    for (const Vec2& puff : puffs_) {
        constexpr std::array Sizes{0.6f, 0.8f, 1.1f, 1.5f};
        const std::uint32_t mix = MixOf(puff) / 8;
        const Vec2 shift{mix / 4 % 5 * 12, mix / 16 % 5 * 9};
        DrawPuff(painter, puff + shift, Sizes.at(mix % Sizes.size()));
    }
    if (!landmark_) return;
    constexpr float Width = 170;
    const Vec2 size = landmark_->size * (Width / landmark_->size.x);
    const Vec2 corner = landmarkPosition_ - Vec2(size.x / 2, 0);
    Engine::SpriteShape{landmark_, {corner, corner + size}, Object().LocalToWorld(), {}}.Draw(painter);
    for (const float side : {-40.0f, 37.0f, 0.0f}) {  // no wider than needed, because battles may be near
        DrawPuff(painter, landmarkPosition_ + Vec2(side, 10), 0.9f);
    }
}

void MapCloudView::DrawPuff(Engine::Painter& painter, const Vec2& position, float size) const {
    constexpr float Reach = 9, Speed = 0.35f;
    if (!puff_) return;
    const float time = static_cast<float>(Engine::Time::RealNow()) * Speed;
    const Vec2 center = position + Vec2(Reach * std::sin(time + position.x + 2 * position.y), 0);
    const Rect area = Engine::AreaOf(puff_);
    Engine::SpriteShape{puff_, {center + area.min * size, center + area.max * size}, Object().LocalToWorld(), {}}.Draw(
        painter);
}

void MapCloudView::Fields(Engine::FieldReader& f) {
    Renderer::Fields(f);
    f("ball", ball_)("puff", puff_);
}

}  // namespace Qarn
