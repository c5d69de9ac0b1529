#pragma once

#include <string>

#include "animation/Animatable.h"
#include "levels/scene/Node.h"

namespace Qarn {

// An animated figure of a level.
class ScmlNode final : public Node {
public:
    Qarn::Animatable& Animatable() { return animatable_; }

    // Shows the entity "grunt" of the project "unit/grunt.scml".
    void Init(const std::string& scmlFile, const std::string& entity, bool playIdle);

    Engine::Rect Bounds() const override { return animatable_.Bounds(); }
    void SetFlip(bool x, bool y) override { Mirror(*root_, x, y); }
    void SetMaterial(const std::shared_ptr<Engine::Material>& material) override { animatable_.SetMaterial(material); }

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::SceneObject> root_;  // parent of the figure, but not of the node's children
    Qarn::Animatable animatable_;
};

}  // namespace Qarn
