#pragma once

#include <cstdint>
#include <string_view>

#include "framework/presentation/SpriteAnim.h"
#include "levels/scene/Node.h"

namespace Qarn {

// A frame animation of a level: a sprite whose picture is changed by a clip.
class AnimNode final : public Node {
public:
    // Shows the template "anims/KEY". It is repeated `times` times, and then the node is destroyed; 0 plays it for
    // ever. Without such a template the node stays empty, which is logged.
    void Init(std::string_view key, std::int32_t times = 0);

    Engine::Rect Bounds() const override;
    void SetFlip(bool x, bool y) override { Mirror(*root_, x, y); }
    void SetMaterial(const std::shared_ptr<Engine::Material>& material) override;

    void Fields(Engine::FieldReader& f) override;

private:
    void Remove();

    Engine::Ref<Engine::SceneObject> root_;  // parent of the animation, but not of the node's children
    Engine::Ref<Brimwick::SpriteAnim> anim_;
};

}  // namespace Qarn
