#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"

namespace Engine {

// A range, from which each particle gets a random value.
struct FloatRange {
    float from = 0, to = 0;

    float Pick() const;  // a random value in the range
};
// Reads "1" or "0.5 2".
void ReadText(std::string_view text, FloatRange& range);

ENGINE_ENUM(ParticleArea, int, Ellipse, Box)

// Describes the particles of a ParticleSystem. In templates, all of it are attributes of <ParticleSystem>.
struct ParticleSettings {
    Sprite sprite;

    // Emission.
    float duration = 1;  // in seconds; may be infinite
    bool loops = false;
    float rate = 10;                // particles per second
    OrderedMap<float, int> bursts;  // time and number of particles, sorted by time: "0: 20, 0.5: 10"

    // Start positions, around the object.
    ParticleArea area = ParticleArea::Ellipse;
    Vec2 areaSize{0, 0};
    bool worldSpace = false;  // emitted particles don't move with the object

    // Movement. Angles are in degrees, counter-clockwise from the right.
    FloatRange lifetime{1, 1};
    FloatRange direction{0, 360};
    FloatRange speed{100, 100};
    Vec2 gravity{0, 0};
    FloatRange rotation{0, 0};
    FloatRange spin{0, 0};  // rotation per second

    // Appearance. `sizes` and `colors` are interpolated over the lifetime of a particle.
    FloatRange size{1, 1};     // 1 is the size of the sprite
    std::vector<float> sizes;  // factors for `size`
    std::vector<Color> colors;

    void Fields(FieldReader& f);
};

// Emits and draws particles: sparks, smoke and the like. Also runs without a display.
class ParticleSystem final : public Renderer {
public:
    ParticleSettings settings;  // changes affect only new particles

    void Play();                        // starts again after Stop
    void Stop() { emitting_ = false; }  // existing particles stay until the end of their lifetime
    bool IsEmitting() const { return emitting_; }
    std::size_t Count() const { return particles_.size(); }

    // Raised when the last particle has disappeared and no new ones are emitted.
    Event<> finished;

    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate(float dt) override;
    void Draw(Painter& painter) override;
    void Fields(FieldReader& f) override;

private:
    struct Particle {
        Vec2 position, velocity, gravity;
        float age, lifetime;
        float size;
        float rotation, spin;

        void Move(float dt);
    };

    void Emit(float dt);
    void EmitStep(float step, float left);
    void Add(float age);

    bool playOnEnable_ = true;
    bool emitting_ = false;
    bool isFinished_ = true;
    float time_ = 0;              // since the start or the last loop
    int burstsDone_ = 0;          // in this loop
    float pendingParticles_ = 0;  // fraction of the next particle to emit
    std::vector<Particle> particles_;
};

}  // namespace Engine
