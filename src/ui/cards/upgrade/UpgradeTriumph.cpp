/*
 * Plays the celebration of an upgrade. Play stores both cards, shows the old one and starts an
 * animation. The animation calls CountUp, which swaps in the new card and lets the score run up,
 * and Finish, which hides the object and raises Finished. A tap can bring Finish forward. Play has
 * to come before CountUp, which reads the stored cards without a test.
 */
#include "ui/cards/upgrade/UpgradeTriumph.h"

#include "audio/AudioManager.h"
#include "engine/base/Numbers.h"
#include "engine/clips/Animator.h"
#include "engine/input/Gestures.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "shell/Game.h"
#include "ui/cards/CardFigure.h"
#include "ui/cards/CardView.h"

namespace Qarn {

using Engine::Label, Engine::Tween;

ENGINE_COMPONENT(UpgradeTriumph);

void UpgradeTriumph::OnCreate() {
    Object().Require<Engine::TapGesture>().Tapped.Add(this, [this](Engine::Gesture&) {
        constexpr float DoubleTap = 0.5f;  // the second tap on the button that pays isn't meant for this
        if (time_ > DoubleTap) Finish();
    });
}

void UpgradeTriumph::Play(const Card& before, const Card& after) {
    before_ = before;
    after_ = after;
    time_ = 0;
    Object().SetActive(true);
    const bool isNewRank = after.Rank() > before.Rank();
    Part<Label>("Title").SetKey({isNewRank ? "UI_GENERIC_RANK" : "UI_GENERIC_LEVEL"},
                                {isNewRank ? after.Rank() : after.Level()});
    const bool hasFigure = Show(before);
    // From rank 2 to 3, a card with a figure plays "Tower" and one without plays "Rank". If the
    // rank stays the same, it is "Level" in both cases.
    Object().Require<Engine::Animator>().Play(!isNewRank ? "Level" : hasFigure ? "Tower" : "Rank");
}

bool UpgradeTriumph::Show(const Card& card) const {
    Part<CardView>("Face").Init(card, CardView::ViewOption::Score);
    Part<Label>("Result/Score").SetText(FormatUtils::FormatNumber(card.Score()));
    return Part<CardFigure>("Figure").Show(card);
}

void UpgradeTriumph::CountUp() {
    Audio().PlaySfx(SFX::UPGRADE_COMPLETE);
    Show(*after_);
    auto& label = Part<Label>("Result/Score");
    const auto begin = static_cast<float>(before_->Score()), end = static_cast<float>(after_->Score());
    // Show has already written the final score, and the tween overwrites it, starting at the old
    // one. It is kept in a member so that Finish and OnDisable can stop it.
    counting_ =
        Tween::To([begin] { return begin; },
                  [&label](float score) { label.SetText(FormatUtils::FormatNumber(Engine::ToInt(score))); }, end, 1)
            .SetTarget(label)
            .SetEase(Engine::Ease::OutQuart);
}

void UpgradeTriumph::Finish() {
    counting_.Kill();
    Object().SetActive(false);
    // Raised last, so that listeners find the object already hidden and may call Play again.
    Finished();
}

void UpgradeTriumph::Fields(Engine::FieldReader& f) {
    f.Operation("CountUp", &UpgradeTriumph::CountUp);
    f.Operation("Finish", &UpgradeTriumph::Finish);
}

}  // namespace Qarn
