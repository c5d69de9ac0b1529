#pragma once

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

    void Draw(Engine::Painter& painter) override;

private:
    struct Piece {
        Engine::Sprite sprite;
        Engine::Rect area;  // mirrored if min and max are swapped
    };

    std::vector<Piece> pieces_;
    bool hasShadow_ = true;
};

}  // namespace Qarn
