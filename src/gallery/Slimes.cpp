/*
 * Keeps a list of walking slimes, each with its own distance along the road, speed and sideways
 * offset. A routine adds one at every interval, OnUpdate moves them, and they leave the list at
 * the end of the road or when tapped. Whoever destroys a slime's object must also drop its entry,
 * because the next update uses the object again.
 */
#include "gallery/Slimes.h"

#include "engine/base/Chance.h"
#include "engine/draw/Camera.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/Audio.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "gallery/Road.h"

namespace Gallery {

using namespace Engine;

ENGINE_COMPONENT(Slimes);

namespace {

constexpr float TapRadius = 50;

}  // namespace

void Slimes::OnCreate() {
    taps_->Tapped.Add(this, &Slimes::OnTap);
    StartRoutine(SpawnSlimes());
}

Routine Slimes::SpawnSlimes() {
    while (true) {
        // There must be at least one kind to choose from.
        const auto kind = Chance::Range(0, static_cast<int>(kinds_.size()));
        slimes_.push_back({.object = &Instantiate(kinds_[kind], &Object()),
                           .distance = 0,
                           .speed = Chance::Range(50.0f, 90.0f),
                           .offset = Chance::Range(-20.0f, 20.0f)});
        co_await Seconds(interval_);
    }
}

// Slimes that are lower on the screen are in front, so their z is set to y.
void Slimes::OnUpdate(float dt) {
    for (Slime& slime : slimes_) {
        slime.distance += slime.speed * dt;
        const Vec2 position = road_->At(slime.distance) + Vec2(0, slime.offset);
        slime.object->SetPosition(Vec3(position, position.y));
        // The same test removes the entry below, after this loop has finished with the list.
        if (slime.distance > road_->Length()) Destroy(*slime.object);
    }
    std::erase_if(slimes_, [&](const Slime& slime) { return slime.distance > road_->Length(); });
}

void Slimes::OnTap(Gesture& gesture) {
    const Vec2 finger = camera_->ScreenToWorld(gesture.ScreenPosition());
    std::erase_if(slimes_, [&](const Slime& slime) {
        // The target lies 25 above the slime's position. One tap bursts every slime within reach.
        const Vec2 middle = Vec2(slime.object->Position()) + Vec2(0, TapRadius / 2);
        const bool isHit = glm::distance(middle, finger) < TapRadius;
        // Burst runs while the list is being filtered, so it must not change slimes_ itself.
        if (isHit) Burst(*slime.object);
        return isHit;
    });
}

void Slimes::Burst(SceneObject& slime) {
    SceneObject& burst = Instantiate(burst_, &Object());
    burst.SetPosition(slime.Position());
    // The burst outlives the slime and goes when its particles have finished.
    burst.Require<ParticleSystem>().finished.Add([&burst] { Destroy(burst); });
    Destroy(slime);
    counter_->SetText(std::to_string(++burstCount_));
    Audio::Play("sounds/PickupJewel", {.pitch = Chance::Range(0.9f, 1.1f)});
}

void Slimes::Fields(FieldReader& f) {
    f("road", road_)("taps", taps_)("camera", camera_)("counter", counter_);
    f("kinds", kinds_)("burst", burst_)("interval", interval_);
}

}  // namespace Gallery
