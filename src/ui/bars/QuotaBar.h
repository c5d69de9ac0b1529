#pragma once

#include <cstdint>

namespace Engine {
class SceneObject;
}

namespace Qarn {

// Shows how much of something the player has, such as "5 / 12", in a copy of ui/bars/Bar. A small part is always full,
// so that an empty bar is seen as one.
void DrawQuota(const Engine::SceneObject& bar, std::int32_t count, std::int32_t all);

}  // namespace Qarn
