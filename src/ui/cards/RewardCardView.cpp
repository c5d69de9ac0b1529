/*
 * Shows a won card and brings in its ribbon and note with tweens. The ribbon's text and
 * SetEquippedText only prepare what is shown, so they have to come before ShowBanners, which reads
 * them both.
 */
#include "ui/cards/RewardCardView.h"

#include "cards/Card.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "shell/utils/TweenHelper.h"
#include "ui/cards/CardView.h"

namespace Qarn {

using Engine::Sequence;

ENGINE_COMPONENT(RewardCardView);

void RewardCardView::OnCreate() {
    // The click is passed on with this view as its argument, so listeners needn't know the inner
    // CardView.
    cardView_->Clicked.Add(this, [this](CardView&) { Clicked(*this); });
}

void RewardCardView::Draw(const Card& card) { cardView_->Init(card, CardView::ViewOption::Reward); }

void RewardCardView::SetNewCardBadge() { ribbonText_->SetKey({"UI_BATTLEREWARDDISPLAYLAYER_NEW_CARD"}); }
void RewardCardView::SetCountBadge(std::int32_t count) { ribbonText_->SetKey({"UI_SCOUTREPORT_UNIT_COUNT"}, {count}); }
void RewardCardView::SetDuplicateBadge() { ribbonText_->SetKey({"UI_BATTLEREWARDDISPLAYLAYER_DUPLICATE"}); }

void RewardCardView::SetBonusBadge(const Card& card) { ribbonText_->SetKey({"CARD_DUP_BONUS_LEVEL_X"}, {card.Dups()}); }

void RewardCardView::ShowBanners() {
    constexpr float DUPLICATE_DELAY = 0.5f, EQUIPPED_TEXT_DURATION = 1.5f;
    // An empty text means that no badge was chosen. Then the note about the equipment isn't shown
    // either.
    if (ribbonText_->Text().empty()) return;
    // An earlier run is stopped first, so that two tweens don't work on the same group. An alpha
    // of 0 then hides the ribbon until its delay is over.
    badgeSequence_.Kill();
    badgeGroup_->SetAlpha(0);
    badgeSequence_ = TweenHelper::ScaleFadeIn(*badgeGroup_, DUPLICATE_DELAY);
    if (!isEquipped_) return;
    equippedSequence_.Kill();
    equippedTextGroup_->SetAlpha(0);
    Sequence equipped;
    // The note waits 0.5 like the ribbon, so both appear together. It then stays for 1.5 before it
    // fades out, while the ribbon remains.
    equipped.AppendPause(DUPLICATE_DELAY);
    equipped.Append(TweenHelper::ScaleFadeIn(*equippedTextGroup_));
    equipped.AppendPause(EQUIPPED_TEXT_DURATION);
    equipped.Append(TweenHelper::ScaleFadeOut(*equippedTextGroup_));
    equippedSequence_ = equipped;
}

void RewardCardView::Fields(Engine::FieldReader& f) {
    f("cardView", cardView_)("badgeGroup", badgeGroup_)("equippedTextGroup", equippedTextGroup_);
    f("ribbonText", ribbonText_);
}

}  // namespace Qarn
