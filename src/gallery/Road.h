#pragma once

#include <string>
#include <vector>

#include "engine/base/Vectors.h"
#include "engine/scene/Component.h"

namespace Gallery {

// Component that draws a road: a smooth curve through some points, with a texture that follows it.
class Road final : public Engine::Component {
public:
    // Returns the point on the centre line at a distance from the start, in world coordinates.
    Engine::Vec2 At(float distance) const;
    float Length() const { return lengths_.back(); }

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void BuildCenterLine();
    void BuildMesh();

    std::vector<Engine::Vec2> points_;
    std::string picture_;
    float width_ = 80;

    std::vector<Engine::Vec2> centerLine_;
    std::vector<float> lengths_;  // from the start to each point of the centre line
};

}  // namespace Gallery
