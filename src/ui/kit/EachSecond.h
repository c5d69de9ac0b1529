#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace Qarn::UI {

// Calls the function once a second while the component is active, for texts that count down. The first call comes after
// a second.
void EachSecond(Engine::Component& component, std::function<void()> redraw);

}  // namespace Qarn::UI
