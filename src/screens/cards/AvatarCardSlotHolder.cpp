#include "screens/cards/AvatarCardSlotHolder.h"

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
    Object().Require<Engine::Button>().Clicked.Add(this, [this] { CardOrSlotClicked(); });
    Face().Clicked.Add(this, [this](CardView&) { CardOrSlotClicked(); });
    Face().LongPressed.Add(
        this, [](CardView& face) { OpenCardDetailTooltip(face.GetCard(), face.Object().GetRectTransform()); });
}

void AvatarCardSlotHolder::Init(const Card* card, int fittingCards, const char* slotNameKey) {
    Face().Object().SetActive(card);
    if (card) Face().Init(*card, CardView::ViewOption::Score);
    Part<Engine::Label>("Name").SetKey({card               ? card->CardDescriptor().base.title
                                        : fittingCards > 0 ? "UI_AVATARVIEW_CARD_NONE"
                                                           : slotNameKey});
    Part("Plus").SetActive(!card && fittingCards > 0);
    Part<UI::RedBadge>("Count").Draw(fittingCards);
}

void AvatarCardSlotHolder::SetGlow(bool on) { Part("Chosen").SetActive(on); }

}  // namespace Qarn
