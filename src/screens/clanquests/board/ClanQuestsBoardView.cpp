/*
 * Draws the clan's board and turns clicks on slots and row banners into claims. Init stores the
 * quests and finds the setup board for their address; DrawBoard combines the two into what is
 * shown. Clicks are judged by a fresh evaluation of the quests, not by what was last drawn. Claims
 * end in ShowClaimed, which redraws the board and then raises Claimed, at once or after the reward
 * popup.
 */
#include "screens/clanquests/board/ClanQuestsBoardView.h"

#include <utility>

#include "audio/AudioManager.h"
#include "clans/ClanQuestsManager.h"
#include "clans/ClanQuestsRewards.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "screens/clanquests/board/ClanQuestsBoardBannerItemView.h"
#include "screens/clanquests/tasks/ClanQuestsSlotView.h"
#include "screens/clanquests/tasks/ClanQuestsSlotsView.h"
#include "screens/clanquests/tasks/ClanQuestsTaskDetailsPopup.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"

namespace Qarn {

ENGINE_COMPONENT(ClanQuestsBoardView);

using ViewState = ClanQuestsSlotView::ViewState;

static void Tell(const char* title, const char* text) {
    UI::OpenTextMessagePopup(UI::TextMessageConfig{{title}, {text}});
}

// Who hasn't fought yet gets only an explanation.
static void ColorClaim(const Engine::Component& view, const ClanQuests& quests) {
    view.Part<Engine::Image>("Take").SetSprite(
        Engine::Sprite::Find(quests.GetSelf() ? "ui/menu_button_green" : "ui/menu_button_grey"));
}

ClanQuestsSlotsView& ClanQuestsBoardView::Slots() const { return Part<ClanQuestsSlotsView>("Rows"); }

void ClanQuestsBoardView::OnCreate() {
    Slots().SlotViewClicked.Add(this, [this](ClanQuestsSlotsView::SlotViewPosition position, ClanQuestsSlotView&) {
        HandleSlotClicked(position.first, position.second);
    });
}

void ClanQuestsBoardView::Init(std::shared_ptr<const ClanQuests> quests) {
    const ClanQuestsSetupData& setup = GameManager::Instance()->ClanQuestsManager()->SetupData();
    // Has to run before quests_ is replaced, since it compares the old address with the new one.
    // Updates of the same board keep their slot views; the first board or another address starts
    // anew.
    if (!quests_ || quests_->address != quests->address) Slots().Reset();
    quests_ = std::move(quests);
    // An address that the setup doesn't know gives a default board instead of a failure.
    setupBoard_ = setup.GetBoardByAddress(quests_->address).value_or(ClanQuestsSetupBoard());
    DrawBoard();
}

bool ClanQuestsBoardView::IsUnableToParticipate() const {
    // With a cap of 30, an outsider is shut out at 30 players but not at 29. Whoever has an entry
    // of their own is never shut out, however full the board is.
    return !quests_->GetSelf() && static_cast<std::int32_t>(quests_->players.size()) >= quests_->playersCap;
}

void ClanQuestsBoardView::DrawBoard() {
    const ClanQuestsEvaluation evaluation(*quests_);
    for (std::size_t row = 0; row < setupBoard_.rows.size(); ++row) {
        auto& banner = Slots().GetRow(row).Part<ClanQuestsBoardBannerItemView>("RowReward");
        // The active flag also records that the handler was added. Without it each redraw would
        // add another one, and a single click would be handled several times. The banner must
        // therefore start inactive, or it would never get a handler.
        if (!banner.Object().IsActiveSelf()) {
            banner.Object().SetActive(true);
            banner.Clicked.Add(this, [this, row] { HandleBannerClicked(row); });
        }
        for (std::size_t slot = 0; slot < setupBoard_.rows[row].slots.size(); ++slot) {
            DrawBoardRow(evaluation, row, slot);
        }
        DrawBanner(evaluation, row);
    }
}

void ClanQuestsBoardView::DrawBoardRow(const ClanQuestsEvaluation& evaluation, std::size_t row,
                                       std::size_t slot) const {
    ViewState state = ViewState::Incomplete;
    if (evaluation.IsSlotComplete(row, slot)) {
        // For a player who is shut out, a complete slot looks claimed, so that it doesn't offer a
        // reward they can't take.
        const bool isClaimed = IsUnableToParticipate() || evaluation.IsSlotClaimed(row, slot);
        state = isClaimed ? ViewState::Claimed : ViewState::Claimable;
    }
    auto& view = Slots().GetSlotView(row, slot);
    view.Init(state, setupBoard_.rows[row].slots[slot], ClanQuestsSlotValues::Of(*quests_, row, slot),
              quests_->GetTopContributorRow(row, slot));
    if (state == ViewState::Claimable) ColorClaim(view, *quests_);
}

void ClanQuestsBoardView::DrawBanner(const ClanQuestsEvaluation& evaluation, std::size_t row) const {
    auto& banner = Slots().GetRow(row).Part<ClanQuestsBoardBannerItemView>("RowReward");
    // The evaluated board is read with the row numbers of the setup board, so it needs at least as
    // many rows.
    banner.Init(setupBoard_.rows[row], evaluation.GetBoard().rows[row], IsUnableToParticipate());
    ColorClaim(banner, *quests_);
}

void ClanQuestsBoardView::HandleSlotClicked(std::size_t row, std::size_t slot) {
    const ClanQuestsEvaluation evaluation(*quests_);
    const bool canClaim = evaluation.IsSlotComplete(row, slot) && !evaluation.IsSlotClaimed(row, slot);
    // The details are for slots with nothing to take: unfinished, already claimed, or on a board
    // that is full without the player.
    if (!canClaim || IsUnableToParticipate()) {
        OpenClanQuestsTaskDetailsPopup(setupBoard_.rows[row].slots[slot], quests_.get(), row, slot);
        return;
    }
    if (!quests_->GetSelf()) {
        return Tell("UI_CLANLAYER_QUESTS_SLOT_REWARD_TITLE", "UI_CLANLAYER_QUESTS_REWARD_PARTICIPATE");
    }
    const GlobalNotifier::Hold hold;  // until the popup has frozen the bars that the reward flies to
    ShowClaimed(ClanQuestsRewards::ClaimRow(*quests_, row, slot));
}

void ClanQuestsBoardView::HandleBannerClicked(std::size_t row) {
    if (IsUnableToParticipate()) return;
    const ClanQuestsEvaluation evaluation(*quests_);
    const bool takesPart = quests_->GetSelf() != nullptr;
    const bool isComplete = evaluation.IsRowComplete(row), isClaimed = evaluation.IsRowClaimed(row);
    // Past this branch, complete but unclaimed can only mean that the player has no entry yet,
    // hence the text about taking part. Rows that are both complete and claimed, or neither, get
    // the general text.
    if (isComplete && !isClaimed && takesPart) {
        const GlobalNotifier::Hold hold;
        return ShowClaimed(ClanQuestsRewards::ClaimBannerRow(*quests_, row));
    }
    // Who comes from a clan that was faster has some rewards of this board already.
    const char* text = isClaimed && !isComplete   ? "UI_CLANLAYER_QUESTS_REWARD_ALREADY_CLAIMED"
                       : isComplete && !isClaimed ? "UI_CLANLAYER_QUESTS_REWARD_PARTICIPATE"
                                                  : "UI_CLANLAYER_QUESTS_ROW_REWARD_TEXT";
    Tell("UI_CLANLAYER_QUESTS_ROW_REWARD_TITLE", text);
}

void ClanQuestsBoardView::ClaimAll() {
    // There is nothing to claim before the first Init, and Claimed isn't raised then either.
    if (!quests_) return;
    const GlobalNotifier::Hold hold;
    ShowClaimed(ClanQuestsRewards::ClaimAll(*quests_));
}

void ClanQuestsBoardView::ShowClaimed(const RewardItemList& rewards) {
    // Drawn before the popup opens, so the board behind it already shows the new state.
    DrawBoard();
    // Claimed is raised even if there was nothing to show, so that whoever waits for it can go on.
    if (rewards.empty()) return Claimed();
    Audio().PlaySfx(SFX::GEMS);
    // The view can be gone by the time the popup is done, which is why the callback holds a Ref
    // and checks it.
    ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(rewards, [self = Engine::Ref(this)] {
        if (self) self->Claimed();
    });
}

}  // namespace Qarn
