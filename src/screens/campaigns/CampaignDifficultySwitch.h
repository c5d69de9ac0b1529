#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "map/CampaignDifficulty.h"

namespace Qarn {

// A dial that chooses the difficulty of the campaigns. Each tap turns it to the next one, and after the last one to the
// first.
class CampaignDifficultySwitch final : public Engine::Component {
public:
    static constexpr float ANIMATION_DURATION = 0.25f;

    Engine::Event<CampaignDifficulty> DifficultyChanged;

    // Up to which difficulty it can be turned.
    void SetLastDifficulty(CampaignDifficulty last) { last_ = last; }
    void SetDifficulty(CampaignDifficulty difficulty, bool animate);
    CampaignDifficulty GetNextDifficulty() const;

    void OnCreate() override;

private:
    float GetRotation() const;

    CampaignDifficulty last_ = CampaignDifficulty::HARD, currentDifficulty_ = CampaignDifficulty::NORMAL;
    Engine::Tween turn_, glow_;
};

}  // namespace Qarn
