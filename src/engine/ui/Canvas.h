#pragma once

#include "engine/base/Rect.h"
#include "engine/scene/Component.h"

namespace Engine {

// The top of a part of the UI. It covers the screen, which is always so many units high; the wider the screen, the
// wider it is.
class Canvas final : public Component {
public:
    static constexpr bool NeedsRect = true;
    static constexpr float Height = 1536;

    // The rectangle that every canvas has, around the origin.
    static Engine::Rect Area();
};

}  // namespace Engine
