/*
 * Draws a pool card through the UpgradableCardView on the same object, and opens the card's
 * details on a tap. The Draw that was called last decides through isUnranked_ whether a tap does
 * anything.
 */
#include "ui/cards/PoolCardView.h"

#include "engine/scene/SceneObject.h"
#include "ui/cards/UpgradableCardView.h"
#include "ui/cards/details/CardDetailPopup.h"

namespace Qarn {

ENGINE_COMPONENT(PoolCardView);

UpgradableCardView& PoolCardView::View() const { return Object().Require<UpgradableCardView>(); }

void PoolCardView::OnCreate() {
    View().Clicked.Add(this, [this](UpgradableCardView& view) {
        // After a Draw from a base descriptor the CardView holds no card, and GetCard would throw.
        if (!isUnranked_)
            OpenCardDetailPopup(view.GetCardView().GetCard(),
                                {.showUpgradeIcons = true, .showGoToUpgradeButton = true});
    });
}

void PoolCardView::Draw(const Card& card, bool hasCard) {
    isUnranked_ = false;
    View().GetCardView().Init(card, CardView::ViewOption::Score);
    View().GetCardView().SetGrey(!hasCard);
    if (hasCard) View().DrawUpgradeIcon();
}

void PoolCardView::Draw(const FuseEvolveCardBaseDescriptor& base) {
    isUnranked_ = true;
    View().GetCardView().Init(base);
}

}  // namespace Qarn
