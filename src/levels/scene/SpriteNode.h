#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "levels/scene/Node.h"

namespace Qarn {

// A sprite of a level, such as a tree or a shadow.
class SpriteNode : public Node {
public:
    Engine::SpriteRenderer& Renderer() const { return *renderer_; }

    Engine::Rect Bounds() const override { return renderer_->Bounds(); }
    // A sprite that is mirrored vertically still covers the same area.
    void SetFlip(bool x, bool y) override;
    void SetMaterial(const std::shared_ptr<Engine::Material>& material) override { renderer_->SetMaterial(material); }
    // Changes the size of the sprite, but not of the node's children.
    void SetSpriteScale(float scale);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::SpriteRenderer> renderer_;
};

}  // namespace Qarn
