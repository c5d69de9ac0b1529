#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/draw/Renderer.h"
#include "levels/LevelLook.h"

namespace Engine {
class Texture;
}

namespace Qarn {

// Rain, snow or ash, which falls over the whole screen and leaves rings on the ground.
//
// It falls on an area as wide as the battlefield. What the wind blows over one side comes back at the other, so wide
// screens can show the same drops again beside the battlefield.
class Rain final : public Engine::Renderer {
public:
    static constexpr std::int32_t MAX_DROPS = 2000;

    // `drops` are falling already. The number in the row has no effect.
    void InitDrops(const RainLevelData& data, std::int32_t drops, float ambientLight);
    // Goes over to another number of drops within the time.
    void Ramp(std::int32_t drops, float seconds);
    // From 0 for complete darkness to 1 for day.
    void SetAmbientLight(float light) { ambientLight_ = light; }

    std::size_t Drops() const { return drops_.size(); }

    void OnUpdate(float dt) override;
    void Draw(Engine::Painter& painter) override;

private:
    struct Kind;
    struct Drop {
        Engine::Vec2 position;  // of its lower end
        float groundY;          // where it lands. Drops that land further down are nearer, so larger and faster
    };
    struct Ring {
        Engine::Vec2 position;
        std::int32_t alpha;  // up to 255
    };

    void AddDrop(bool isAtTop);
    void UpdateDrop(Drop& drop);
    void UpdateWind();
    void UpdateRamp();
    void ReserveFor(std::int32_t drops);

    const Kind* kind_ = nullptr;
    std::shared_ptr<const Engine::Texture> dropTexture_, ringTexture_;
    Engine::Vec2 velocity_{0, 0};  // of the nearest drops without wind, in units per step
    Engine::Vec2 up_{0, 1};        // from the lower end of a drop to the upper one
    float ambientLight_ = 1;
    float time_ = 0;

    std::vector<Drop> drops_;
    std::vector<Ring> rings_;
    std::size_t maxRings_ = 0;

    float wind_ = 0;    // added to the velocity
    float gusts_[2]{};  // the wind goes over from the first strength to the second
    std::int32_t gustIndex_ = 0;

    std::int32_t rampDrops_ = 0, rampTotalDrops_ = 0;  // at its beginning and at its end
    float rampBeginTime_ = 0, rampEndTime_ = 0;
};

}  // namespace Qarn
