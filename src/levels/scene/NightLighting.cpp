/*
 * Keeps the light of a night battle in two places: a lightmap for the ground, and shader values
 * for the objects. Update advances the ambient light and the flares. If the light may have
 * changed, it then collects the lights that are on, draws them into the lightmap and passes them
 * to the shader. Collecting has to come first, because both other steps read lights_. A new
 * ambient light reaches the lightmap and the shader at the next Update, since setting it just
 * marks a change.
 */
#include "levels/scene/NightLighting.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/gpu/Shader.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "levels/LevelAssetContainer.h"
#include "levels/LevelData.h"
#include "levels/scene/LevelBuilder.h"
#include "levels/scene/LevelLocationHolder.h"
#include "levels/scene/Node.h"

namespace Qarn {

using namespace Engine;

namespace {

constexpr std::size_t MaxLights = 32;  // size of the shader's array

// Irregular, from -1 to 1.
float Flicker(float time) {
    // Each of the five waves adds at most 0.2 to either side, which keeps the sum within the
    // range.
    return 0.2f * (std::sin(9.2f * time) + std::sin(11.2f * time + 1.32f) + std::sin(8.1f * time + 2.74f) +
                   std::sin(13.1f * time + 3.73f) + std::sin(6.1f * time + 5.72f));
}

}  // namespace

NightLighting::NightLighting(const LevelData& level, LevelLocationHolder& holder, const LevelAssetContainer& assets)
    : holder_(holder),
      assets_(assets),
      nightShader_(Assets::Require<Shader>("night")),
      lightTexture_(Assets::Require<Texture>("light/battle_light2")),
      scale_(level.Scale()),
      items_(level.Items().lightItems) {
    const std::vector<Node*> nodes = holder.LevelObjectsParent().GetAllInChildren<Node>(Search::All);
    for (const LevelItemLight& item : items_) {
        const auto lamp =
            std::ranges::find_if(nodes, [&](const Node* node) { return item.tag != 0 && node->tag == item.tag; });
        // An item without a sprite gets a null entry, because CollectLights uses the same index
        // for items_ and lamps_.
        lamps_.emplace_back(lamp == nodes.end() ? nullptr : &(*lamp)->Object());
        // Even a steady light counts here if it has a sprite, as Update has to redraw when the
        // sprite is hidden or shown.
        flickers_ |= item.isDynamic || lamps_.back();
    }
    constexpr float PixelsPerUnit = 0.5f;
    const IVec2 size = LevelBuilder::GroundArea(scale_).Size() * PixelsPerUnit;
    lightmap_ = RenderTarget::Take(size.x, size.y);
    assets.LightMapMaterial()->Set("_LightmapTex", lightmap_);
    const NightFactorLevelData& factors = level.NightFactor();
    for (ShaderValues* values : {&nightShader_->shared, &assets.LightMapMaterial()->GetShader()->shared}) {
        values->Set("_NightFactors1", Vec4(factors.nightF1.r, factors.nightF1.g, factors.nightF1.b, 1));
        values->Set("_NightFactors2", Vec4(factors.nightF2.r, factors.nightF2.g, factors.nightF2.b, 1));
    }
    SetAmbientLight(level.Night().ambientLight);
    Update(0);
}

// The ambient light is stored in the shader rather than in this object, so without this, whatever
// uses the shader next would stay dark.
NightLighting::~NightLighting() { nightShader_->shared.Set("_Ambient", 1.0f); }

void NightLighting::RampAmbientLight(float light, float seconds) {
    rampTarget_ = light;
    rampSecondsLeft_ = seconds;
    // Update skips the ambient light when no time is left, so a change without a ramp has to be
    // made here.
    if (seconds <= 0) UpdateAmbientLight(0);
}

void NightLighting::UpdateAmbientLight(float dt) {
    const bool isLastStep = dt >= rampSecondsLeft_;
    // Mixing by the share of the remaining time gives even steps: from 1 to 0 in 2 seconds, with
    // steps of 0.5, the light goes to 0.75 by 0.5 / 2, then to 0.5 by 0.5 / 1.5. The last step
    // takes the target itself, which also avoids a division by zero.
    ambientLight_ = isLastStep ? rampTarget_ : glm::mix(ambientLight_, rampTarget_, dt / rampSecondsLeft_);
    rampSecondsLeft_ -= dt;
    changed_ = true;
    holder_.Background().SetMaterial(ambientLight_ < 1 ? assets_.LightMapMaterial() : nullptr);
}

void NightLighting::AddFlare(std::shared_ptr<FlareData> flare) {
    // Lights that are out count too, because their sprites can be shown again while the flare
    // burns.
    if (items_.size() + flares_.size() < MaxLights) flares_.push_back(std::move(flare));
}

void NightLighting::Update(float dt) {
    time_ += dt;
    if (rampSecondsLeft_ > 0) UpdateAmbientLight(dt);
    for (const auto& flare : flares_) flare->Update(dt);
    // Taken before the removal, so that the frame in which the last flare ends is still redrawn,
    // without it.
    const bool hadFlares = !flares_.empty();
    std::erase_if(flares_, [](const auto& flare) { return flare->IsOver(); });
    if (!hadFlares && !flickers_ && !changed_) return;
    changed_ = false;
    CollectLights();
    DrawLightmap();
    SetShaderValues();
}

void NightLighting::CollectLights() {
    lights_.clear();
    const SceneObject& level = holder_.Object();
    for (std::size_t i = 0; i < items_.size(); ++i) {
        if (lamps_[i] && !lamps_[i]->IsActive()) continue;
        const LevelItemLight& item = items_[i];
        const float flicker = item.isDynamic ? Flicker(time_ + item.periodOffset) : 0;
        // Flickering only takes light away, from 0 to 0.1, so an intensity of 0.8 varies between
        // 0.7 and 0.8. The radius shrinks by up to 5% as the light dims, and grows by as much as
        // it brightens.
        const float dimmed = item.isDynamic ? 0.05f * (flicker + 1) : 0;
        lights_.push_back({Vec2(level.ToWorld(Vec3(item.position, 0))),
                           static_cast<float>(item.radius) * scale_ * (1 - 0.05f * flicker), item.intensity - dimmed});
    }
    // A flare's position is already in the world, unlike that of an item, but its radius still has
    // to be scaled.
    for (const auto& flare : flares_) {
        const float flicker = Flicker(time_ + flare->PeriodOffset());
        lights_.push_back(
            {flare->Position(), flare->Radius() * scale_ * (1 - 0.05f * flicker), flare->Intensity(), true});
    }
    // The shader stops at the first light without intensity.
    std::erase_if(lights_, [](const Light& light) { return light.intensity <= 0; });
}

void NightLighting::DrawLightmap() {
    painter_.Clear();
    const float flatness = static_cast<float>(lightTexture_->Height()) / static_cast<float>(lightTexture_->Width());
    for (const Light& light : lights_) {
        // The radius is half the width, and the height follows the shape of the texture: one of
        // 200 by 100 pixels makes a radius of 60 cover 120 by 60 units.
        const Vec2 halfSize = light.radius * Vec2(1, flatness);
        const Rect area{light.position - halfSize, light.position + halfSize};
        const Color32 color = ToColor32({1, 1, 1, light.intensity});
        SetQuad(painter_.Quads(1, lightTexture_.get()), Mat3x2(1), area, {{0, 0}, {1, 1}}, color);
    }
    lightmap_->Draw(painter_, View::Of(LevelBuilder::GroundArea(scale_)),
                    Color{ambientLight_, ambientLight_, ambientLight_, 1});
}

void NightLighting::SetShaderValues() const {
    std::vector<Vec4>& vectors = nightShader_->shared.Vectors("_DynamicLights");
    // Clears the lights of the last update, and the zeros end the list for the shader.
    vectors.assign(MaxLights, Vec4(0));
    for (std::size_t i = 0; i < std::min(lights_.size(), MaxLights); ++i) {
        const Light& light = lights_[i];
        // At an ambient light of 0.75, a flare of intensity 0.8 counts as 0.2. By day it drops to
        // 0, where the shader stops, but flares come after the items in lights_, so no item is
        // lost.
        const float intensity = light.isFlare ? light.intensity * (1 - ambientLight_) : light.intensity;
        vectors[i] = {light.position, intensity, light.radius};
    }
    nightShader_->shared.Set("_Ambient", ambientLight_);
    assets_.LightMapMaterial()->Set("_Ambient", ambientLight_);
}

}  // namespace Qarn
