/*
 * Puts a clip of clashing swords before the usual course of a rewards popup. Init fills in the
 * texts and adds the rewards, which stay invisible while the clip plays. The clip starts when the
 * popup has opened, and its finish action calls ShowRewards. Skipping speeds the clip up instead
 * of cutting it off, so that its actions still lead to the rewards.
 */
#include "ui/rewards/SwordsAnimationRewardPopup.h"

#include "audio/AudioManager.h"
#include "cards/rewards/RewardItem.h"
#include "engine/clips/Animator.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "shell/Game.h"
#include "ui/AnimationCallBackHelper.h"
#include "ui/PopupManager.h"

namespace Qarn {

using Engine::Animator, Engine::Label;

ENGINE_COMPONENT(SwordsAnimationRewardPopup);

void SwordsAnimationRewardPopup::OnCreate() {
    constexpr float DELAY_BETWEEN_REWARDS = 0.125f;
    RewardsPopup::OnCreate();
    auto& swords = Part<AnimationCallBackHelper>("Swords");
    swords.SwordsClashAction.Add(this, [] { Audio().PlaySfx("sword"); });
    swords.FinishAction.Add(this, [this] {
        ShowRewards(DELAY_BETWEEN_REWARDS);
        // If the player skipped during the clip, the sequence that has just been started is
        // completed at once, too. The method of the base class is enough, since the clip is over.
        if (isSkipped_) RewardsPopup::FinishShowing();
    });
}

void SwordsAnimationRewardPopup::Init(const UI::TextMessageConfig& texts, const RewardItemList& rewards) {
    Part<Label>("Title").SetKey({texts.titleConfig.textKey}, texts.titleConfig.textArgs);
    Part<Label>("Message").SetKey({texts.messageConfig.textKey}, texts.messageConfig.textArgs);
    AddRewards(rewards);
}

// Same as above, but for finished texts instead of keys.
void SwordsAnimationRewardPopup::Init(const UI::RawTextMessageConfig& texts, const RewardItemList& rewards) {
    Part<Label>("Title").SetMarkup(texts.rawTitle.ToText());
    Part<Label>("Message").SetMarkup(texts.rawMessage.ToText());
    AddRewards(rewards);
}

void SwordsAnimationRewardPopup::AddRewards(const RewardItemList& rewards) {
    for (const RewardItem& reward : rewards) AddReward(reward, ResourceItemInteractionType::CARD_NEEDS_POPUP);
}

void SwordsAnimationRewardPopup::SetPicture(const std::string& sprite) {
    auto& picture = Part<Engine::Image>("Swords/Picture");
    picture.SetSprite(Engine::Sprite::Find(sprite));
    // Without a sprite the image is hidden, so that no empty one is drawn.
    picture.Object().SetActive(bool(picture.GetSprite()));
}

// The rewards wait for the swords, whose clip shows them.
void SwordsAnimationRewardPopup::HandlePopupOpened() {
    // Leaves out RewardsPopup::HandlePopupOpened on purpose, since that would show the rewards
    // before the swords have clashed.
    CustomClosablePopup::HandlePopupOpened();
    Part<Animator>("Swords").Play("Clash");
}

void SwordsAnimationRewardPopup::FinishShowing() {
    constexpr float AtOnce = 1000;
    // During the clip there is no sequence to complete yet, so the flag remembers the skip for the
    // finish action. It is set before the clip speeds up.
    isSkipped_ = true;
    Part<Animator>("Swords").SetSpeed(AtOnce);
    // Matters when the clip is over and the rewards are still appearing.
    RewardsPopup::FinishShowing();
}

SwordsAnimationRewardPopup& OpenSwordsAnimationRewardPopup(const UI::TextMessageConfig& texts,
                                                           const RewardItemList& rewards) {
    return UI::OpenPopup<SwordsAnimationRewardPopup>(texts, rewards);
}

SwordsAnimationRewardPopup& OpenSwordsAnimationRewardPopup(const UI::RawTextMessageConfig& texts,
                                                           const RewardItemList& rewards) {
    return UI::OpenPopup<SwordsAnimationRewardPopup>(texts, rewards);
}

}  // namespace Qarn
