#pragma once

#include <memory>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/draw/Painter.h"
#include "engine/draw/gpu/RenderTarget.h"
#include "map/LevelItems.h"
#include "spells/FlareData.h"

namespace Engine {
class Shader;
}

namespace Qarn {

class LevelAssetContainer;
class LevelData;
class LevelLocationHolder;

// Darkens a night level, except around its lights. Objects get their light from the shader "night", and the ground from
// the lightmap, a picture that is as large as the battlefield and brighter where there is more light. The level has to
// be built before. A light with the tag of a sprite is out while the sprite is hidden.
class NightLighting {
public:
    NightLighting(const LevelData& level, LevelLocationHolder& holder, const LevelAssetContainer& assets);
    NightLighting(const NightLighting&) = delete;
    ~NightLighting();

    // From 0 for complete darkness to 1 for day.
    float AmbientLight() const { return ambientLight_; }
    void SetAmbientLight(float light) { RampAmbientLight(light, 0); }
    // Changes it evenly within a time.
    void RampAmbientLight(float light, float seconds);

    // Does nothing if there are as many lights as the shader can show. The flare is removed when it is over.
    void AddFlare(std::shared_ptr<FlareData> flare);

    // To be called in each frame.
    void Update(float dt);

private:
    struct Light {
        Engine::Vec2 position;  // in the world, like the radius
        float radius, intensity;
        bool isFlare = false;  // flares light units less on a bright night
    };
    void UpdateAmbientLight(float dt);
    void CollectLights();
    void DrawLightmap();
    void SetShaderValues() const;

    LevelLocationHolder& holder_;
    const LevelAssetContainer& assets_;
    const std::shared_ptr<Engine::Shader> nightShader_;
    const std::shared_ptr<Engine::Texture> lightTexture_;
    const float scale_;
    const std::vector<LevelItemLight> items_;
    std::vector<Engine::Ref<Engine::SceneObject>> lamps_;  // the sprite of each item, or null
    std::vector<std::shared_ptr<FlareData>> flares_;
    std::shared_ptr<Engine::RenderTarget> lightmap_;
    float ambientLight_ = 1;
    float rampTarget_ = 1, rampSecondsLeft_ = 0;
    float time_ = 0;
    bool flickers_ = false;  // whether an item does, or can go out
    bool changed_ = true;    // since the last update

    // Reused in each frame.
    std::vector<Light> lights_;
    Engine::Painter painter_;
};

}  // namespace Qarn
