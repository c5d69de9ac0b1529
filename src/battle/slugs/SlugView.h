#pragma once

#include <memory>

#include "engine/scene/Component.h"

namespace Engine {
class Material;
}

namespace Qarn {

struct SlugType;

// Component that shows a projectile. Its object is at the projectile's position in the air.
class SlugView : public Engine::Component {
public:
    virtual void Init(const SlugType& type) = 0;
    // Mirrors the projectile, so that it isn't upside down when it is aimed to the left.
    virtual void SetVerticalFlip() = 0;
    virtual void SetMaterial(const std::shared_ptr<Engine::Material>& material) = 0;
};

}  // namespace Qarn
