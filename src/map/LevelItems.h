#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "combat/Allegiance.h"
#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/Random.h"
#include "engine/base/Vectors.h"
#include "map/Tilemap.h"

namespace Qarn {

struct UnitType;

// Something that a level file places on the map. Tagged items can be found by the level's script.
struct LevelItem {
    Engine::Vec2 position{0, 0};
    std::int32_t depth = 0;  // the layer; those below the layer of units are ground
    bool flipX = false, flipY = false;
    bool antiscale = false;  // keeps its size whatever the level's scale is
    std::int32_t tag = 0;    // 0 for none
};

// A sprite or an animation. Its sub-items are placed relative to it and move with it.
struct LevelItemHierarchical : LevelItem {
    enum class Type { SPRITE, SCML, ANIM };

    Type type = Type::SPRITE;
    std::string fileName;                      // "tree_1.png", an SCML file, or the key of a frame animation
    std::string scmlEntityName, scmlAnimName;  // only of SCML files
    float rotation = 0;                        // in degrees
    bool subItem = false;                      // belongs to the last item before it that isn't a sub-item
};

// A place where players can build a tower.
struct LevelItemTower : LevelItem {
    static constexpr std::string_view PLAYER_TOWER_SLOT_NAME = "base.tow";

    float rotation = 0;
};

struct LevelItemLight : LevelItem {
    bool isDynamic = false;  // flickers
    std::int32_t radius = 0;
    float intensity = 0;
    float periodOffset = 0;  // so that lights don't flicker in step
};

// An area that actions and triggers refer to by its tag.
struct LevelItemMarker : LevelItem {
    std::int32_t radius = 0;

    // A point in the area, which is flatter than a circle because the map is seen at an angle.
    Engine::Vec2 GetRandomPosition(Engine::Random& random) const;
};

// A unit that is there from the beginning.
struct LevelItemUnit : LevelItem {
    const UnitType* type = nullptr;
    Allegiance allegiance = Allegiance::ENEMY;
};

struct LevelItemTilemap : LevelItem {
    Tilemap tilemap;
};

// All that is placed on a map, by kind and in the order of the file.
struct LevelItemsData {
    std::vector<LevelItemHierarchical> hierarchicalItems;
    std::vector<LevelItemTower> towerItems;
    std::vector<LevelItemLight> lightItems;
    std::vector<LevelItemUnit> unitItems;
    std::vector<LevelItemMarker> markerItems;
    std::vector<LevelItemTilemap> tilemapItems;

    // "item sprite tree_1.png 150 600 0 0 900 0", or "subitem" and the same.
    void ParseLevelItem(RowReader& row);
};

}  // namespace Qarn
