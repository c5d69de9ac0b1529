/*
 * Fills the child renderer from the slug type, shifting only the child so that the projectile's
 * own object keeps its position.
 */
#include "battle/slugs/SpriteSlugView.h"

#include "combat/SlugType.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "shell/utils/SpriteUtils.h"

namespace Qarn {

ENGINE_COMPONENT(SpriteSlugView);

void SpriteSlugView::Init(const SlugType& type) {
    const Engine::Sprite sprite = slugSprites_.GetSprite(type.spriteName);
    // An unknown sprite name leaves the renderer as the prefab has it.
    if (!sprite) return;
    const Engine::Vec2 position = -SpriteUtils::GetPivotDelta(sprite, type.spriteAnchor);
    spriteDisplay_->Object().SetLocalPosition({position, 0});
    spriteDisplay_->SetFlipX(type.isFlop);
    spriteDisplay_->SetSprite(sprite);
}

void SpriteSlugView::Fields(Engine::FieldReader& f) { f("slugSprites", slugSprites_)("spriteDisplay", spriteDisplay_); }

}  // namespace Qarn
