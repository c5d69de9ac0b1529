#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace Qarn {

// Component that covers the screen below the battlefield, behind the cards. Needs a MeshRenderer.
class LevelBorder final : public Engine::Component {
public:
    // Draws a thicket from the sprites "border_1", "border_2" and so on of the first sheet that has them.
    void Show(const std::vector<std::string>& sheets);
};

}  // namespace Qarn
