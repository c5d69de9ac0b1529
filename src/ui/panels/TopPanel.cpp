/*
 * Fits the bar at the upper edge to one screen at a time. Show sets the buttons, title and bars
 * from a config and slides the panel in, so finer changes such as ShowBars, ShowTitleIcon and
 * SetTitleText have to come after it. While the panel lives, events from GlobalNotifier redraw the
 * badges and the VIP bar. Hide drops the back action, thaws the bars and slides the panel out
 * before its object is switched off.
 */
#include "ui/panels/TopPanel.h"

#include <algorithm>

#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "inbox/InboxManager.h"
#include "network/AccountEvents.h"
#include "notifications/BadgeUtils.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/ResourceEvents.h"
#include "shop/ShopEvents.h"
#include "shop/VipManager.h"
#include "ui/PopupManager.h"
#include "ui/bars/CurrencyBar.h"
#include "ui/bars/LevelBars.h"
#include "ui/kit/RedBadge.h"

namespace Qarn {

using Engine::RectTransform, Engine::SceneObject, Engine::Tween;

ENGINE_COMPONENT(TopPanel);

namespace {

// The buttons that open a popup.
constexpr struct {
    // The part of this name needs a RedBadge below it, since DrawBadges looks one up for each
    // button that is shown.
    const char* name;
    const char* popup;
    // The flag of the config that asks for this button. It lets Show treat all the buttons in one
    // loop.
    bool TopPanelConfig::* isWanted;
    std::int32_t (*countBadge)();
} PopupButtons[] = {
    {"Attendance", "AttendanceRewardsPopup", &TopPanelConfig::hasAttendanceRewardsButton,
     &BadgeUtils::GetCalendarBadgeCount},
    {"Inbox", "InboxPopup", &TopPanelConfig::hasInboxButton, &BadgeUtils::GetInboxBadgeCount},
    {"Settings", "SettingsPopup", &TopPanelConfig::hasSettingsButton, &BadgeUtils::GetAccountBadgeCount},
};

// When the number on a button may have changed.
constexpr std::string_view BadgeEvents[] = {
    InboxMessagesModifiedEvent::Name,        LoginIncentiveReceivedEvent::Name,
    AttendanceRewardClaimedEvent::Name,      AttendanceRewardDayInTheMonthChangedEvent::Name,
    AttendanceRewardMonthChangedEvent::Name,
};

}  // namespace

void TopPanel::OnCreate() {
    Part<Engine::Button>("Back").Clicked.Add(this, &TopPanel::ExecuteBackButtonAction);
    for (const auto& button : PopupButtons) {
        Part<Engine::Button>(button.name).Clicked.Add(this, [popup = button.popup] { UI::OpenPopup(popup); });
    }
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(VipUpdatedEvent::Name, {this, &TopPanel::ShowVip});
    for (const std::string_view event : BadgeEvents) evtSlot_.SubscribeOn(event, {this, &TopPanel::DrawBadges});
}

void TopPanel::Show(const TopPanelConfig& config, bool animate) {
    SetBackButtonVisibility(config.hasBackButton);
    Part("Place").SetActive(!config.title.name.empty());
    Part<Engine::Label>("Title").SetKey(config.title);
    // Takes away the picture of the last screen. ShowTitleIcon brings a new one.
    Part("Place/Icon").SetActive(false);
    bool hasButtons = false;
    for (const auto& button : PopupButtons) {
        // With only hasInboxButton set, Attendance and Settings go off, Inbox goes on, and
        // hasButtons ends up true, so that "Buttons" is shown.
        Part(button.name).SetActive(config.*button.isWanted);
        hasButtons |= config.*button.isWanted;
    }
    Part("Buttons").SetActive(hasButtons);
    // Has to follow the loop above, because DrawBadges skips the buttons that are switched off.
    DrawBadges();
    Part("Resources").SetActive(config.hasResourceBars);
    ShowBars();
    Part("Player").SetActive(config.hasPlayerBars);
    ShowVip();
    // Hide has made it deaf to taps.
    Part<Engine::Button>("Back").SetInteractable(true);
    Object().SetActive(true);
    Slide(0, animate);
}

void TopPanel::SetTitleText(std::string title) { Part<Engine::Label>("Title").SetText(std::move(title)); }

void TopPanel::ShowTitleIcon(const std::string& sprite) {
    const auto icon = Engine::Sprite::Find(sprite);
    Part<Engine::Image>("Place/Icon").SetSprite(icon);
    // A sprite that isn't found hides the picture.
    Part("Place/Icon").SetActive(bool(icon));
}

void TopPanel::ShowBars(const std::vector<CurrencyType>& currencies) {
    // Search::All takes in the hidden bars, too. Otherwise a bar that was switched off once
    // couldn't come back.
    for (CurrencyBar* bar : Object().GetAllInChildren<CurrencyBar>(Engine::Search::All)) {
        bar->Object().SetActive(std::ranges::find(currencies, bar->Currency()) != currencies.end());
    }
}

void TopPanel::Hide(bool animate) {
    OverrideBackButtonAction({});
    DrawBackButtonAttentionGrabber(false);
    ThawResourceBars();
    Part<Engine::Button>("Back").SetInteractable(false);  // a second tap would leave the next screen, too
    Slide(Object().GetRectTransform().Size().y, animate);
    // Has to come after Slide, which replaces the tween. The object stays active until the panel
    // is out of sight; without animation, the next line switches it off at once.
    inOutTween_.OnComplete({this, [this] { Object().SetActive(false); }});
    if (!animate) Object().SetActive(false);
}

// Moves the panel to y: 0 is its place on the screen, its own height is the hidden one. A panel
// 120 high slides between 0 and 120. The last tween is killed first, so that a Show soon after a
// Hide doesn't leave two of them pulling at the panel.
void TopPanel::Slide(float y, bool animate) {
    inOutTween_.Kill();
    RectTransform& rect = Object().GetRectTransform();
    if (!animate) return rect.SetAnchoredPosition({0, y});
    inOutTween_ = Tween::AxisTo<1>(rect, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, y,
                                   SLIDE_DURATION);
}

// The bar is only for players who have VIP points. The shop tells the others what these are.
void TopPanel::ShowVip() { Part("Vip").SetActive(VipManager::VipPoints() > 0); }

void TopPanel::DrawBadges() {
    // Without a save there is nothing to count, and the badges stay as they are.
    if (!GameManager::PlayerSave()) return;
    for (const auto& button : PopupButtons) {
        SceneObject& object = Part(button.name);
        if (!object.IsActiveSelf()) continue;
        object.GetInChildren<UI::RedBadge>(Engine::Search::All)->Draw(button.countBadge());
    }
    // News and gifts are red, what comes every day is yellow.
    const bool isImportant = InboxManager::HasUnreadImportantMessage();
    Part<Engine::Image>("Inbox/Badge").SetSprite(Engine::Sprite::Find(isImportant ? "ui/badge_red" : "ui/badge_gold"));
}

// An action that was set runs even while the button is hidden. Only the default way back needs the
// button to be shown.
void TopPanel::ExecuteBackButtonAction() {
    if (backButtonAction_.CanCall()) return backButtonAction_();
    if (Part("Back").IsActiveSelf()) GameManager::Instance()->Back();
}

void TopPanel::SetBackButtonVisibility(bool isVisible) { Part("Back").SetActive(isVisible); }

void TopPanel::DrawBackButtonAttentionGrabber(bool isShown) { Part("Back/Badge").SetActive(isShown); }

void TopPanel::FreezeResourceBars() {
    // A thaw that still waits would end this freeze early: after ThawResourceBarsAfter(2), a
    // freeze one second later has to outlast the second that is left.
    thaw_.Kill();
    SetFrozen(true);
}

void TopPanel::ThawResourceBarsAfter(float seconds) {
    // A new call starts the wait afresh instead of adding a second one.
    thaw_.Kill();
    thaw_ = Tween::Call(seconds, this, &TopPanel::ThawResourceBars);
}

void TopPanel::SetFrozen(bool isFrozen) {
    // Hidden bars are included, so that one which ShowBars brings back later is in the same state
    // as the others.
    for (PlayerBar* bar : Object().GetAllInChildren<PlayerBar>(Engine::Search::All)) bar->SetFrozen(isFrozen);
}

SceneObject* TopPanel::BarOf(CurrencyType currency) const {
    // Searches without Search::All, so that a hidden bar isn't found and the caller gets null.
    for (const CurrencyBar* bar : Object().GetAllInChildren<CurrencyBar>()) {
        if (bar->Currency() == currency) return &bar->Object();
    }
    return nullptr;
}

SceneObject* TopPanel::ExperienceBar() const {
    const auto* bar = Object().GetInChildren<Qarn::ExperienceBar>();
    return bar ? &bar->Object() : nullptr;
}

}  // namespace Qarn
