/*
 * Shows a tower's sprite as a UI image in its native size, without a separate look for night.
 */
#include "battle/towers/TowerUiView.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn {

ENGINE_COMPONENT(TowerUiView);

void TowerUiView::ShowSprite(Engine::SceneObject& object, const Engine::Sprite& sprite, const Engine::Vec2& position,
                             bool /*isNight*/) {
    auto& image = object.Require<Engine::Image>();
    image.SetSprite(sprite);
    image.SetNativeSize();
    // With the sprite's own pivot, the position refers to the same point of the picture.
    object.GetRectTransform().SetPivot(sprite->pivot);
    object.SetLocalPosition({position, 0});
}

}  // namespace Qarn
