#pragma once

#include <memory>
#include <string>

#include "engine/base/Vectors.h"
#include "engine/scene/Component.h"

namespace Engine {
class Material;
}

namespace Gallery {

// Returns a material that tiles a picture and gets darker at night.
std::shared_ptr<Engine::Material> GroundMaterial(const std::string& picture);

// Component that covers an area around its object with a tiled picture, one unit for each pixel.
class Ground final : public Engine::Component {
public:
    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    std::string picture_;
    Engine::Vec2 size_{1024, 768};
};

}  // namespace Gallery
