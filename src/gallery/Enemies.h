#pragma once

#include <vector>

#include "engine/input/Gestures.h"
#include "engine/scene/Component.h"
#include "engine/templates/Template.h"

namespace Engine {
class Camera;
class FigureRenderer;
class Label;
class SpriteRenderer;
}  // namespace Engine

namespace Gallery {

class Road;

// A figure that walks along a road. After a few hits it falls, and starts again at the beginning of the road.
class Enemy final : public Engine::Component {
public:
    void Walk(const Road& road, float dt);
    bool IsAlive() const { return hitsLeft_ > 0; }
    void Hit();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Routine Fall();

    Engine::Ref<Engine::FigureRenderer> figure_;
    Engine::Ref<Engine::SpriteRenderer> shadow_;
    Engine::Template burst_;  // shown when it falls
    float distance_ = 0;      // from the start of the road
    float offset_ = 0;        // from the centre line of the road
    float speed_ = 30;
    int health_ = 3;  // number of hits
    int hitsLeft_ = 0;
};

// Component that lets the enemies among its children walk along a road. A tap hits the enemy under the finger.
class Enemies final : public Engine::Component {
public:
    void OnCreate() override;
    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void OnTap(Engine::Gesture& gesture);

    Engine::Ref<Road> road_;
    Engine::Ref<Engine::TapGesture> taps_;
    Engine::Ref<Engine::Camera> camera_;
    Engine::Ref<Engine::Label> counter_;  // shows how many have fallen
    std::vector<Enemy*> enemies_;
    int fallen_ = 0;
};

}  // namespace Gallery
