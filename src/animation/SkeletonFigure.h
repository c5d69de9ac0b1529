#pragma once

#include <string>

#include "animation/AnimatedFigure.h"
#include "engine/animation/FigureRenderer.h"

namespace Qarn {

// A figure that draws all its parts with one component: a FigureRenderer in the world, a FigureGraphic in the UI.
template <class FigureComponent>
class SkeletonFigure final : public AnimatedFigure {
public:
    // Returns null if there is no such data.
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
    void Flash() override { figure_->Flash(); }
    void SetAlpha(float alpha) override { Engine::SetAlpha(*figure_, alpha); }
    // SetMaterial and Bounds throw in the UI.
    void SetMaterial(const std::shared_ptr<Engine::Material>& material) override;
    Engine::Rect Bounds() const override;

    void SetFlipX(bool isFacingRight) override;
    float ScaleX() const override { return figure_->Scale().x; }

private:
    Engine::Ref<FigureComponent> figure_;
};

}  // namespace Qarn
