#pragma once

#include "engine/scene/Component.h"

namespace Qarn::UI {

// Component of ui/Stars, which shows how many stars the player has got.
class StarsGroup final : public Engine::Component {
public:
    void SetStar(int amount);
};

}  // namespace Qarn::UI
