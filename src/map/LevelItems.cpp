/*
 * Turns one row of a level file into an item in the list of its kind. ParseLevelItem picks the
 * reader by keyword, and the reader takes the values strictly one after another, so the order of
 * the reads is the file format. Rows of units have no depth and rows of tilemaps no position, so
 * their readers call ReadBitsAndTag directly instead of ReadPlacement.
 */
#include "map/LevelItems.h"

#include <cmath>
#include <numbers>

#include "combat/units/UnitType.h"
#include "data/rowformat/RowKeywords.h"
#include "engine/base/Chance.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

void ReadBitsAndTag(LevelItem& item, RowReader& row) {
    // The bits add up: 9 is 1 + 8, so it sets flipX and antiscale. Bit 4 is ignored.
    const std::int32_t bits = row.Int();
    item.flipX = bits & 1;
    item.flipY = bits & 2;
    item.antiscale = bits & 8;
    item.tag = row.Int();
}

void ReadPlacement(LevelItem& item, RowReader& row) {
    item.position = row.Vector2();
    item.depth = row.Int();
    ReadBitsAndTag(item, row);
}

template <LevelItemHierarchical::Type Type>
void ReadHierarchicalItem(LevelItemsData& items, RowReader& row) {
    LevelItemHierarchical& item = items.hierarchicalItems.emplace_back();
    item.type = Type;
    // Both keywords lead to this reader, so it looks at the first word of the whole row again to
    // tell them apart.
    item.subItem = row.Row()[0] == "subitem";
    item.fileName = row.Text();
    // Only rows of this type have the two names. They must be read here, or the placement would
    // start at the wrong word.
    if (Type == LevelItemHierarchical::Type::SCML) {
        item.scmlEntityName = row.Text();
        item.scmlAnimName = row.Text();
    }
    ReadPlacement(item, row);
    item.rotation = row.Float();
}

void ReadTower(LevelItemsData& items, RowReader& row) {
    const std::string_view name = row.Word();
    // Checked before the list grows, so that a rejected row leaves no empty tower behind.
    if (name != LevelItemTower::PLAYER_TOWER_SLOT_NAME) return Logging::LogErrorFormat("{0} is no tower slot", name);
    LevelItemTower& tower = items.towerItems.emplace_back();
    ReadPlacement(tower, row);
    tower.rotation = row.Float();
}

void ReadLight(LevelItemsData& items, RowReader& row) {
    LevelItemLight& light = items.lightItems.emplace_back();
    ReadPlacement(light, row);
    light.isDynamic = row.Int() == 1;
    light.radius = row.Int();
    light.intensity = row.Float();
    // A random phase within one full turn. Lights that aren't dynamic keep 0.
    if (light.isDynamic) light.periodOffset = Engine::Chance::Float() * 2 * std::numbers::pi_v<float>;
}

void ReadMarker(LevelItemsData& items, RowReader& row) {
    LevelItemMarker& marker = items.markerItems.emplace_back();
    ReadPlacement(marker, row);
    marker.radius = row.Int();
}

void ReadUnit(LevelItemsData& items, RowReader& row) {
    // Filled outside the list, because a row whose type or allegiance turns out to be unusable
    // must not add a unit.
    LevelItemUnit unit;
    unit.type = UnitType::GetBestiaryUnitType(row.Text());
    unit.position = row.Vector2();
    ReadBitsAndTag(unit, row);
    ReadValue(row, unit.allegiance);
    if (unit.type && unit.allegiance != Allegiance::END) items.unitItems.push_back(unit);
}

void ReadTilemap(LevelItemsData& items, RowReader& row) {
    LevelItemTilemap& item = items.tilemapItems.emplace_back();
    item.depth = row.Int();
    ReadBitsAndTag(item, row);
    ReadValue(row, item.tilemap);
}

}  // namespace

Engine::Vec2 LevelItemMarker::GetRandomPosition(Engine::Random& random) const {
    // Leaves without drawing random numbers, so such a marker doesn't advance the generator.
    if (radius < 1) return position;
    // The order of these two random numbers must stay, or battles with the same seed change.
    const double angle = random.Fraction() * 2 * std::numbers::pi;
    // The square root spreads the points evenly over the area instead of crowding them in the
    // middle. A fraction of 0.25 gives half the radius, and the circle of half the radius holds a
    // quarter of the area. With a radius of 100, points lie up to 100 away horizontally but only
    // 75 vertically.
    const double distance = radius * std::sqrt(random.Fraction());
    return position + Engine::Vec2(std::cos(angle) * distance, std::sin(angle) * distance * 0.75);
}

void LevelItemsData::ParseLevelItem(RowReader& row) {
    using Type = LevelItemHierarchical::Type;
    static const RowKeywords<LevelItemsData> types = {
        {"sprite", ReadHierarchicalItem<Type::SPRITE>},
        {"spriter", ReadHierarchicalItem<Type::SCML>},
        {"anim", ReadHierarchicalItem<Type::ANIM>},
        {"tower", ReadTower},
        {"light", ReadLight},
        {"marker", ReadMarker},
        {"unit", ReadUnit},
        {"tilemap", ReadTilemap},
    };
    if (!types.Read(*this, row)) Logging::LogErrorFormat("No item is called '{0}'", row.Word());
}

}  // namespace Qarn
