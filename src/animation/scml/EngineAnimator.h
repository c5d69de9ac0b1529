#pragma once

#include <string>
#include <vector>

#include "engine/animation/ScmlAnimator.h"
#include "engine/base/Rect.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace SpriteAnimIntegration {

// The objects that show a figure: as many as any of its frames needs. A drawing and a box stand below a pivot, around
// which they turn.
struct ChildData {
    using Objects = std::vector<Engine::Ref<Engine::SceneObject>>;

    void Fields(Engine::FieldReader& f);

    Objects spritePivots, sprites;
    Objects boxPivots, boxes;
    Objects points;
};

// Where a figure can be hit.
class CollisionBox final : public Engine::Component {
public:
    const Engine::Vec2& Size() const { return size_; }
    void SetSize(const Engine::Vec2& size) { size_ = size; }
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Vec2 size_{0, 0};
};

// Shows each frame of a figure with the objects that it was given.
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

    // Holds on top of what the frames say.
    float Alpha() const { return alphaModifier_; }
    virtual void SetAlpha(float alpha) { alphaModifier_ = alpha; }
    // With its alpha, which lasts until the next frame.
    virtual void SetColor(const Engine::Color& color) = 0;
    virtual void SetMaterial(std::shared_ptr<Engine::Material> material) = 0;
    // Around all that is shown, and the origin.
    virtual Engine::Rect GetBounds() const = 0;
    virtual void ClearRendererSprite(int slot) = 0;

protected:
    void Animate() override;
    void PlaySound(const std::string& sound, const Engine::ScmlCue& cue) override;
    void ApplyBoxTransform(const Engine::ScmlObjectInfo& info, const Engine::ScmlObject& box) override;

    // Where something of the project stands.
    Engine::Vec2 ToUnits(const Engine::ScmlTransform& transform) const { return transform.position / ppu_; }
    // How far from its pivot the middle of something so large lies.
    static Engine::Vec2 FromPivot(const Engine::Vec2& size, const Engine::Vec2& middle, const Engine::Vec2& pivot,
                                  const Engine::ScmlTransform& transform) {
        return transform.scale * size * (middle - pivot);
    }
    // Where an object turns, which is shown from now on.
    static void SetTransform(Engine::SceneObject& pivot, const Engine::Vec2& position, float angle);

    ChildData childData_;
    float ppu_;
    float alphaModifier_ = 1;
    int sortingLayer_ = 0, sortingOrder_ = 0;
    int index_ = 0, boxIndex_ = 0, pointIndex_ = 0;
};

// Shows the drawings with renderers of one class.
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
    // Gives the drawing and its alpha to the next renderer, and turns its pivot.
    Renderer* Show(const Engine::Sprite& drawing, const Engine::ScmlTransform& transform);

private:
    std::vector<Renderer*> renderers_;  // of the sprites
};

// The parts are drawings in the world.
class EngineAnimator final : public RendererAnimator<Engine::SpriteRenderer> {
public:
    using RendererAnimator::RendererAnimator;

private:
    void ApplySpriteTransform(const Engine::Sprite& drawing, const Engine::ScmlSprite& sprite) override;
    void ApplyPointTransform(const std::string& name, const Engine::ScmlTransform& transform) override;
};

// The parts are images in the UI.
class EngineUiAnimator final : public RendererAnimator<Engine::Image> {
public:
    using RendererAnimator::RendererAnimator;

private:
    void ApplySpriteTransform(const Engine::Sprite& drawing, const Engine::ScmlSprite& sprite) override;
    void ApplyPointTransform(const std::string& name, const Engine::ScmlTransform& transform) override;
};

}  // namespace SpriteAnimIntegration
