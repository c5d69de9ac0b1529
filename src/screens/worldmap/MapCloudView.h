#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"

namespace Qarn {

class CloudsController;
namespace GameConfigs {
class LibWorldMapData;
}

// Draws the clouds of a world map, and their shadow on the land.
class MapCloudView final : public Engine::Renderer {
public:
    static constexpr const char* MAP_CLOUD_SPRITE_FORMAT = "worldmap/map_cloud_{0}";

    // To be called when the clouds have changed. The configuration says which sprite each cell gets.
    void Redraw(const CloudsController& clouds, const GameConfigs::LibWorldMapData& configuration);
    void SetHasShadow(bool hasShadow) { hasShadow_ = hasShadow; }
    // A place under the clouds that is so high that its top can be seen. Without a sprite there is none.
    void SetLandmark(Engine::Sprite sprite, const Engine::Vec2& position);

    void Draw(Engine::Painter& painter) override;
    void Fields(Engine::FieldReader& f) override;

private:
    struct Piece {
        Engine::Sprite sprite;
        Engine::Rect area;  // mirrored if min and max are swapped
        bool isBuried;      // whether its lower coats are under other clouds
    };

    struct Ball {
        Engine::Vec2 center;
        float radius;
    };

    void DrawPuff(Engine::Painter& painter, const Engine::Vec2& position, float size) const;

    const Engine::Sprite& SpriteOf(std::int32_t index);

    std::vector<Piece> pieces_;
    std::map<std::int32_t, Engine::Sprite> sprites_;
    std::vector<Ball> balls_;          // along the edge, which they make round
    std::vector<Engine::Vec2> puffs_;  // on top of the clouds, where they drift to and fro
    Engine::Sprite ball_, puff_, landmark_;
    Engine::Vec2 landmarkPosition_{0, 0};
    bool hasShadow_ = true;
};

}  // namespace Qarn
