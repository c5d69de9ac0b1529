/*
 * Darkens the scene at night and passes the lamps to the shader. Enabled lights enter a shared
 * list, the toggle moves the ambient value between 1 and the darkest level, and OnLateUpdate
 * writes that value and the lights into the shader's shared values. The glow of a lamp follows the
 * same ambient value, so it fades in as the scene gets darker.
 */
#include "gallery/Night.h"

#include <cmath>
#include <vector>

#include "animation/AtlasAssetEngineSprites.h"
#include "engine/Time.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/gpu/Shader.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/tween/Tween.h"
#include "engine/ui/controls/Toggle.h"

namespace Gallery {

using namespace Engine;

ENGINE_COMPONENT(Light);
ENGINE_COMPONENT(Night);
ENGINE_COMPONENT(NightFigure);

namespace {

constexpr std::size_t MaxLights = 32;  // size of the shader's array
constexpr Vec4 Brightness{0.3f, 0.6f, 0.1f, 1}, Moonlight{0.34f, 0.4f, 0.66f, 1};

// Holds plain pointers, so a light has to leave the list when it is disabled.
std::vector<Light*> lights;

}  // namespace

void Light::OnEnable() { lights.push_back(this); }
void Light::OnDisable() { std::erase(lights, this); }

void Light::ShowGlow(float opacity) const {
    if (glow_) glow_->SetColor({1, 1, 1, opacity});
}

void Light::Fields(FieldReader& f) { f("radius", radius_)("intensity", intensity_)("glow", glow_); }

void NightFigure::OnCreate() {
    Qarn::AtlasAssetEngineSprites::CloneAnimationMaterials(*Material::Create("night"),
                                                           Object().Require<FigureRenderer>());
}

void Night::OnCreate() {
    ShaderValues& values = Assets::Require<Shader>("night")->shared;
    values.Set("_NightFactors1", Brightness);
    values.Set("_NightFactors2", Moonlight);
    toggle_->Changed.Add(this, &Night::OnSwitch);
}

void Night::OnSwitch(bool on) {
    // A quick second switch would otherwise leave two tweens writing ambient_ at once. The new one
    // starts from the current value, so the brightness doesn't jump.
    Tween::KillAll(*this);
    Tween::To([this] { return ambient_; }, [this](float ambient) { ambient_ = ambient; }, on ? darkest_ : 1, 1.5f)
        .SetTarget(*this);
}

void Night::OnLateUpdate(float) {
    std::vector<Vec4> shown;
    for (const Light* light : lights) {
        light->ShowGlow(1 - ambient_);
        if (shown.size() == MaxLights) break;
        if (light->Intensity() <= 0) continue;  // the shader stops at the first light without intensity
        const Vec3 position = light->Object().Position();
        // The radius swings by 4 percent, so 200 ranges from 192 to 208. Adding the x position
        // lets lamps at different places flicker out of step.
        const float flicker = 1 + 0.04f * std::sin(static_cast<float>(Time::RealNow()) * 9 + position.x);
        // By day, with ambient 1, the intensity becomes 0; at 0.15 a lamp has 85 percent of its
        // own.
        shown.emplace_back(position.x, position.y, light->Intensity() * (1 - ambient_), light->Radius() * flicker);
    }
    shown.resize(MaxLights);
    ShaderValues& values = Assets::Require<Shader>("night")->shared;
    values.Set("_Ambient", ambient_);
    values.Set("_DynamicLights", std::move(shown));
}

void Night::Fields(FieldReader& f) { f("toggle", toggle_)("darkest", darkest_); }

}  // namespace Gallery
