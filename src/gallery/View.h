#pragma once

#include "engine/base/Vectors.h"
#include "engine/scene/Component.h"

namespace Engine {
class Camera;
class Image;
class TransformGesture;
}  // namespace Engine

namespace Gallery {

// Component that lets the player move and zoom a camera with their fingers, within an area around the origin.
class View final : public Engine::Component {
public:
    void OnCreate() override;
    void OnLateUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void OnTransform(Engine::TransformGesture& gesture);

    Engine::Vec2 area_{1024, 768};
    float minSize_ = 150;
};

// Component that shows the picture of another camera on an image.
class CameraPicture final : public Engine::Component {
public:
    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::Camera> camera_;
    Engine::Ref<Engine::Image> image_;
    Engine::Vec2 pixels_{256, 192};
};

}  // namespace Gallery
