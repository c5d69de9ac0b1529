#pragma once

#include "animation/Animatable.h"
#include "battle/slugs/SlugView.h"

namespace Qarn {

// Shows a projectile as an animated figure, such as a flame.
class ScmlSlugView final : public SlugView {
public:
    void Init(const SlugType& type) override;
    void SetVerticalFlip() override {}
    void SetMaterial(const std::shared_ptr<Engine::Material>& material) override { animatable_.SetMaterial(material); }

private:
    Animatable animatable_;
};

}  // namespace Qarn
