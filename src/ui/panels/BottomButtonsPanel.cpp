/*
 * Shows the row of buttons that lead to other screens and keeps their signs up to date. Events
 * redraw the buttons only while the panel is active; Show redraws them all, so changes that came
 * in between aren't lost. The panel also follows the player from screen to screen, to mark those
 * they leave as introduced.
 */
#include "ui/panels/BottomButtonsPanel.h"

#include <algorithm>

#include "cards/CardEvents.h"
#include "cards/ChestEvents.h"
#include "clans/ClanEvents.h"
#include "engine/scene/SceneObject.h"
#include "map/MapEvents.h"
#include "network/AccountEvents.h"
#include "network/AccountManager.h"
#include "notifications/BadgeUtils.h"
#include "quests/QuestEvents.h"
#include "shell/GameManager.h"
#include "shell/GameState.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "shop/ShopEvents.h"
#include "ui/panels/MenuBottomButton.h"

namespace Qarn {

ENGINE_COMPONENT(BottomButtonsPanel);

// When the number on a button may have changed, or what an upgrade needs.
static constexpr std::string_view BadgeEvents[] = {
    ShopOffersBadgeCountChangedEvent::Name,  QuestCountChangedEvent::Name,
    MissionsBadgeCountUpdated::Name,         ClanCountChangedEvent::Name,
    ScavengeBadgeCountChangedEvent::Name,    ChestCountChangedEvent::Name,
    SpecialOffersSaveDataChangedEvent::Name, GoldUpdatedEvent::Name,
    MaterialAmountChangedEvent::Name,        CardCountChangedEvent::Name,
    EventSchedulesChangedEvent::Name,
};

void BottomButtonsPanel::OnCreate() {
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    for (const std::string_view event : BadgeEvents) {
        // Subscribes by name and ignores the event's contents: whichever event comes, all buttons
        // are counted anew.
        evtSlot_.SubscribeOn(event, {this, [this](const auto&) {
                                         if (!Object().IsActive()) return;  // Show draws them
                                         for (MenuBottomButton* button : Buttons()) Redraw(*button);
                                     }});
    }
    evtSlot_.SubscribeOn(this, &BottomButtonsPanel::HandleTransitionStarted);
}

// Players know a screen when they leave it: until then, the guide explains it.
void BottomButtonsPanel::HandleTransitionStarted(const TransitionStartedEvent& event) {
    // Here screen_ still names the screen that is being left, so this has to come before the new
    // one is stored. Nothing is marked while the save mustn't be changed.
    if (AccountManager::CanChangePlayerSave()) BadgeUtils::MarkIntroduced(screen_);
    screen_ = event.State()->StateId();
}

void BottomButtonsPanel::Show(bool animate) {
    // A pending hide would otherwise switch the panel off again after it has been shown.
    delayedHideTween_.Kill();
    Object().SetActive(true);
    for (MenuBottomButton* button : Buttons()) {
        Redraw(*button);
        button->Show(animate);
    }
}

void BottomButtonsPanel::Hide(bool animate) {
    float duration = 0;
    // The buttons slide for different times, and the panel must stay active for the slowest: with
    // 0.15, 0.2 and 0.24 seconds, it goes off after 0.24.
    for (MenuBottomButton* button : Buttons()) duration = std::max(duration, button->Hide(animate));
    // Done for an immediate hide as well, so that no earlier timer is left to fire later.
    delayedHideTween_.Kill();
    if (!animate) return Object().SetActive(false);
    delayedHideTween_ = Engine::Tween::Call(duration, this, [this] { Object().SetActive(false); });
}

void BottomButtonsPanel::Redraw(MenuBottomButton& button) const {
    const bool isOpen = GameManager::Instance()->CanEnterState(button.Screen());
    button.Object().SetActive(isOpen);
    if (!isOpen) return;
    // Only the button of the cards can get the upgrade sign; for the others, the check for
    // upgrades isn't even made.
    button.DrawSign(BadgeUtils::GetBadgeCount(button.Screen()),
                    button.Screen() == GameStateId::Cards && BadgeUtils::CanUpgradeCard());
}

Engine::SceneObject* BottomButtonsPanel::ButtonOf(GameStateId screen) const {
    for (const MenuBottomButton* button : Buttons()) {
        if (button->Screen() == screen && button->Object().IsActive()) return &button->Object();
    }
    return nullptr;
}

// The search has to include inactive buttons: Redraw switches off those whose screens are closed,
// and must find them again once the screens open.
std::vector<MenuBottomButton*> BottomButtonsPanel::Buttons() const {
    return Object().GetAllInChildren<MenuBottomButton>(Engine::Search::All);
}

}  // namespace Qarn
