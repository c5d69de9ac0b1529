#pragma once

#include <cstddef>
#include <memory>

#include "cards/rewards/RewardItem.h"
#include "clans/ClanQuestsEvaluation.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Qarn {

class ClanQuestsSlotsView;

// Component of screens/ClanQuests/Board: the clan's board, on which the player claims what it has earned them.
class ClanQuestsBoardView final : public Engine::Component {
public:
    // Raised when the player has seen what they have claimed.
    Engine::Event<> Claimed;

    void Init(std::shared_ptr<const ClanQuests> quests);
    void ClaimAll();

    void OnCreate() override;

private:
    // Whether the board is full without the player.
    bool IsUnableToParticipate() const;
    void DrawBoard();
    void DrawBoardRow(const ClanQuestsEvaluation& evaluation, std::size_t row, std::size_t slot) const;
    void DrawBanner(const ClanQuestsEvaluation& evaluation, std::size_t row) const;
    void HandleSlotClicked(std::size_t row, std::size_t slot);
    void HandleBannerClicked(std::size_t row);
    void ShowClaimed(const RewardItemList& rewards);
    ClanQuestsSlotsView& Slots() const;

    std::shared_ptr<const ClanQuests> quests_;
    ClanQuestsSetupBoard setupBoard_;
};

}  // namespace Qarn
