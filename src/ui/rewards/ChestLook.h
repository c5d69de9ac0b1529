#pragma once

#include <string>

#include "cards/ChestId.h"
#include "engine/base/Color.h"

namespace Engine {
class FigureGraphic;
}

namespace Qarn {

// How a kind of chest looks on a screen.
struct ChestLook {
    ChestId id;
    const char* box;  // colour of its frame in the shop
    Engine::Color halo;
};
const ChestLook& LookOfChest(ChestId id);

// Shows the figure of this chest. Chests that have none of their own look like the daily one.
void ShowChest(Engine::FigureGraphic& figure, ChestId id);

}  // namespace Qarn
