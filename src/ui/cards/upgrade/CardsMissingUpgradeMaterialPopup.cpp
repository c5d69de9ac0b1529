/*
 * Fills a popup with the cards that lack one material: at most MAX_CARDS of them as views in a
 * grid, and a label with the number of the rest. The window is sized last, because the number of
 * views decides how high it has to be.
 */
#include "ui/cards/upgrade/CardsMissingUpgradeMaterialPopup.h"

#include <algorithm>

#include "cards/Card.h"
#include "cards/rewards/RewardItem.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/layout/RectTransform.h"
#include "ui/PopupManager.h"
#include "ui/cards/PoolCardView.h"
#include "ui/kit/FitWindow.h"

namespace Qarn {

ENGINE_COMPONENT(CardsMissingUpgradeMaterialPopup);

void CardsMissingUpgradeMaterialPopup::Init(MaterialId material, const std::vector<const Card*>& cards) {
    Part<Engine::Label>("Title").SetKey({RewardItem{RewardItemType::MATERIAL, 1, material}.NameKey()});
    const int count = static_cast<int>(cards.size());
    for (int i = 0; i < std::min(count, MAX_CARDS); ++i) {
        Instantiate(Engine::Template::Require("ui/PoolCard"), &Part("Cards"))
            .Require<PoolCardView>()
            .Draw(*cards[i], true);
    }
    // 4 columns by 2 rows hold exactly the 8 of MAX_CARDS, so these numbers have to change
    // together.
    FitWindowToGrid(Object(), "Cards", 4, 2);
    constexpr int FewCards = 2;
    constexpr float WidthForFew = 1200;
    auto& window = Part("Window").GetRectTransform();
    // Replaces only the width; the height that FitWindowToGrid has just set is kept.
    if (count <= FewCards) window.SetSize({WidthForFew, window.Size().y});
    Part("More").SetActive(count > MAX_CARDS);
    // With 11 cards this says 3. With 8 or fewer the number would be zero or negative, but the
    // label is hidden then.
    Part<Engine::Label>("More").SetKey({"UI_CARDUPGRADELAYER_MORE_CARDS"}, {count - MAX_CARDS});
}

CardsMissingUpgradeMaterialPopup& OpenCardsMissingUpgradeMaterialPopup(MaterialId material,
                                                                       const std::vector<const Card*>& cards) {
    return UI::OpenPopup<CardsMissingUpgradeMaterialPopup>(material, cards);
}

}  // namespace Qarn
