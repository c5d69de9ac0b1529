/*
 * Puts a button, upgrade icons and a reveal animation around a CardView. The button takes the
 * taps, so the inner view's touches are kept off. For a reveal, a pooled grey copy covers the card
 * and fades away while a flash lights up. The tweens and the sound of a running reveal are kept in
 * members, so that a new reveal or the return to the pool can end them.
 */
#include "ui/cards/UpgradableCardView.h"

#include <utility>

#include "audio/AudioManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "save/FuseEvolveCardSaveData.h"
#include "shell/Game.h"
#include "shell/pooling/PoolingManager.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

using Engine::CanvasGroup, Engine::Sequence;

ENGINE_COMPONENT(UpgradableCardView);

void UpgradableCardView::OnCreate() {
    cardView_->SetTakesTouches(false);
    Object().Require<Engine::Button>().Clicked.Add(this, [this] {
        // The badge goes before the handlers run, so a handler that shows it again has the last
        // word.
        ShowBlueBadge(false);
        Clicked(*this);
    });
}

void UpgradableCardView::DrawUpgradeIcon() {
    auto& cards = SavedCards();
    const FuseEvolveCardIdent ident = cardView_->GetCard().CardDescriptor().Ident();
    // A rank-up is asked for first, so a card that could do both shows only that icon.
    ShowUpgradeIcon(cards.CanRankUpLump(ident)    ? UpgradeOption::RankUp
                    : cards.CanUpgradeLump(ident) ? UpgradeOption::LevelUp
                                                  : UpgradeOption::NoUpgrade);
    ShowMaxIcon(cardView_->GetCard().IsMaxed());
}

void UpgradableCardView::ShowUpgradeIcon(UpgradeOption option) {
    levelUpIcon_->SetActive(option == UpgradeOption::LevelUp);
    rankUpIcon_->SetActive(option == UpgradeOption::RankUp);
}

void UpgradableCardView::ShowMaxIcon(bool isMaxed) { maxIcon_->SetActive(isMaxed); }

void UpgradableCardView::EnableButton(bool enabled) { Object().Require<Engine::Button>().SetEnabled(enabled); }

void UpgradableCardView::ShowBlueBadge(bool isNew) { blueBadge_->SetActive(isNew); }

void UpgradableCardView::PlayReveal(float delay, SFX sound, float time) {
    constexpr float FADEOUT_DURATION = 0.75f, REVEAL_FADE_OUT_DURATION = 0.5f;
    // A reveal that still runs is brought to its end before the holder gets another grey copy.
    KillAnimation();
    CardView& gray = PoolingManager::GetPooledObject(grayCard_, grayCardHolder_.Get());
    gray.Init(cardView_->GetCard(), CardView::ViewOption::Score);
    gray.SetGrey(true);
    gray.SetTakesTouches(false);
    auto& group = grayCardHolder_->Require<CanvasGroup>();
    // The last fade left the holder at 0, and the new copy would be invisible.
    group.SetAlpha(1);
    Sequence uncover;
    uncover.AppendPause(delay);
    uncover.Append(TweenHelper::FadeOut(group, 0, FADEOUT_DURATION));
    // No member keeps the grey copy, so this callback is what returns it to the pool.
    uncover.OnKill({&gray, [&gray] { PoolingManager::RecycleObject(&gray); }});

    auto& light = flash_->Require<CanvasGroup>();
    light.SetAlpha(0);
    Sequence flash;
    flash.AppendPause(delay);
    // The light stays at 0 during the delay, jumps to 1 and then fades, so that it flashes just as
    // the grey copy begins to go.
    flash.AppendCallback({&light, [&light] { light.SetAlpha(1); }});
    flash.Append(TweenHelper::FadeOut(light, 0, REVEAL_FADE_OUT_DURATION));
    tweens_ = {uncover, flash};
    // `time` is how much of the reveal has already passed. With a delay of 1, a time of 0.25
    // leaves 0.75 to wait, for the sound too, and a time of 1.2 starts 0.2 into the fades.
    for (const Engine::Tween& tween : tweens_) tween.GoTo(time);
    if (time > delay) return;  // it was heard before the card scrolled away
    sound_ = Engine::Tween::Call(delay - time, this, [sound] { Audio().PlaySfx(sound); });
}

void UpgradableCardView::KillAnimation() {
    sound_.Kill();
    // Complete jumps to the end state, with the card uncovered. The exchange empties tweens_
    // first, so the loop runs over a list of its own.
    for (const Engine::Tween& tween : std::exchange(tweens_, {})) tween.Complete();
}

void UpgradableCardView::ResetToPool() {
    PoolableObject::ResetToPool();
    sound_.Kill();
    // Kill stops the tweens where they are, unlike Complete. The flash could be left half lit, so
    // its alpha is set to 0 below.
    for (const Engine::Tween& tween : std::exchange(tweens_, {})) tween.Kill();
    flash_->Require<CanvasGroup>().SetAlpha(0);
    ShowBlueBadge(false);
    ShowUpgradeIcon(UpgradeOption::NoUpgrade);
    ShowMaxIcon(false);
    EnableButton(true);
    Clicked.Clear();
    cardView_->ResetCard();
    // ResetCard has just turned the card's touches on, and they would compete with the button.
    cardView_->SetTakesTouches(false);
}

void UpgradableCardView::Fields(Engine::FieldReader& f) {
    f("cardView", cardView_)("levelUpIcon", levelUpIcon_)("rankUpIcon", rankUpIcon_)("maxIcon", maxIcon_);
    f("blueBadge", blueBadge_)("flash", flash_)("grayCardHolder", grayCardHolder_)("grayCard", grayCard_);
}

}  // namespace Qarn
