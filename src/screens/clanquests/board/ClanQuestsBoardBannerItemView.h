#pragma once

#include "clans/ClanQuestsEvaluation.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Qarn {

// Component of screens/ClanQuests/RowReward: what stands at the end of a row. It throbs while the player can claim it.
class ClanQuestsBoardBannerItemView final : public Engine::Component {
public:
    Engine::Event<> Clicked;

    void Init(const ClanQuestsSetupRow& row, const ClanQuestsEvaluation::Row& state, bool isUnableToParticipate);

    void OnCreate() override;

private:
    Engine::Tween rewardTween_;
};

}  // namespace Qarn
