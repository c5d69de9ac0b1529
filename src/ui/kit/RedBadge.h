#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Qarn::UI {

// Component of ui/Badge, which shows how many things there are to do.
class RedBadge final : public Engine::Component {
public:
    // Hides the badge if there is nothing.
    void Draw(int count);
    // Shows another text on a visible badge, such as "!".
    void SetBadgeText(std::string text);
};

}  // namespace Qarn::UI
