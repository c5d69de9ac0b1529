#pragma once

#include <string>
#include <vector>

#include "engine/animation/ScmlAnimator.h"
#include "engine/base/Rect.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace SpriteAnimIntegration {

// The scene objects of a figure's parts: as many as any of its frames needs. Each sprite and box is the child of a
// pivot object, around which it rotates.
struct ChildData {
    using Objects = std::vector<Engine::Ref<Engine::SceneObject>>;

    void Fields(Engine::FieldReader& f);

    Objects spritePivots, sprites;
    Objects boxPivots, boxes;
    Objects points;
};

// Component with the size of a figure's collision box.
class CollisionBox final : public Engine::Component {
public:
    const Engine::Vec2& Size() const { return size_; }
    void SetSize(const Engine::Vec2& size) { size_ = size; }
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Vec2 size_{0, 0};
};

// Base class of animators that show a figure's frames by updating the scene objects of its parts.
class BaseEngineAnimator : public Engine::ScmlAnimator {
public:
    static constexpr float DefaultPivot = 0.5f;

    BaseEngineAnimator(std::shared_ptr<const Engine::ScmlProject> project, const Engine::ScmlEntity& entity,
                       ChildData childData, float ppu)
        : ScmlAnimator(std::move(project), entity), childData_(std::move(childData)), ppu_(ppu) {}

    int SortingLayer() const { return sortingLayer_; }
    void SetSortingLayer(int layer) { sortingLayer_ = layer; }
    int SortingOrder() const { return sortingOrder_; }
    void SetSortingOrder(int order) { sortingOrder_ = order; }

    // The alpha that is multiplied with that of the animation.
    float Alpha() const { return alphaModifier_; }
    virtual void SetAlpha(float alpha) { alphaModifier_ = alpha; }
    // Sets colour and alpha. The alpha only lasts until the next frame.
    virtual void SetColor(const Engine::Color& color) = 0;
    virtual void SetMaterial(std::shared_ptr<Engine::Material> material) = 0;
    // The bounds of all visible parts and the origin.
    virtual Engine::Rect GetBounds() const = 0;
    virtual void ClearRendererSprite(int slot) = 0;

protected:
    void Animate() override;
    void PlaySound(const std::string& sound, const Engine::ScmlCue& cue) override;
    void ApplyBoxTransform(const Engine::ScmlObjectInfo& info, const Engine::ScmlObject& box) override;

    // Converts a position from pixels to units.
    Engine::Vec2 ToUnits(const Engine::ScmlTransform& transform) const { return transform.position / ppu_; }
    // Returns the offset of a part's centre from its pivot. `center` and `pivot` are relative to its size, from 0 to 1.
    static Engine::Vec2 FromPivot(const Engine::Vec2& size, const Engine::Vec2& center, const Engine::Vec2& pivot,
                                  const Engine::ScmlTransform& transform) {
        return transform.scale * size * (center - pivot);
    }
    // Activates a pivot object, and sets its position and rotation.
    static void SetTransform(Engine::SceneObject& pivot, const Engine::Vec2& position, float angle);

    ChildData childData_;
    float ppu_;
    float alphaModifier_ = 1;
    int sortingLayer_ = 0, sortingOrder_ = 0;
    int index_ = 0, boxIndex_ = 0, pointIndex_ = 0;
};

// An animator whose sprites are shown by components of class Renderer.
template <class Renderer>
class RendererAnimator : public BaseEngineAnimator {
public:
    RendererAnimator(std::shared_ptr<const Engine::ScmlProject> project, const Engine::ScmlEntity& entity,
                     ChildData childData, float ppu);

    void SetAlpha(float alpha) override;
    void SetColor(const Engine::Color& color) override;
    void SetMaterial(std::shared_ptr<Engine::Material> material) override;
    Engine::Rect GetBounds() const override;
    void ClearRendererSprite(int slot) override;

protected:
    // Shows a sprite with the next renderer.
    Renderer* Show(const Engine::Sprite& newSprite, const Engine::ScmlTransform& transform);

private:
    std::vector<Renderer*> renderers_;  // one for each object in ChildData::sprites
};

// Animates sprites in the world.
class EngineAnimator final : public RendererAnimator<Engine::SpriteRenderer> {
public:
    using RendererAnimator::RendererAnimator;

private:
    void ApplySpriteTransform(const Engine::Sprite& newSprite, const Engine::ScmlSprite& sprite) override;
    void ApplyPointTransform(const std::string& name, const Engine::ScmlTransform& transform) override;
};

// Animates images in the UI.
class EngineUiAnimator final : public RendererAnimator<Engine::Image> {
public:
    using RendererAnimator::RendererAnimator;

private:
    void ApplySpriteTransform(const Engine::Sprite& newSprite, const Engine::ScmlSprite& sprite) override;
    void ApplyPointTransform(const std::string& name, const Engine::ScmlTransform& transform) override;
};

}  // namespace SpriteAnimIntegration
