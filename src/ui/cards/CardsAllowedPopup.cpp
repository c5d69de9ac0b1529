/*
 * Puts a CardPoolDisplay into a popup. Init hands it the pool and then fits the window to the
 * grid. While the popup lives, an upgrade event makes the display redraw itself from the pool it
 * has stored.
 */
#include "ui/cards/CardsAllowedPopup.h"

#include <utility>

#include "cards/CardEvents.h"
#include "shell/GlobalNotifier.h"
#include "ui/PopupManager.h"
#include "ui/cards/CardPoolDisplay.h"
#include "ui/kit/FitWindow.h"

namespace Qarn {

ENGINE_COMPONENT(CardsAllowedPopup);

void CardsAllowedPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    // The member is built without a notifier, so it gets one here before it subscribes.
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(CardUpgradedEvent::Name, {&Part<CardPoolDisplay>("Cards"), &CardPoolDisplay::Redraw});
}

void CardsAllowedPopup::Init(std::vector<FuseEvolveCardIdent> pool) {
    Part<CardPoolDisplay>("Cards").InitWithPool(std::move(pool));
    FitWindowToGrid(Object(), "Cards", 4, 2);
}

void CardsAllowedPopup::HandlePopupOpened() {
    CustomClosablePopup::HandlePopupOpened();
    GlobalNotifier::Instance().TriggerAndReport(CardPoolPopupShownEvent());
}

CardsAllowedPopup& OpenCardsAllowedPopup(std::vector<FuseEvolveCardIdent> pool) {
    return UI::OpenPopup<CardsAllowedPopup>(std::move(pool));
}

}  // namespace Qarn
