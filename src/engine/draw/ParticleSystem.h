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

// Any number from one to another.
struct FloatRange {
    float from = 0, to = 0;

    float Any() const;
};
// "1", or "0.5 2"
void ReadText(std::string_view text, FloatRange& range);

ENGINE_ENUM(ParticleArea, int, Ellipse, Box)

// What particles are like. Templates set all of it as attributes of <ParticleSystem>.
struct ParticleSettings {
    Sprite sprite;

    // When they come.
    float duration = 1;  // in seconds; may be infinite
    bool loops = false;
    float rate = 10;                // in a second
    OrderedMap<float, int> bursts;  // how many come at once, by their times in order: "0: 20, 0.5: 10"

    // Where they begin, around the object.
    ParticleArea area = ParticleArea::Ellipse;
    Vec2 areaSize{0, 0};
    bool staysBehind = false;  // when the object moves on

    // How they move. Angles are in degrees, counter-clockwise from the right.
    FloatRange lifetime{1, 1};
    FloatRange direction{0, 360};
    FloatRange speed{100, 100};
    Vec2 gravity{0, 0};
    FloatRange rotation{0, 0};
    FloatRange spin{0, 0};  // in a second

    // How they look. The lists go through their values from birth to death.
    FloatRange size{1, 1};  // 1 is the drawing's own
    std::vector<float> sizes;
    std::vector<Color> colors;

    void Fields(FieldReader& f);
};

// Sparks, smoke and the like. It lives in scaled time, and without a display too.
class ParticleSystem final : public Renderer {
public:
    ParticleSettings settings;  // what changes holds for the particles that come later

    void Play();  // begins anew if it has stopped, or goes on if it was only paused
    void Pause() { paused_ = !isFinished_; }
    void Stop() { emitting_ = false; }  // no more come; those that are there live on
    bool IsEmitting() const { return emitting_; }
    std::size_t Count() const { return particles_.size(); }

    // No more come, and the last one is gone.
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

    bool playsAtOnce_ = true;
    bool emitting_ = false;
    bool paused_ = false;
    bool isFinished_ = true;
    float time_ = 0;  // since it began, or began again
    int burstsDone_ = 0;
    float due_ = 0;  // how much of the next particle
    std::vector<Particle> particles_;
};

}  // namespace Engine
