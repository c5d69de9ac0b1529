#pragma once

#include <string>

#include "animation/AnimatedFigure.h"
#include "engine/animation/FigureRenderer.h"

namespace Qarn {

// Draws all of its parts at once: in the world with a FigureRenderer, in the UI with a FigureGraphic.
template <class FigureComponent>
class SkeletonFigure final : public AnimatedFigure {
public:
    // None without data.
    static std::unique_ptr<AnimatedFigure> Create(const std::string& dataPath, Engine::SceneObject& parent);

    explicit SkeletonFigure(FigureComponent& figure) : figure_(&figure) {}

    Engine::Component* Renderer() const override { return figure_.Get(); }
    const Engine::ScmlEntity& Entity() const override { return figure_->Data()->Entity(); }
    Engine::AnimationState& State() const override { return figure_->State(); }

    float Speed() const override { return figure_->TimeScale(); }
    void SetSpeed(float speed) override { figure_->SetTimeScale(speed); }
    void SetPaused(bool isPaused) override { State().SetTimeScale(isPaused ? 0 : 1); }

    void ApplyCharacterMap(std::string_view name) override;
    void SetToSilhouette() override { figure_->SetColor({0, 0, 0, figure_->GetColor().a}); }
    void SetAlpha(float alpha) override { Engine::SetAlpha(*figure_, alpha); }
    // These two throw in the UI.
    void SetMaterial(const std::shared_ptr<Engine::Material>& material) override;
    Engine::Rect Bounds() const override;

    void SetFlipX(bool isFacingRight) override;
    float ScaleX() const override { return figure_->Scale().x; }

private:
    Engine::Ref<FigureComponent> figure_;
};

}  // namespace Qarn
