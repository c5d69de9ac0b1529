#pragma once

#include <cstddef>

namespace Engine {
class SceneObject;
}

namespace Qarn {

// Makes the window of a popup lower if this part of it, a grid with two rows, fills only one.
void FitWindowToGrid(const Engine::SceneObject& popup, const char* grid, std::size_t columns);

}  // namespace Qarn
