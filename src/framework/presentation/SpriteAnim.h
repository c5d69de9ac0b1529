#pragma once

#include <cstdint>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Engine {
class SpriteRenderer;
}

namespace Brimwick {

// Counts how often the clip of its object has played: the clip calls HandleAnimationEnd at its end.
class SpriteAnim final : public Engine::Component {
public:
    using Callback = Engine::Delegate<void()>;

    // Plays for ever.
    void Init() { animateForever_ = true; }
    // Calls back at the end of the pass after so many, and of each that follows. 0 is for ever.
    void Init(std::int32_t times, Callback onComplete);

    Engine::SpriteRenderer& Renderer() const;

    void HandleAnimationEnd();
    void Fields(Engine::FieldReader& f) override;

private:
    std::int32_t animationTimes_ = 0;
    bool animateForever_ = false;
    Callback onComplete_;
};

}  // namespace Brimwick
