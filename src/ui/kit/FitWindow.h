#pragma once

#include <cstddef>

namespace Engine {
class SceneObject;
}

namespace Qarn {

// Makes the window of a popup lower if this part of it, a grid, fills fewer rows than the window has room for.
void FitWindowToGrid(const Engine::SceneObject& popup, const char* grid, std::size_t columns, std::size_t rows);

}  // namespace Qarn
