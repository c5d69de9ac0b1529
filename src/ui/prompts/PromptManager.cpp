#include "ui/prompts/PromptManager.h"

#include <exception>
#include <iterator>
#include <utility>

#include "engine/base/Errors.h"
#include "engine/scene/Scene.h"
#include "engine/tween/Tween.h"
#include "network/AccountEvents.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Constants.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/ScreenEvents.h"
#include "ui/PopupEvents.h"
#include "ui/PopupManager.h"
#include "ui/rewards/DuplicatedCardLootPopup.h"
#include "ui/rewards/SwordsAnimationRewardPopup.h"

namespace Qarn {

namespace {

// In the order in which the player gets them.
constexpr ClaimWaitingReward Rewards[] = {&ClaimRaidReward,     &ClaimCampaignMilestone, &ClaimPerfectCampaign,
                                          &ClaimPerfectAssault, &ClaimInvasionReward,    &ClaimLoginIncentive};
constexpr std::size_t UrgentKinds = 1;  // come before what was in the queue when the player arrived

}  // namespace

PromptManager::PromptManager() : slot_(GlobalNotifier::Instance()) {
    slot_.SubscribeOn(TransitionStartedEvent::Name, {this, &PromptManager::HandleTransitionStarted});
    slot_.SubscribeOn(TransitionFinishedEvent::Name, {this, &PromptManager::HandleTransitionFinished});
    slot_.SubscribeOn(PopupCloseFinishedEvent::Name, {this, &PromptManager::Continue});
    slot_.SubscribeOn(InboxMessagesModifiedEvent::Name, {this, &PromptManager::Continue});  // it may be full now
}

PromptManager::Hold::Hold() { ++GameManager::Instance()->PromptManager()->holds_; }

PromptManager::Hold::~Hold() {
    if (!GameManager::Instance()) return;  // the app ends
    auto& prompts = *GameManager::Instance()->PromptManager();
    --prompts.holds_;
    prompts.Continue();
}

void PromptManager::EnqueuePrompt(Prompt prompt) {
    queue_.push_back(std::move(prompt));
    Continue();
}

// One that is still shown ends for itself, and holds nothing back.
void PromptManager::Reset() {
    queue_.clear();
    queuedBefore_ = 0;
    runningPrompt_ = 0;
}

// The player has the reward already. Its popup would stay on the old screen, and surprise them when they come back.
// A prompt from the queue may wait there, but mustn't hold back the others.
void PromptManager::HandleTransitionStarted() {
    isInLobby_ = false;
    runningPrompt_ = 0;
    if (popup_) popup_->CloseInstantly();
}

void PromptManager::HandleTransitionFinished() {
    isInLobby_ = Engine::Scenes::Active().Name() == Constants::SceneNames::LOBBY;
    nextKind_ = 0;
    queuedBefore_ = queue_.size();
    hasShownAll_ = false;
    Continue();
}

void PromptManager::Continue() { Engine::Tween::Call(0, this, &PromptManager::ShowNext).SetRealTime(); }

void PromptManager::ShowNext() {
    if (!isInLobby_ || holds_ > 0 || runningPrompt_ || !AccountManager::CanChangePlayerSave() ||
        UI::PopupManager::Instance()->IsPopupVisible()) {
        return;
    }
    try {
        if (ShowRewards(UrgentKinds) || (queuedBefore_ > 0 && ShowQueued()) || ShowRewards(std::size(Rewards)) ||
            ShowReward(&ClaimSurplusGems) || ShowDuplicates() || ShowQueued()) {
            hasShownAll_ = false;
        } else if (!std::exchange(hasShownAll_, true)) {
            GlobalNotifier::Instance().TriggerAndReport(AllPromptsShownEvent());
        }
    } catch (...) {  // a popup can't be shown
        Engine::ReportError(std::current_exception());
        Continue();
    }
}

// A kind of rewards that fails is left out until the player has been on another screen.
bool PromptManager::ShowRewards(std::size_t endKind) {
    for (; nextKind_ < endKind; ++nextKind_) {
        if (ShowReward(Rewards[nextKind_])) return true;
    }
    return false;
}

bool PromptManager::ShowReward(ClaimWaitingReward claim) {
    const GlobalNotifier::Hold hold;  // until the popup has frozen the bars that the reward flies to
    std::optional<ClaimedReward> reward;
    Engine::CatchAndReport([&] { reward = claim(PlayerSave()); });
    if (!reward) return false;
    auto& popup = OpenSwordsAnimationRewardPopup(reward->texts, reward->rewards);
    popup.SetPicture(reward->picture);
    popup_ = &popup;
    return true;
}

bool PromptManager::ShowDuplicates() {
    if (nextKind_ > std::size(Rewards)) return false;
    ++nextKind_;
    popup_ = OpenDuplicatedCardLootPopup();
    return bool(popup_);
}

bool PromptManager::ShowQueued() {
    if (queue_.empty()) return false;
    const Prompt prompt = std::move(queue_.front());
    queue_.pop_front();
    if (queuedBefore_ > 0) --queuedBefore_;
    runningPrompt_ = ++lastPrompt_;
    // An error ends it, too.
    Engine::Promise<>::Resolved().Then(prompt).Finally(this, [this, number = runningPrompt_] {
        if (runningPrompt_ == number) runningPrompt_ = 0;
        Continue();
    });
    return true;
}

}  // namespace Qarn
