/*
 * Mirrors and scales a sprite through its renderer, whose object may be a child of the node.
 */
#include "levels/scene/SpriteNode.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Qarn {

using namespace Engine;

ENGINE_COMPONENT(SpriteNode);

void SpriteNode::SetFlip(bool x, bool y) {
    renderer_->SetFlipX(x);
    renderer_->SetFlipY(y);
    const Sprite& sprite = renderer_->GetSprite();
    // If the renderer sits on the node's own object, an offset would overwrite the position of the
    // node.
    if (!sprite || &renderer_->Object() == &Object()) return;
    // With a height of 100, a pivot of 0.2 and one pixel per unit, the sprite reaches from -20 to
    // 80, and mirrored from -80 to 20. The offset of 60 puts it back.
    const float offset = y ? sprite->size.y * (1 - 2 * sprite->pivot.y) / sprite->pixelsPerUnit : 0;
    renderer_->Object().SetLocalPosition({0, offset, 0});
}

void SpriteNode::SetSpriteScale(float scale) { renderer_->Object().SetLocalScale(Vec3(scale)); }

void SpriteNode::Fields(FieldReader& f) { f("renderer", renderer_); }

}  // namespace Qarn
