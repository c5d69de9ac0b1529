#pragma once

#include <cstdint>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Engine {
class SpriteRenderer;
}

namespace Brimwick {

// Component that counts how often its object's animation clip has played. The clip calls HandleAnimationEnd at its end.
class SpriteAnim final : public Engine::Component {
public:
    using Callback = Engine::Delegate<void()>;

    // Never calls back.
    void Init() { animateForever_ = true; }
    // Calls back each time that the clip ends, after it has ended `times` times without a call. 0 never calls back.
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
