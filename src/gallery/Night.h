#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class SpriteRenderer;
class Toggle;
}  // namespace Engine

namespace Gallery {

// A light that shines at night, such as a lamp.
class Light final : public Engine::Component {
public:
    float Radius() const { return radius_; }
    float Intensity() const { return intensity_; }
    void ShowGlow(float opacity) const;

    void OnEnable() override;
    void OnDisable() override;
    void Fields(Engine::FieldReader& f) override;

private:
    float radius_ = 200, intensity_ = 1;
    Engine::Ref<Engine::SpriteRenderer> glow_;  // only visible at night
};

// Component that lets the figure on its object get darker at night, though less than everything else.
class NightFigure final : public Engine::Component {
public:
    void OnCreate() override;
};

// Component that makes it night while a toggle is on: everything that is drawn with the shader "night" gets darker,
// except near lights.
class Night final : public Engine::Component {
public:
    void OnCreate() override;
    void OnLateUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void OnSwitch(bool on);

    Engine::Ref<Engine::Toggle> toggle_;
    float darkest_ = 0.15f;
    float ambient_ = 1;
};

}  // namespace Gallery
