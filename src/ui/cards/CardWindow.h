#pragma once

namespace Engine {
class SceneObject;
}

namespace Qarn {

// Makes the window of a popup lower if its `Cards`, a grid with two rows of four, fill only one row.
void FitWindowToCards(const Engine::SceneObject& popup);

}  // namespace Qarn
