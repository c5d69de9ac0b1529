#pragma once

namespace Engine {
class Material;
class Painter;
}  // namespace Engine

namespace Qarn {

class LevelData;

// Draws the roads of a level along its pathways, in world space.
void DrawRoads(const LevelData& level, Engine::Painter& painter, const Engine::Material* material);

}  // namespace Qarn
