/*
 * Runs the clan screen as a set of views chosen by the state in the player's record. ShowMenu
 * starts with the empty waiting view and a timeout; each record then reaches BuildSummary, which
 * picks a view, and SwitchView shows its panel. oldView_ tells what is open, and lastState_
 * whether a state is news.
 */
#include "screens/clans/ClansGameStateController.h"

#include <algorithm>

#include "clans/ClanAnalyticsUtil.h"
#include "clans/ClanConstants.h"
#include "clans/ClanManager.h"
#include "engine/ui/controls/Button.h"
#include "localization/LocalizationManager.h"
#include "network/AccountManager.h"
#include "save/PlayerSaveData.h"
#include "screens/clans/ClanPanel.h"
#include "shell/Game.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/panels/PanelsManager.h"

namespace Qarn {

ENGINE_COMPONENT(ClansGameStateController);

namespace {

using View = ClansGameStateController::View;

struct Panel {
    const char* name;
    // Compared as a range, so the order of the View enum matters: Notice covers JOIN_REQUEST_SENT
    // to BANNED, and a view inserted between them would show it too. NOTHING matches no panel.
    View first, last;  // the views that it shows
};
constexpr Panel Panels[] = {
    {"CreatePlayer", View::CREATE_PLAYER, View::CREATE_PLAYER},
    {"CreateClan", View::CREATE_CLAN, View::CREATE_CLAN},
    {"Info", View::INFO, View::INFO},
    {"List", View::LIST, View::LIST},
    {"Notice", View::JOIN_REQUEST_SENT, View::BANNED},
    {"Chat", View::CHAT, View::CHAT},
    {"MaterialRequest", View::MATERIAL_REQUEST, View::MATERIAL_REQUEST},
};

// What a state means for the player: the view that explains it, and what the player's log says.
struct Outcome {
    ClanPlayerState state;
    // NOTHING means that there is no notice to show, and BuildSummary acknowledges the state by
    // itself.
    View view;
    const char* logEntry;
};
constexpr Outcome Outcomes[] = {
    {ClanPlayerState::Pending, View::JOIN_REQUEST_SENT, nullptr},
    {ClanPlayerState::Cancelled, View::NOTHING, "ClanCancelled"},
    {ClanPlayerState::Rejected, View::REJECTED, "ClanApplicationRejected"},
    {ClanPlayerState::Accepted, View::ACCEPTED, "ClanApplicationAccepted"},
    {ClanPlayerState::Left, View::NOTHING, "ClanPlayerLeftClan"},
    {ClanPlayerState::Kicked, View::KICKED, "ClanKickedFromClan"},
    {ClanPlayerState::Disbanded, View::DISBANDED, "ClanPlayerDisbanded"},
    {ClanPlayerState::Banned, View::BANNED, "ClanBanned"},
};

}  // namespace

void ClansGameStateController::OnCreate() {
    if (!GameManager::Instance() || !GameManager::Instance()->ClanManager()) return;  // where all templates are shown
    Clans().ClanUpdated.Add(this, &ClansGameStateController::FixClanTitle);
    Clans().ClanPlayerUpdated.Add(this, &ClansGameStateController::BuildSummary);
    // The way back in the top panel leads out of the screen, whatever page is open.
    Part<Engine::Button>("ToChat").Clicked.Add(this, [this] { SwitchView(View::CHAT); });
}

void ClansGameStateController::ShowMenu() {
    MenuGameStateController::ShowMenu();
    Clans().SetPingInterval(ClanPingInterval::InClan);
    Clans().ForceUpdateOfClanInfo();
    // Makes the first state after opening count as new.
    lastState_ = ClanPlayerState::Undefined;
    // Has to come before the timeout is started, since SwitchView kills it.
    SwitchView(View::NOTHING);
    constexpr float Timeout = 45;  // seconds: on a slow network, the second answer may be the first to arrive
    timeout_ = Engine::Tween::Call(Timeout, this, &ClansGameStateController::ShowServerError);
    FixClanTitle();
    // A record from earlier may be known already. Its view then opens at once and ends the
    // timeout, which is why this comes after starting it.
    BuildSummary();
}

void ClansGameStateController::HideMenu() {
    // Also kills the timeout, so that no error pops up after the player has left.
    SwitchView(View::NOTHING);
    Clans().SetPingInterval(ClanPingInterval::InLobby);
    MenuGameStateController::HideMenu();
}

void ClansGameStateController::SwitchView(View view) {
    // Showing the same view again would switch its panel off and on and run its OnEnable anew.
    // NOTHING passes, so that opening and leaving the screen reset everything.
    if (view != View::NOTHING && view == oldView_) return;
    // Set before the error popup is closed, because the popup's callback leaves the screen while
    // this is still NOTHING.
    oldView_ = view;
    timeout_.Kill();
    if (serverError_ && view != View::NOTHING) serverError_->Close();  // the answer has come after all
    for (const Panel& panel : Panels) Part(panel.name).SetActive(false);
    for (const Panel& panel : Panels) {
        if (view >= panel.first && view <= panel.last) Part(panel.name).SetActive(true);
    }
    Part("Guard").SetActive(true);
    Part("Waiting").SetActive(view == View::NOTHING);
    Part("ToChat").SetActive(view == View::INFO || view == View::MATERIAL_REQUEST);
    Part("Me").SetActive(view == View::LIST || view == View::INFO);
}

void ClansGameStateController::BuildSummary() {
    const ClanPlayer* player = Clans().ClanPlayer();
    if (!Object().IsActive() || !player) return;  // the first answer comes soon
    const ClanPlayerState state = player->state;
    // Stores the state before any of the returns below, so a repeated answer with the same state
    // isn't new.
    const bool isNew = state != std::exchange(lastState_, state);
    if (!player->HasValidName() || state == ClanPlayerState::Undefined) return SwitchView(View::CREATE_PLAYER);
    if (state == ClanPlayerState::Dissociated) {
        // A player who is filling in the form for a new clan isn't sent back to the list by the
        // next answer.
        return oldView_ == View::CREATE_CLAN ? void() : SwitchView(View::LIST);
    }
    if (state == ClanPlayerState::Member || state == ClanPlayerState::Accepted) {
        ClanSaveData& save = PlayerSave().GetClanSaveData();
        // A timestamp of 0 marks a first join that hasn't been handled; it is replaced right
        // after.
        if (save.TimestampLastSeenMessage() == 0 && AccountManager::CanChangePlayerSave()) {
            ClanAnalyticsUtil::HandleFirstClanJoined();
            save.SetTimestampLastSeenMessage(Constants::Clans::NO_LAST_SEEN_MESSAGE);
        }
    }
    if (state == ClanPlayerState::Member) {
        // Members stay on the clan's pages, and on the notice of acceptance until they leave it.
        // From elsewhere, such as the form for a new clan, they go to the chat.
        const bool isInClan = oldView_ == View::INFO || oldView_ == View::CHAT || oldView_ == View::MATERIAL_REQUEST ||
                              oldView_ == View::ACCEPTED;
        return isInClan ? void() : SwitchView(View::CHAT);
    }
    const auto* outcome = std::ranges::find(Outcomes, state, &Outcome::state);
    if (outcome == std::end(Outcomes)) return;
    // The record comes with each answer, but this has happened once.
    if (isNew && outcome->logEntry) PlayerLogEntries::Add({.command = outcome->logEntry});
    if (outcome->view != View::NOTHING) return SwitchView(outcome->view);
    if (isNew) Acknowledge();
}

void ClansGameStateController::FixClanTitle() {
    // The title belongs to the shared top panel, and updates also arrive while another screen is
    // open.
    if (!Object().IsActive()) return;
    const Clan* clan = Clans().Clan();
    PanelsManager::Instance()->TopPanel().SetTitleText(
        clan ? clan->GetLocalNiceClanName() : LocalizationManager::Instance().Translate("UI_MENU_CLANS").text);
}

void ClansGameStateController::ShowServerError() {
    serverError_ =
        &UI::OpenTextMessagePopup(UI::TextMessageConfig{{"APP_UI_NETWORK_ERROR_TITLE"}, {"APP_UI_NETWORK_ERROR_TEXT"}});
    serverError_->SetCloseFinished({this, [this] {
                                        // Leaves the screen if there is still no answer. If
                                        // SwitchView closed the popup because one came, a view is
                                        // open and the player stays.
                                        if (oldView_ == View::NOTHING && Object().IsActive())
                                            GameManager::Instance()->Back();
                                    }});
}

void ClansGameStateController::Acknowledge() {
    GameManager::Instance()
        ->ApiServer()
        ->ClanPlayerAcknowledge()
        .Then([] { Clans().ForceUpdateOfClanInfo(); })
        .Catch([](std::exception_ptr) {});
}

}  // namespace Qarn
