#include "ui/messages/ErrorHandlerManager.h"

#include <algorithm>

#include "analytics/AnalyticsManager.h"
#include "clans/ClanError.h"
#include "clans/ClanManager.h"
#include "network/AccountManager.h"
#include "network/PingManager.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "ui/messages/FinalPopups.h"
#include "ui/messages/NetworkErrorPopup.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

ErrorHandlerManager::ErrorHandlerManager(GameManager& game) : game_(game), evtSlot_(GlobalNotifier::Instance()) {
    game.ApiServer()->NetworkRequestFailed.Add(this, &ErrorHandlerManager::HandleRequestFailed);
    game.ApiServer()->NetworkRequestSucceeded.Add(this, &ErrorHandlerManager::HandleRequestSucceeded);
    evtSlot_.SubscribeOn(this, &ErrorHandlerManager::HandleSceneLoaded);
}

// A popup stays with its screen. When the player has gone on from there, it has to come again.
template <class Popup>
static bool IsOpen(Engine::Ref<Popup>& popup) {
    if (popup && !popup->Object().IsActive()) {
        popup->CloseInstantly();
        popup = nullptr;
    }
    return static_cast<bool>(popup);
}

static void Close(Engine::Ref<NetworkErrorPopup>& popup) {
    if (popup) popup->OkCanContinue();
    popup = nullptr;
}

bool ErrorHandlerManager::IsPopupOpen() { return IsOpen(pingPopup_) || IsOpen(savePopup_); }

bool ErrorHandlerManager::MayOpenFinalPopup() {
    if (IsOpen(finalPopup_)) return false;
    CloseNetworkErrors();  // they could be in front
    return true;
}

void ErrorHandlerManager::CloseNetworkErrors() {
    Close(pingPopup_);
    Close(savePopup_);
}

void ErrorHandlerManager::UpgradeClient() {
    game_.PingManager()->CleanUp();
    if (MayOpenFinalPopup()) finalPopup_ = &OpenUpgradeClientPopup();
}

void ErrorHandlerManager::ServerMaintenance() {
    game_.PingManager()->CleanUp();
    if (MayOpenFinalPopup()) finalPopup_ = &OpenServerMaintenancePopup();
}

bool ErrorHandlerManager::HandleFinalFailure(NetworkFailureCode code) {
    switch (code) {
        case NetworkFailureCode::OldSession:
            if (!MayOpenFinalPopup()) return true;
            game_.AnalyticsManager()->SendEvent("multiple_login_detected", ProviderId::AnalyticsSdk);
            finalPopup_ = &OpenExpiredSessionPopup();
            return true;
        case NetworkFailureCode::ClientTooNew:
            ServerMaintenance();
            return true;
        case NetworkFailureCode::OldClient:
            UpgradeClient();
            return true;
        default:
            return false;
    }
}

// Requests to the clan server that the player hasn't asked for. So their failures need no answer.
static constexpr NetworkRequestType SentByItself[] = {
    NetworkRequestType::ClanSummary,
    NetworkRequestType::ClanQuests,
    NetworkRequestType::ClanPollPlayers,
    NetworkRequestType::ClanPollSettings,
    NetworkRequestType::ClanPollMessages,
    NetworkRequestType::ClanPollResourceRequests,
    NetworkRequestType::ClanPollResourceDonationsForRequest,
    NetworkRequestType::ClanPollResourceDonationsOfWeek,
    NetworkRequestType::ClanSendCardBrag,
};

// Those that the player has asked for by a touch, and whose screens stay as they are without an answer.
static constexpr NetworkRequestType AskedForByTouch[] = {
    NetworkRequestType::ClanCreate,
    NetworkRequestType::ClanUpdate,
    NetworkRequestType::ClanFind,
    NetworkRequestType::ClanJoin,
    NetworkRequestType::ClanLeave,
    NetworkRequestType::ClanKickPlayer,
    NetworkRequestType::ClanAcceptPlayer,
    NetworkRequestType::ClanRejectPlayer,
    NetworkRequestType::ClanPromoteOrDemote,
    NetworkRequestType::ClanSendMessage,
    NetworkRequestType::ClanRequestResource,
    NetworkRequestType::ClanDonateResource,
};

// Those after which the player's record tells whether only the answer was lost.
static constexpr NetworkRequestType SeenInRecord[] = {
    NetworkRequestType::ClanCreate,
    NetworkRequestType::ClanJoin,
    NetworkRequestType::ClanLeave,
};

static bool HasWorked(NetworkRequestType request, const ClanManager& clans) {
    if (!clans.ClanPlayer()) return false;
    const bool isInClan = !clans.ClanPlayer()->clanIdentifier.empty();  // or waits to be let in
    return isInClan == (request != NetworkRequestType::ClanLeave);
}

// Tells the player why a request has failed. Takes it back if the next summary shows that it has worked: its answer was
// lost, or comes later than that to a second tap.
static void TellOfFailure(NetworkRequestType request, ClanManager& clans, const UI::TextMessageConfig& text) {
    const bool isSeen = std::ranges::count(SeenInRecord, request) > 0;
    const bool isLeaving = request == NetworkRequestType::ClanLeave;
    if (isSeen && !isLeaving && HasWorked(request, clans)) return;  // the clan is on the screen already
    auto& message = UI::OpenTextMessagePopup(text);
    if (!isSeen) return;
    clans.ClanPlayerUpdated.Add(&message, [&message, &clans, request] {
        if (HasWorked(request, clans)) message.Close();
    });
    clans.AskForOwnChange();
}

void ErrorHandlerManager::HandleRequestFailed(const NetworkRequestFailure& failure) {
    if (suppressPopups_ && failure.code != NetworkFailureCode::OldSession) return;
    if (HandleFinalFailure(failure.code)) return;
    if (failure.requestType == NetworkRequestType::ForcePing) {
        if (IsPopupOpen()) return;
        pingPopup_ = &OpenNetworkErrorPopup();
        pingPopup_->ClickedButton.Add(this, [this] {
            game_.ApiServer()->ForcePing().Catch([](std::exception_ptr) { return 0; });  // the popup is still open
        });
    } else if (failure.requestType == NetworkRequestType::Save) {
        // Who logs the player in, or has locked the save, opens a popup of their own.
        if (IsOpen(savePopup_) || !game_.AccountManager()->CanStore()) return;
        Close(pingPopup_);
        savePopup_ = &OpenNetworkErrorPopup();
        // The game also tries again by itself. If that store is lost, too, a new one would wait until it times out.
        savePopup_->ClickedButton.Add(this, [this] {
            if (game_.ApiServer()->ResendStore()) return;
            PlayerSave().SetDataDirtiness(PlayerSaveData::Dirtiness::DirtyForceSaveAtEndOfFrame);
        });
    } else if (failure.clanResult) {
        // A gift that was counted already arrives with the next summary.
        const bool isDone = failure.clanResult == ClanResult::FailureAlreadyDonated;
        if (isDone || std::ranges::count(SentByItself, failure.requestType) > 0) return;
        const UI::TextMessageConfig text{
            {"UI_CLANLAYER_OOPS"}, {ClanError::ConvertErrorToKeyString(*failure.clanResult, failure.requestType)}};
        // An impatient second tap has got what it wanted.
        if (failure.clanResult == ClanResult::FailureAlreadyMember) {
            TellOfFailure(failure.requestType, *game_.ClanManager(), text);
        } else {
            UI::OpenTextMessagePopup(text);
        }
    } else if (std::ranges::count(AskedForByTouch, failure.requestType) > 0 && !IsPopupOpen()) {
        TellOfFailure(failure.requestType, *game_.ClanManager(),
                      UI::TextMessageConfig{{"APP_UI_NETWORK_ERROR_TITLE"}, {"APP_UI_NETWORK_ERROR_TEXT"}});
    }
}

void ErrorHandlerManager::HandleRequestSucceeded(NetworkRequestType type) {
    if (type == NetworkRequestType::Save) Close(savePopup_);
    if (type == NetworkRequestType::ForcePing) Close(pingPopup_);
}

}  // namespace Qarn
