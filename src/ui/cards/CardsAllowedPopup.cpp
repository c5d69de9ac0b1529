#include "ui/cards/CardsAllowedPopup.h"

#include <utility>

#include "cards/CardEvents.h"
#include "engine/ui/layout/RectTransform.h"
#include "shell/GlobalNotifier.h"
#include "ui/PopupManager.h"
#include "ui/cards/CardPoolDisplay.h"

namespace Qarn {

ENGINE_COMPONENT(CardsAllowedPopup);

void CardsAllowedPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(CardUpgradedEvent::Name, {&Part<CardPoolDisplay>("Cards"), &CardPoolDisplay::Redraw});
}

void CardsAllowedPopup::Init(std::vector<FuseEvolveCardIdent> pool) {
    constexpr std::size_t Columns = 4;
    constexpr float HeightForOneRow = 760;
    auto& cards = Part<CardPoolDisplay>("Cards");
    cards.InitWithPool(std::move(pool));
    auto& window = PartObject("Window").GetRectTransform();
    if (cards.Object().Children().size() <= Columns) window.SetSize({window.Size().x, HeightForOneRow});
}

void CardsAllowedPopup::HandlePopupOpened() {
    CustomClosablePopup::HandlePopupOpened();
    GlobalNotifier::Instance().TriggerAndReport(CardPoolPopupShownEvent());
}

CardsAllowedPopup& OpenCardsAllowedPopup(std::vector<FuseEvolveCardIdent> pool) {
    auto& popup = UI::PopupManager::Instance()->CreatePopup<CardsAllowedPopup>(UI::PopupType::CardsAllowedPopup);
    popup.Init(std::move(pool));
    popup.Open();
    return popup;
}

}  // namespace Qarn
