#pragma once

#include <vector>

#include "engine/input/Gestures.h"
#include "engine/scene/Component.h"
#include "engine/templates/Template.h"

namespace Engine {
class Camera;
class Label;
}  // namespace Engine

namespace Gallery {

class Road;

// Component that sends slimes along a road. A slime bursts when it is tapped.
class Slimes final : public Engine::Component {
public:
    void OnCreate() override;
    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    struct Slime {
        Engine::Ref<Engine::SceneObject> object;
        float distance, speed;
        float offset;  // from the centre line of the road
    };
    Engine::Routine SpawnSlimes();
    void OnTap(Engine::Gesture& gesture);
    void Burst(Engine::SceneObject& slime);

    Engine::Ref<Road> road_;
    Engine::Ref<Engine::TapGesture> taps_;
    Engine::Ref<Engine::Camera> camera_;
    std::vector<Engine::Template> kinds_;
    Engine::Template burst_;
    Engine::Ref<Engine::Label> counter_;  // shows how many have burst
    float interval_ = 1;

    std::vector<Slime> slimes_;
    int burstCount_ = 0;
};

}  // namespace Gallery
