/*
 * Draws a bar from two sprites, a background and a fill that is scaled and shifted to show a
 * fraction. Init picks the sprites and the height, SetValue sets the length, and Fadeout tweens
 * the alpha of both renderers, starting from that of the background.
 */
#include "battle/units/views/UnitHpBar.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Qarn {

using namespace Engine;

ENGINE_COMPONENT(UnitHpBar);

void UnitHpBar::Init(std::string_view backgroundSpriteName, std::string_view fillSpriteName, float offsetY) {
    background_->SetSprite(sprites_.GetSprite(backgroundSpriteName));
    fill_->SetSprite(sprites_.GetSprite(fillSpriteName));
    const Vec3 position = Object().LocalPosition();
    Object().SetLocalPosition({position.x, offsetY, position.z});
}

void UnitHpBar::SetValue(float value) {
    Object().SetActive(value > 0 && value < 1);
    // A fade that is still running keeps control of the alpha.
    if (!fadeout_.IsAlive()) SetAlpha(1);  // the unit may have been revived

    // The fill keeps its left end.
    const Sprite& sprite = fill_->GetSprite();
    // Pixels become scene units; without a sprite there is nothing to shift.
    const float width = sprite ? sprite->size.x / sprite->pixelsPerUnit : 0;
    SceneObject& fill = fill_->Object();
    fill.SetLocalScale({value, fill.LocalScale().y, fill.LocalScale().z});
    // Scaling shrinks a centred sprite from both ends, so its middle moves left by half the lost
    // width: at value 0.25 and width 2 the fill spans -1 to -0.5.
    fill.SetLocalPosition({(value - 1) * width / 2, fill.LocalPosition().y, fill.LocalPosition().z});
}

void UnitHpBar::Fadeout(float duration) {
    fadeout_.Kill();
    fadeout_ = Tween::To(*this, &UnitHpBar::Alpha, &UnitHpBar::SetAlpha, 0, duration);
}

void UnitHpBar::SetAlpha(float alpha) {
    Engine::SetAlpha(*background_, alpha);
    Engine::SetAlpha(*fill_, alpha);
}

void UnitHpBar::Fields(FieldReader& f) { f("sprites", sprites_)("background", background_)("fill", fill_); }

}  // namespace Qarn
