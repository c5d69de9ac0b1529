#pragma once

#include <cstdint>
#include <vector>

#include "data/json/JsonRecord.h"

namespace Qarn::GameConfigs {

struct LibCloudMeshSpriteInfo final : JsonRecord {
    std::int32_t idx = 0;  // the sprite is "map_cloud_" with this number
    bool flipX = false;
    bool flipY = false;

private:
    void Fields(JsonFields& f) override;
};

// Variants of a cloud, at least eight. The position on the map decides which one is drawn.
struct LibCloudMeshSpritesSet final : JsonRecord {
    std::vector<LibCloudMeshSpriteInfo> cloudMeshSpriteInfos;

private:
    void Fields(JsonFields& f) override;
};

// The clouds that hide unknown parts of world maps. They are drawn in cells, and there is a set for each combination of
// cloudy corners: 1 stands for the lower left corner, 2 for the upper left, 4 for the lower right and 8 for the upper
// right one.
class LibWorldMapData final : public JsonRecord {
public:
    const std::vector<LibCloudMeshSpritesSet>& CloudMeshSpritesSets() const { return sets_; }

private:
    void Fields(JsonFields& f) override;

    std::vector<LibCloudMeshSpritesSet> sets_;
};

}  // namespace Qarn::GameConfigs
