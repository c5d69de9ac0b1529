/*
 * Draws one equipment slot as a card, a name and a count, and passes taps on to the screen.
 * OnCreate joins the two tap targets into CardOrSlotClicked; Init can then be called again
 * whenever the equipment changes.
 */
#include "screens/cards/AvatarCardSlotHolder.h"

#include "cards/CardUtils.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "ui/cards/CardView.h"
#include "ui/cards/details/CardDetailTooltip.h"
#include "ui/kit/RedBadge.h"

namespace Qarn {

ENGINE_COMPONENT(AvatarCardSlotHolder);

CardView& AvatarCardSlotHolder::Face() const { return Part<CardView>("Card"); }

void AvatarCardSlotHolder::OnCreate() {
    auto& button = Object().Require<Engine::Button>();
    button.Clicked.Add(this, [this] { CardOrSlotClicked(); });
    // A tap on the card goes through the button, so both raise the event by the same path.
    Face().Clicked.Add(this, [&button](CardView&) { button.Tap(); });
    Face().LongPressed.Add(
        this, [](CardView& face) { OpenCardDetailTooltip(face.GetCard(), face.Object().GetRectTransform()); });
}

void AvatarCardSlotHolder::Init(const Card* card, int fittingCards, const char* slotNameKey) {
    Face().Object().SetActive(card);
    if (card) Face().Init(*card, CardView::ViewOption::Score);
    auto& name = Part<Engine::Label>("Name");
    // Without a card, a count of 2 gives the "none" text and a count of 0 the slot's own name.
    name.SetKey({card               ? card->CardDescriptor().base.title
                 : fittingCards > 0 ? "UI_AVATARVIEW_CARD_NONE"
                                    : slotNameKey});
    name.SetColor(CardUtils::GetRarityColor(card ? card->CardDescriptor().rarity : CardRarity::UNDEFINED));
    Part("Plus").SetActive(!card && fittingCards > 0);
    Part<UI::RedBadge>("Count").Draw(fittingCards);
}

void AvatarCardSlotHolder::SetGlow(bool on) { Part("Chosen").SetActive(on); }

}  // namespace Qarn
