/*
 * Passes calls on to one sprite renderer, which has to be set through Fields before Init or the
 * setters run.
 */
#pragma once

#include "battle/slugs/SlugView.h"
#include "engine/draw/SpriteRenderer.h"
#include "framework/presentation/SpriteProvider.h"

namespace Qarn {

// Shows a projectile as a sprite.
class SpriteSlugView final : public SlugView {
public:
    void Init(const SlugType& type) override;
    // Independent of the horizontal flip that Init sets, so a sprite can have both.
    void SetVerticalFlip() override { spriteDisplay_->SetFlipY(true); }
    void SetMaterial(const std::shared_ptr<Engine::Material>& material) override {
        spriteDisplay_->SetMaterial(material);
    }

    void Fields(Engine::FieldReader& f) override;

private:
    Brimwick::SpriteSheet slugSprites_;
    Engine::Ref<Engine::SpriteRenderer> spriteDisplay_;  // on a child object
};

}  // namespace Qarn
