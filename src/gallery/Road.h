#pragma once

#include <string>
#include <vector>

#include "engine/base/Vectors.h"
#include "engine/scene/Component.h"

namespace Gallery {

// A soft line through points of its object, as a ribbon with a picture that follows it.
class Road final : public Engine::Component {
public:
    // Of its middle, counted from the start; in the world.
    Engine::Vec2 At(float distance) const;
    float Length() const { return lengths_.back(); }

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void Bend();
    void Pave();

    std::vector<Engine::Vec2> points_;
    std::string picture_;
    float width_ = 80;

    std::vector<Engine::Vec2> middle_;
    std::vector<float> lengths_;  // from the start to each point of the middle
};

}  // namespace Gallery
