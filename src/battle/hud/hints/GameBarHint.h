#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Engine {
class Animator;
class Button;
}  // namespace Engine

namespace Qarn {

class AnimationCallBackHelper;
struct Hint;

// An icon of the hint bar, which the player taps to read a hint.
class GameBarHint final : public Engine::Component {
public:
    Engine::Event<GameBarHint&> Clicked;

    void Init(const Hint& hint) { hint_ = &hint; }
    const Qarn::Hint& Hint() const { return *hint_; }

    // Fades the icon out and destroys it.
    void ScaleFadeOutRemove();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void HandleHintClick() { Clicked(*this); }
    void Destroy();

    Engine::Ref<Engine::Button> button_;
    Engine::Ref<Engine::Animator> animator_;
    Engine::Ref<AnimationCallBackHelper> animationCallBackHelper_;
    const Qarn::Hint* hint_ = nullptr;
};

}  // namespace Qarn
