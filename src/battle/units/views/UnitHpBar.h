#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "engine/tween/Tween.h"
#include "framework/presentation/SpriteProvider.h"

namespace Qarn {

// The health bar above a unit.
class UnitHpBar final : public Engine::Component {
public:
    void Init(std::string_view backgroundSpriteName, std::string_view fillSpriteName, float offsetY);
    // Shows the part of the health that is left. The bar is hidden if nothing is missing or left.
    void SetValue(float value);
    void Fadeout(float duration);

    void Fields(Engine::FieldReader& f) override;

private:
    float Alpha() const { return background_->GetColor().a; }
    void SetAlpha(float alpha);

    Brimwick::SpriteSheet sprites_;
    Engine::Ref<Engine::SpriteRenderer> background_, fill_;
    Engine::Tween fadeout_;
};

}  // namespace Qarn
