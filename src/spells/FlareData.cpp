/*
 * Moves a flare through its phases and works out its brightness from the time spent in the current
 * one. Update does this once per call, while SetDie and SetStop change the phase from outside.
 */
#include "spells/FlareData.h"

#include <numbers>

#include "engine/base/Chance.h"

namespace Qarn {

using namespace Engine;

FlareData::FlareData(const FlareSetup& setup, const Vec2& position)
    : setup_(setup), position_(position), periodOffset_(Chance::Float() * 2 * std::numbers::pi_v<float>) {}

FlareData::FlareData(const FlareSetup& setup, SceneObject& tracked) : FlareData(setup, Vec2(tracked.Position())) {
    tracked_ = &tracked;
}

void FlareData::SetDie() {
    isLasting_ = false;
    // Decay starts from this value. A flare that dies at 0.4 on its way to 1 fades from 0.4,
    // without a jump.
    setup_.intensity = intensity_;  // it may still have been rising
    phase_ = Phase::Constant;
    time_ = 0;
}

float FlareData::Duration() const {
    switch (phase_) {
        case Phase::Delay:
            return setup_.timeDelay;
        case Phase::Attack:
            return setup_.timeAttack;
        case Phase::Constant:
            return setup_.timeConstant;
        case Phase::Decay:
            return setup_.timeDecay;
        case Phase::Over:
            break;
    }
    return 0;
}

void FlareData::Update(float dt) {
    if (tracked_) position_ = Vec2(tracked_->Position());
    // Time stands still for a lasting flare once it is fully lit.
    if (IsOver() || (isLasting_ && phase_ == Phase::Constant)) return;
    time_ += dt;
    const float duration = Duration();
    // A phase without duration ends at once, which also avoids a division by zero below.
    const bool ends = time_ >= duration;
    if (phase_ == Phase::Attack) intensity_ = setup_.intensity * (ends ? 1 : time_ / duration);
    if (phase_ == Phase::Decay) intensity_ = setup_.intensity * (ends ? 0 : 1 - time_ / duration);
    if (!ends) return;
    // Relies on the order of the enum. Time left over is dropped, so one call passes at most one
    // phase.
    phase_ = static_cast<Phase>(static_cast<int>(phase_) + 1);
    time_ = 0;
}

}  // namespace Qarn
