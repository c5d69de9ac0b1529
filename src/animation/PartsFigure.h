/*
 * Adapts a scml behaviour to the AnimatedFigure interface by forwarding calls to the behaviour,
 * its scene object or its animator. The behaviour creates the animator in OnCreate, so whatever
 * goes through Animator() has to wait until then. Speed is kept as the time scale of the animation
 * state, while pausing is left to the animator.
 */
#pragma once

#include "animation/AnimatedFigure.h"
#include "animation/scml/ScmlBehaviour.h"

namespace Qarn {

// A figure whose parts are scene objects.
class PartsFigure final : public AnimatedFigure {
    using Behaviour = SpriteAnimIntegration::BaseScmlBehaviour;

public:
    explicit PartsFigure(Behaviour& behaviour) : behaviour_(&behaviour) {}

    Engine::Component* Renderer() const override { return behaviour_.Get(); }
    const Engine::ScmlEntity& Entity() const override { return behaviour_->Entity(); }
    Engine::AnimationState& State() const override { return Animator().State(); }

    float Speed() const override { return State().TimeScale(); }
    void SetSpeed(float speed) override { State().SetTimeScale(speed); }
    void SetPaused(bool isPaused) override { isPaused ? Animator().Pause() : Animator().Unpause(); }
    void SetEnabled(bool isEnabled) override { behaviour_->SetEnabled(isEnabled); }
    // Passes no elapsed time, so the pose is refreshed but not advanced; time moves on in the
    // behaviour's OnUpdate.
    void Update() override { Animator().Update(0); }

    void ApplyCharacterMap(std::string_view name) override { Animator().ApplyCharacterMap(name); }
    void SetToSilhouette() override { Animator().SetColor({0, 0, 0, 1}); }
    void SetAlpha(float alpha) override { Animator().SetAlpha(alpha); }
    void SetMaterial(const std::shared_ptr<Engine::Material>& material) override { Animator().SetMaterial(material); }
    Engine::Rect Bounds() const override { return Animator().GetBounds(); }

    void SetFlipX(bool isFacingRight) override;
    float ScaleX() const override { return behaviour_->Object().LocalScale().x; }

private:
    // The behaviour must have data and its OnCreate must have run, as the pointer is null before
    // that.
    SpriteAnimIntegration::BaseEngineAnimator& Animator() const { return *behaviour_->Animator(); }

    Engine::Ref<Behaviour> behaviour_;
};

}  // namespace Qarn
