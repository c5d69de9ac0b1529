#pragma once

namespace Engine {
class Painter;
}

namespace Qarn {

class LevelData;

// Draws the roads of a level along its pathways, in world space.
void DrawRoads(const LevelData& level, Engine::Painter& painter);

}  // namespace Qarn
