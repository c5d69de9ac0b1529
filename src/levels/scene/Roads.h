#pragma once

#include <vector>

#include "engine/base/Vectors.h"

namespace Engine {
class Material;
class Painter;
}  // namespace Engine

namespace Qarn {

class LevelData;

// The width of the land at each side of the battlefield, in world units. It is enough for screens that are 2.4 times as
// wide as high.
inline constexpr float SurroundingsWidth = 420;

// Draws the roads of a level along its pathways, in world space.
void DrawRoads(const LevelData& level, Engine::Painter& painter, const Engine::Material* material);

// Returns points along the roads where they go on beside the battlefield, in units of the level.
std::vector<Engine::Vec2> RoadsBeside(const LevelData& level);

}  // namespace Qarn
