#pragma once

#include <memory>
#include <string_view>

#include "engine/draw/Renderer.h"

namespace Engine {
class Texture;
}

namespace Qarn {

// How a death ray looks. Points are in units of the level, times in seconds.
struct DeathRayShape {
    Engine::Vec2 from{0, 0}, to{0, 0};
    std::string_view textureName = "lbolt";  // in art/pictures/lightning
    float width = 40;                        // half of it
    float cap = 16;                          // length of the ends, which are added to the ray
    float fadeIn = 0.125f, linger = 0.25f, fadeOut = 0.625f;
};

// A straight ray that appears, stays and fades. Then it destroys its object.
class DeathRay final : public Engine::Renderer {
public:
    void InitDeathRay(const DeathRayShape& shape);

    void OnUpdate(float dt) override;
    void Draw(Engine::Painter& painter) override;

private:
    float Opacity() const;

    DeathRayShape shape_;
    std::shared_ptr<const Engine::Texture> texture_;
    float time_ = 0;
};

}  // namespace Qarn
