#pragma once

#include "engine/base/Ref.h"
#include "engine/scene/SceneObject.h"
#include "spells/FlareSetup.h"

namespace Qarn {

// A light on a night level that rises, stays and fades.
class FlareData {
public:
    // The radius of the set-up is in units of the level, the position in world space.
    FlareData(const FlareSetup& setup, const Engine::Vec2& position);
    // Follows the object, and stays where it was destroyed.
    FlareData(const FlareSetup& setup, Engine::SceneObject& tracked);

    // The flare stays lit until SetDie, which lets it fade, or SetStop, which ends it at once.
    void SetAlways() { isLasting_ = true; }
    void SetDie();
    void SetStop() { phase_ = Phase::Over; }

    void Update(float dt);

    bool IsOver() const { return phase_ == Phase::Over; }
    const Engine::Vec2& Position() const { return position_; }
    float Intensity() const { return intensity_; }
    float Radius() const { return setup_.radius; }
    float PeriodOffset() const { return periodOffset_; }  // so that flares don't flicker in step

private:
    enum class Phase { Delay, Attack, Constant, Decay, Over };

    float Duration() const;

    FlareSetup setup_;
    Engine::Ref<Engine::SceneObject> tracked_;
    Engine::Vec2 position_;
    float periodOffset_;
    Phase phase_ = Phase::Delay;
    float time_ = 0;  // since the phase began
    float intensity_ = 0;
    bool isLasting_ = false;
};

}  // namespace Qarn
