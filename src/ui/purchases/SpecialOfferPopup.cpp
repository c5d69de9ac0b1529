/*
 * Shows a tile for each given slot that still has an offer, and hides tiles as their offers are
 * removed. The tiles sell by themselves, so the popup learns that an offer is gone only from the
 * removal event. Once no tile is active any more, it closes itself.
 */
#include "ui/purchases/SpecialOfferPopup.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/ui/layout/RectTransform.h"
#include "shell/GlobalNotifier.h"
#include "shop/ShopEvents.h"
#include "shop/offers/ShopOffer.h"
#include "ui/PopupManager.h"
#include "ui/purchases/ShopOfferItemView.h"

namespace Qarn {

ENGINE_COMPONENT(SpecialOfferPopup);

void SpecialOfferPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(this, &SpecialOfferPopup::HandleSpecialOfferRemoved);
}

void SpecialOfferPopup::Init(const std::vector<SpecialOfferSlot>& slots) {
    const Engine::TemplateOf<ShopOfferItemView> tile(Engine::Template::Require("ui/ShopOffer"));
    for (const SpecialOfferSlot slot : slots) {
        // An offer may be over by now. Its slot then gives no value and gets no tile.
        if (const auto offer = ShopOffer::Of(slot)) Instantiate(tile, &Part("Offers")).Init(*offer);
    }
    constexpr float WidthForOne = 1260;
    auto& window = Part("Window").GetRectTransform();
    // Only the width changes; the height stays that of the template.
    if (slots.size() == 1) window.SetSize({WidthForOne, window.Size().y});
}

void SpecialOfferPopup::HandleSpecialOfferRemoved(const SpecialOfferRemovedEvent& event) {
    const auto tiles = Part("Offers").GetAllInChildren<ShopOfferItemView>();
    for (const ShopOfferItemView* tile : tiles) {
        // The tile is hidden, not destroyed, so the pointers in `tiles` stay usable for the check
        // below.
        if (tile->Offer().slot == event.Slot()) tile->Object().SetActive(false);
    }
    // With two tiles, the first removal leaves one active and the popup open; the second closes
    // it.
    if (std::ranges::none_of(tiles, [](const auto* tile) { return tile->Object().IsActiveSelf(); })) Close();
}

SpecialOfferPopup& OpenSpecialOfferPopup(const std::vector<SpecialOfferSlot>& slots) {
    return UI::OpenPopup<SpecialOfferPopup>(slots);
}

}  // namespace Qarn
