/*
 * Shows the frames of a scml animation with a fixed pool of scene objects. Animate resets the slot
 * counters and runs the base class, whose calls to the Apply methods each take the next slot;
 * slots beyond the final counters are then hidden. A sprite slot is a pivot object with position
 * and rotation, and a child with scale, alpha and picture. Positions arrive in pixels and are
 * divided by ppu_.
 */
#include "animation/scml/EngineAnimator.h"

#include <utility>

#include "engine/sound/Audio.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/layout/RectTransform.h"

namespace SpriteAnimIntegration {

using Engine::Image;
using Engine::Rect;
using Engine::SceneObject;
using Engine::ScmlTransform;
using Engine::Sprite;
using Engine::SpriteRenderer;
using Engine::Vec2;
using Engine::Vec3;

ENGINE_COMPONENT(CollisionBox);

namespace {

// With 5 objects in the pool and 3 used in this frame, `first` is 3 and the objects 3 and 4 are
// hidden.
void HideFrom(const ChildData::Objects& objects, int first) {
    for (std::size_t i = first; i < objects.size(); ++i) objects[i]->SetActive(false);
}

Rect BoundsOf(SpriteRenderer& renderer) { return renderer.Bounds(); }
Rect BoundsOf(Image& image) { return image.Object().GetRectTransform().Rect(); }

}  // namespace

void ChildData::Fields(Engine::FieldReader& f) {
    f("spritePivots", spritePivots)("sprites", sprites)("boxPivots", boxPivots)("boxes", boxes)("points", points);
}

void CollisionBox::Fields(Engine::FieldReader& f) { f("size", size_); }

void BaseEngineAnimator::Animate() {
    // Has to happen before the base class runs, or the slots would continue from the last frame
    // and at() would soon throw.
    index_ = boxIndex_ = pointIndex_ = 0;
    ScmlAnimator::Animate();
    // From here on index_ is the number of sprites shown. The remaining slots also lose their
    // sprites, so that they don't hold on to pictures of earlier frames.
    for (std::size_t slot = index_; slot < childData_.sprites.size(); ++slot)
        ClearRendererSprite(static_cast<int>(slot));
    HideFrom(childData_.sprites, index_);
    HideFrom(childData_.spritePivots, index_);
    HideFrom(childData_.boxes, boxIndex_);
    HideFrom(childData_.boxPivots, boxIndex_);
    HideFrom(childData_.points, pointIndex_);
}

void BaseEngineAnimator::PlaySound(const std::string& sound, const Engine::ScmlCue& cue) {
    Engine::Audio::Play(sound, {.volume = cue.volume, .pan = cue.panning});
}

void BaseEngineAnimator::SetTransform(SceneObject& pivot, const Vec2& position, float angle) {
    pivot.SetActive(true);
    // UI objects are placed relative to their anchor; for others z becomes 0.
    if (pivot.HasRectTransform()) {
        pivot.GetRectTransform().SetAnchoredPosition(position);
    } else {
        pivot.SetLocalPosition(Vec3(position, 0));
    }
    pivot.SetLocalRotation(Engine::RotationFromDegrees(angle));
}

void BaseEngineAnimator::ApplyBoxTransform(const Engine::ScmlObjectInfo& info, const Engine::ScmlObject& box) {
    // The pool must have enough boxes for the frame, otherwise at() throws.
    const int slot = boxIndex_++;
    SetTransform(*childData_.boxPivots.at(slot), ToUnits(box.transform), box.transform.angle);
    SceneObject& object = *childData_.boxes.at(slot);
    const Vec2 size = info.size / ppu_;
    object.SetActive(true);
    object.SetName(info.name);
    object.Require<CollisionBox>().SetSize(size);
    // Positions the box by its centre. A box of 2 by 4 units with scale 1 and pivot (0, 0) has its
    // centre at (1, 2) from the pivot object. The object keeps its z.
    object.SetLocalPosition(
        Vec3(FromPivot(size, Vec2(DefaultPivot), box.pivot, box.transform), object.LocalPosition().z));
    object.SetLocalScale(Vec3(box.transform.scale, 1));
}

template <class Renderer>
RendererAnimator<Renderer>::RendererAnimator(std::shared_ptr<const Engine::ScmlProject> project,
                                             const Engine::ScmlEntity& entity, ChildData childData, float ppu)
    : BaseEngineAnimator(std::move(project), entity, std::move(childData), ppu) {
    // Reads the member, since the parameter has been moved from. The order is that of the sprite
    // objects, so one index fits renderers_, sprites and spritePivots.
    for (const auto& sprite : childData_.sprites) renderers_.push_back(&sprite->template Require<Renderer>());
}

// Fills the slot index_ but doesn't advance it: the callers do that at their end, as the sorting
// order still needs the number.
template <class Renderer>
Renderer* RendererAnimator<Renderer>::Show(const Sprite& newSprite, const ScmlTransform& transform) {
    Renderer* renderer = renderers_.at(index_);
    SetTransform(*childData_.spritePivots[index_], ToUnits(transform), transform.angle);
    renderer->Object().SetActive(true);
    renderer->Object().SetLocalScale(Vec3(transform.scale, 1));
    renderer->SetSprite(newSprite);
    // An animator alpha of 0.5 and a part alpha of 0.8 give 0.4.
    Engine::SetAlpha(*renderer, alphaModifier_ * transform.alpha);
    return renderer;
}

template <class Renderer>
void RendererAnimator<Renderer>::SetAlpha(float alpha) {
    // Stored for the coming frames, in which Show multiplies it with the alpha of each part. The
    // loop below makes the change visible at once, without the parts' own alpha.
    BaseEngineAnimator::SetAlpha(alpha);
    for (Renderer* renderer : renderers_) Engine::SetAlpha(*renderer, alpha);
}

template <class Renderer>
void RendererAnimator<Renderer>::SetColor(const Engine::Color& color) {
    for (Renderer* renderer : renderers_) renderer->SetColor(color);
}

template <class Renderer>
void RendererAnimator<Renderer>::SetMaterial(std::shared_ptr<Engine::Material> material) {
    for (Renderer* renderer : renderers_) renderer->SetMaterial(material);
}

template <class Renderer>
Rect RendererAnimator<Renderer>::GetBounds() const {
    Rect bounds;
    for (Renderer* renderer : renderers_) {
        // Inactive renderers are unused slots, whose old positions would enlarge the result.
        if (!renderer->Object().IsActive()) continue;
        const Rect rendererBounds = BoundsOf(*renderer);
        bounds = bounds.Including(rendererBounds.min).Including(rendererBounds.max);
    }
    return bounds;
}

template <class Renderer>
void RendererAnimator<Renderer>::ClearRendererSprite(int slot) {
    renderers_.at(slot)->SetSprite({});
}

template class RendererAnimator<SpriteRenderer>;
template class RendererAnimator<Image>;

void EngineAnimator::ApplySpriteTransform(const Sprite& newSprite, const Engine::ScmlSprite& sprite) {
    SpriteRenderer* renderer = Show(newSprite, sprite.transform);
    // The sprite has a pivot of its own, which may differ from that of the animation. The offset
    // between them puts the animation's pivot on the pivot object: for a sprite 2 units wide with
    // pivot 0.5, an animation pivot of 0 and scale 1, x is 1. Without a sprite there is no size to
    // calculate with, so the position stays.
    if (newSprite) {
        const Vec2 size = newSprite->size / newSprite->pixelsPerUnit;
        const Vec2 position = FromPivot(size, newSprite->pivot, sprite.pivot, sprite.transform);
        renderer->Object().SetLocalPosition(Vec3(position, renderer->Object().LocalPosition().z));
    }
    renderer->SetSortingLayer(SortingLayer());
    // Parts that the animation applies later get higher orders. With a base order of 10, the third
    // sprite has 12.
    renderer->SetSortingOrder(SortingOrder() + index_);
    ++index_;
}

void EngineAnimator::ApplyPointTransform(const std::string& name, const ScmlTransform& transform) {
    SceneObject& point = *childData_.points.at(pointIndex_++);
    point.SetName(name);
    point.SetActive(true);
    point.SetLocalPosition(Vec3(ToUnits(transform), point.LocalPosition().z));
}

void EngineUiAnimator::ApplySpriteTransform(const Sprite& newSprite, const Engine::ScmlSprite& sprite) {
    Image* image = Show(newSprite, sprite.transform);
    Engine::RectTransform& rect = image->Object().GetRectTransform();
    rect.SetSize(newSprite ? newSprite->size : Vec2(0, 0));  // an image without a sprite is a white rectangle
    // Does the job of the offset in the world: the rectangle itself takes the animation's pivot,
    // and with an anchored position of 0 that point lies on the pivot object.
    rect.SetPivot(sprite.pivot);
    rect.SetAnchoredPosition({0, 0});
    ++index_;
}

void EngineUiAnimator::ApplyPointTransform(const std::string& name, const ScmlTransform& transform) {
    SceneObject& point = *childData_.points.at(pointIndex_++);
    point.SetName(name);
    point.SetActive(true);
    point.GetRectTransform().SetAnchoredPosition(ToUnits(transform));
}

}  // namespace SpriteAnimIntegration
