/*
 * Sets up the figure that the projectile type names, then loops its "attack" animation.
 */
#include "battle/slugs/ScmlSlugView.h"

#include "combat/SlugType.h"

namespace Qarn {

ENGINE_COMPONENT(ScmlSlugView);

void ScmlSlugView::Init(const SlugType& type) {
    animatable_.Init2DEntity(Object(), type.scmlPath, type.wendleEntityName);
    animatable_.PlayAnimation("attack", true);
}

}  // namespace Qarn
