/*
 * Moves figures along a road and lets taps knock them down. Enemies passes each update to Walk and
 * each tap to at most one enemy. hitsLeft_ carries the state: at 0 the enemy stands still and
 * ignores taps, while the routine Fall plays its death, fades it out and then makes it alive again
 * at the start.
 */
#include "gallery/Enemies.h"

#include <iterator>
#include <string>

#include "engine/animation/FigureRenderer.h"
#include "engine/async/Routine.h"
#include "engine/base/Chance.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/Audio.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "gallery/Road.h"
#include "shell/utils/TweenHelper.h"

namespace Gallery {

using namespace Engine;
using Qarn::TweenHelper;

ENGINE_COMPONENT(Enemy);
ENGINE_COMPONENT(Enemies);

namespace {

constexpr const char* Deaths[] = {"die", "die2", "die3"};
constexpr float TapRadius = 40, BurstHeight = 20;
constexpr float FallSeconds = 1.6f, FadeSeconds = 0.4f;

}  // namespace

// Needs the final value of health_, so Fields must have been read before.
void Enemy::OnCreate() { hitsLeft_ = health_; }

// Figures that are lower on the screen are in front, so their z is set to y.
void Enemy::Walk(const Road& road, float dt) {
    if (IsAlive()) distance_ += speed_ * dt;
    if (distance_ > road.Length()) distance_ = 0;
    const Vec2 position = road.At(distance_) + Vec2(0, offset_);
    Object().SetPosition(Vec3(position, position.y));
}

void Enemy::Hit() {
    figure_->Flash();
    // The test for exactly 0 starts Fall once, even if more hits were to follow.
    if (--hitsLeft_ == 0) StartRoutine(Fall());
}

Routine Enemy::Fall() {
    figure_->Play(Deaths[Chance::Range(0, static_cast<int>(std::size(Deaths)))], false);
    Instantiate(burst_, &Object()).SetLocalPosition({0, BurstHeight, 0});
    // Remembered before the fade, so that the shadow returns to its own opacity and not to full.
    const float shadowAlpha = GetAlpha(*shadow_);
    co_await Seconds(FallSeconds);
    TweenHelper::FadeOut(*shadow_, 0, FadeSeconds);
    // Only the figure's fade is awaited. The shadow's takes the same 0.4 seconds, so both are
    // over.
    co_await TweenHelper::FadeOut(*figure_, 0, FadeSeconds).WhenDone();
    // The jump to the start happens while the figure is invisible. Refilling hitsLeft_ lets it
    // walk and be hit again.
    distance_ = 0;
    hitsLeft_ = health_;
    figure_->Play("walk");
    TweenHelper::FadeTo(*shadow_, shadowAlpha);
    TweenHelper::FadeIn(*figure_);
}

void Enemy::Fields(FieldReader& f) {
    f("figure", figure_)("shadow", shadow_)("burst", burst_)("distance", distance_)("offset", offset_);
    f("speed", speed_)("health", health_);
}

void Enemies::OnCreate() {
    // Collected once, so enemies that are added later neither walk nor react to taps.
    enemies_ = Object().GetAllInChildren<Enemy>();
    taps_->Tapped.Add(this, &Enemies::OnTap);
}

void Enemies::OnUpdate(float dt) {
    for (Enemy* enemy : enemies_) enemy->Walk(*road_, dt);
}

void Enemies::OnTap(Gesture& gesture) {
    const Vec2 finger = camera_->ScreenToWorld(gesture.ScreenPosition());
    for (Enemy* enemy : enemies_) {
        // The target circle is centred 20 above the enemy's position. For an enemy at (100, 200),
        // a tap at (100, 255) is 35 away and hits, one at (100, 175) is 45 away and misses.
        const Vec2 middle = Vec2(enemy->Object().Position()) + Vec2(0, TapRadius / 2);
        if (!enemy->IsAlive() || glm::distance(middle, finger) > TapRadius) continue;
        enemy->Hit();
        Audio::Play("sounds/sword", {.pitch = Chance::Range(0.9f, 1.1f)});
        if (!enemy->IsAlive()) counter_->SetText(std::to_string(++fallen_));
        // One tap hits one enemy: the first in the list that is alive and in reach, not the
        // nearest.
        return;
    }
}

void Enemies::Fields(FieldReader& f) { f("road", road_)("taps", taps_)("camera", camera_)("counter", counter_); }

}  // namespace Gallery
