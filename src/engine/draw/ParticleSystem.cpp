/*
 * Emits particles over time, moves them and draws each as a quad. Play starts a run; OnUpdate then
 * ages the living particles, removes expired ones and lets Emit add new ones, until emission has
 * ended and none are left. Emit cuts a frame at the ends of loops, and EmitStep gives each new
 * particle the age it has reached by the end of the frame, so that emission doesn't clump at low
 * frame rates.
 */
#include "engine/draw/ParticleSystem.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Chance.h"
#include "engine/base/Lerp.h"
#include "engine/base/Numbers.h"
#include "engine/draw/SpriteShape.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Engine {

ENGINE_COMPONENT(ParticleSystem);

namespace {

constexpr float MinDuration = 0.001f;  // shorter loops would never end within a frame
// Limits what the rate can add in one step, such as after a very long frame. Bursts aren't
// limited.
constexpr float MaxPerStep = 1000;

Vec2 Direction(float degrees) {
    const float angle = glm::radians(degrees);
    return {std::cos(angle), std::sin(angle)};
}

Vec2 RandomPosition(ParticleArea area, const Vec2& size) {
    const Vec2 position = area == ParticleArea::Ellipse ? Chance::InUnitCircle()
                                                        : Vec2(Chance::Range(-1.0f, 1.0f), Chance::Range(-1.0f, 1.0f));
    // The random point spans -1 to 1, so half the size makes the area `size` wide and high around
    // the origin.
    return position * size * 0.5f;
}

// Interpolates a list over a particle's lifetime. `time` goes from 0 to 1.
template <class T>
T Sample(const std::vector<T>& values, float time, const T& defaultValue) {
    if (values.empty()) return defaultValue;
    // With three values and a time of 0.75 the position is 1.5, halfway between the second and the
    // third. At 1 both indices are the last one.
    const float position = time * static_cast<float>(values.size() - 1);
    const auto before = std::min(static_cast<std::size_t>(position), values.size() - 1);
    const auto after = std::min(before + 1, values.size() - 1);
    return Lerp(values[before], values[after], position - static_cast<float>(before));
}

}  // namespace

float FloatRange::Pick() const { return from == to ? from : Chance::Range(from, to); }

// "2 5" gives a range from 2 to 5, and "2" alone a fixed value.
void ReadText(std::string_view text, FloatRange& range) {
    const auto [from, to] = SplitOnce(text, ' ');
    range.from = RequireNumber<float>(from);
    range.to = to.empty() ? range.from : RequireNumber<float>(to);
}

void ParticleSettings::Fields(FieldReader& f) {
    f("sprite", sprite)("duration", duration)("loops", loops)("rate", rate)("bursts", bursts);
    f("area", area)("areaSize", areaSize)("worldSpace", worldSpace);
    f("lifetime", lifetime)("direction", direction)("speed", speed)("gravity", gravity);
    f("rotation", rotation)("spin", spin)("size", size)("sizes", sizes)("colors", colors);
}

void ParticleSystem::Fields(FieldReader& f) {
    Renderer::Fields(f);
    settings.Fields(f);
    f("playOnEnable", playOnEnable_);
}

void ParticleSystem::OnEnable() {
    if (playOnEnable_) Play();
}

// Ends the run at once, without calling `finished`.
void ParticleSystem::OnDisable() {
    particles_.clear();
    emitting_ = false;
    isFinished_ = true;
}

// Does nothing to a run that is still emitting. If only leftover particles are alive, a new run
// starts beside them.
void ParticleSystem::Play() {
    if (!emitting_) {
        emitting_ = true;
        time_ = pendingParticles_ = 0;
        burstsDone_ = 0;
    }
    isFinished_ = false;
}

void ParticleSystem::OnUpdate(float dt) {
    if (isFinished_) return;
    // Old particles move before new ones are added, because Add already moves those to the end of
    // the frame.
    for (Particle& particle : particles_) particle.Move(dt);
    std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.lifetime; });
    if (emitting_) Emit(dt);
    if (emitting_ || !particles_.empty()) return;
    // Set before the call, so that a Play from within it isn't undone.
    isFinished_ = true;
    finished();
}

// With a duration of 1, a time of 0.9 and a frame of 0.3, the first step takes 0.1 to the end of
// the loop, and the next one 0.2 from the start of the following loop.
void ParticleSystem::Emit(float dt) {
    while (emitting_) {
        const float left = std::max(settings.duration - time_, 0.0f);
        const float step = std::min(dt, left);
        dt -= step;
        time_ += step;
        EmitStep(step, dt);
        if (step < left) return;
        // A loop without any length would use up no time, and this would never return.
        emitting_ = settings.loops && settings.duration >= MinDuration;
        time_ = 0;
        burstsDone_ = 0;
    }
}

// Emits the particles of a step. `left` is the time of the frame after that step, by which they have aged already.
void ParticleSystem::EmitStep(float step, float left) {
    int burst = 0;
    for (const auto& [time, count] : settings.bursts) {
        // Bursts have to be listed by rising time: one that fires also marks those listed before
        // it as done.
        if (++burst <= burstsDone_ || time > time_) continue;
        burstsDone_ = burst;
        for (int i = 0; i < count; ++i) Add(time_ - time + left);
    }
    if (const float emitted = step * settings.rate; emitted > 0) pendingParticles_ += std::min(emitted, MaxPerStep);
    // The fraction that remains is carried over to the next step. At a rate of 10, a step of 0.25
    // makes 2.5 pending: two particles are added with ages of 0.15 and 0.05, and 0.5 stays.
    while (pendingParticles_ >= 1) {
        pendingParticles_ -= 1;
        Add(pendingParticles_ / settings.rate + left);
    }
}

void ParticleSystem::Add(float age) {
    const ParticleSettings& s = settings;
    Particle particle{.position = RandomPosition(s.area, s.areaSize),
                      .velocity = Direction(s.direction.Pick()) * s.speed.Pick(),
                      .gravity = s.gravity,
                      .age = 0,
                      .lifetime = s.lifetime.Pick(),
                      .size = s.size.Pick(),
                      .rotation = s.rotation.Pick(),
                      .spin = s.spin.Pick()};
    // World space particles take over the object's transform once, here, and don't follow it
    // afterwards. Gravity is scaled but not turned, so it keeps its direction when the object is
    // rotated.
    if (s.worldSpace) {
        const Mat4& transform = Object().LocalToWorld();
        const float scale = glm::length(Vec2(transform[1]));
        particle.position = TransformPoint(transform, particle.position);
        particle.velocity = Vec2(transform[0]) * particle.velocity.x + Vec2(transform[1]) * particle.velocity.y;
        particle.gravity *= scale;
        particle.size *= scale;
    }
    particle.Move(age);
    // A particle that would have expired within the frame is left out. Those that are kept have a
    // lifetime above 0, which Draw divides by.
    if (particle.age < particle.lifetime) particles_.push_back(particle);
}

void ParticleSystem::Particle::Move(float dt) {
    age += dt;
    // This is exact for constant gravity, so one long move ends at the same place as several short
    // ones, apart from rounding.
    position += velocity * dt + gravity * (dt * dt / 2);
    velocity += gravity * dt;
    rotation += spin * dt;
}

void ParticleSystem::Draw(Painter& painter) {
    const Sprite& sprite = settings.sprite;
    if (!sprite || particles_.empty()) return;
    static const Mat4 World(1);
    const Mat4& transform = settings.worldSpace ? World : Object().LocalToWorld();
    const Rect area = AreaOf(sprite);
    Vertex* corners = painter.Quads(static_cast<int>(particles_.size()), sprite->texture.get(), GetMaterial().get());
    for (const Particle& particle : particles_) {
        const float time = particle.age / particle.lifetime;
        const float size = particle.size * Sample(settings.sizes, time, 1.0f);
        const Vec2 right = Direction(particle.rotation) * size;
        // The second axis is the first turned by 90 degrees, so the matrix rotates and scales the
        // sprite evenly before it is moved to the particle's position.
        const Mat4 placed = transform * Mat4(Vec4(right, 0, 0), Vec4(-right.y, right.x, 0, 0), Vec4(0, 0, 1, 0),
                                             Vec4(particle.position, 0, 1));
        SpriteShape{sprite, area, placed, ToColor32(Sample(settings.colors, time, Color()))}.SetCorners(corners);
        corners += 4;
    }
}

}  // namespace Engine
