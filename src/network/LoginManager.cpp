/*
 * Connects a confirmed sign-in with a game account, and moves the player to another account or a
 * kept game. ReadUserCredentials finds the account of an identity and remembers both. Then
 * SaveUserCredentials links the current account, or ReloadUserCredentials leaves for the found
 * one, whose document gets the link from UpdateLoginState. The document and the task can change
 * during a co_await, so the coroutines check them again before they write.
 */
#include "network/LoginManager.h"

#include <array>
#include <utility>

#include "analytics/AnalyticsManager.h"
#include "engine/files/PlayerFiles.h"
#include "engine/services/SignIn.h"
#include "network/AccountEvents.h"
#include "network/AccountManager.h"
#include "quests/QuestManager.h"
#include "quests/QuestReport.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/purchases/IAPManager.h"

namespace Qarn {

using Engine::Promise, Engine::SignInProblem;

std::optional<std::string> LoginManager::LinkedIdentity() const {
    PlayerSaveData* save = GameManager::PlayerSave();
    return save ? save->GetNonFirebaseAuthSaveData().AuthId() : std::nullopt;
}

std::string LoginManager::GetLogInCredentials() const {
    return IsUserLoggedIn() ? PlayerSave().GetNonFirebaseAuthSaveData().Email().value_or("") : "";
}

// The email can also be a phone number, told by its plus: "+1555" gives the phone text. A linked
// identity without an email counts as "" and gives the email text.
std::string LoginManager::GetLogInProvider() const {
    if (!IsUserLoggedIn()) return "";
    return GetLogInCredentials().starts_with('+') ? "APP_UI_AUTH_PHONE_PROVIDER" : "APP_UI_AUTH_EMAIL_PROVIDER";
}

// Callers copy cancelledTasks_ before their first co_await and pass the copy here later. If it was
// 3 and the counter is now 4, the task ends with Cancelled.
void LoginManager::RequireTask(int number) const {
    if (number != cancelledTasks_) throw Engine::Cancelled();
}

Promise<bool> LoginManager::CheckLink() {
    const std::optional<std::string> authId = LinkedIdentity();
    if (!authId) co_return false;
    const Engine::Ref<PlayerSaveData> save(GameManager::PlayerSave());
    const auto link = co_await game_.ApiServer()->GetNonFirebaseAuthEntity(*authId);
    if (!save) throw Engine::Cancelled();
    if (link && link == game_.ApiServer()->UserCredentials()) co_return true;
    if (LinkedIdentity() != authId) co_return IsUserLoggedIn();  // the player has signed in again meanwhile
    // The server knows no link, or one to other credentials, so the document's link is stale. The
    // snapshot must go too, or UpdateLoginState could set the link again.
    save->GetNonFirebaseAuthSaveData().Set(std::nullopt, std::nullopt);
    loadedUserSnapshot_.reset();
    co_return false;
}

Promise<LoginManager::Link> LoginManager::ReadUserCredentials(Promise<std::string> token) {
    const int task = cancelledTasks_;
    DefaultApiServer& api = *game_.ApiServer();
    const auto identity = co_await api.SiwaAuthValidation(co_await std::move(token));
    if (!identity) throw Engine::SignIn::Error(SignInProblem::Unknown);
    const auto link = co_await api.GetNonFirebaseAuthEntity(identity->authId);
    std::unique_ptr<PlayerSaveData> save;
    // Usernames decide the status: no link gives NEW, the player's own username CURRENT, and a
    // different one EXISTS, the only case that loads a document.
    const bool isOther = link && link->username != api.UserCredentials().value().username;
    if (isOther) save = co_await api.GetSaveData(*link);
    // The members change only after this check, so a cancelled task leaves the earlier identity
    // and snapshot as they were.
    RequireTask(task);
    identity_ = identity;
    loadedUserSnapshot_ = link;
    co_return Link{isOther ? DataStatus::EXISTS : link ? DataStatus::CURRENT : DataStatus::NEW, std::move(save)};
}

Promise<> LoginManager::SaveUserCredentials() {
    const int task = cancelledTasks_;
    // A copy, because another ReadUserCredentials may replace identity_ during the waits.
    const SiwaAuthEntity identity = identity_.value();
    const Engine::Ref<PlayerSaveData> save(GameManager::PlayerSave());
    if (!AccountManager::CanChangePlayerSave()) throw Engine::Cancelled();  // the player is on the way to another one
    co_await game_.AccountManager()->StoreAllChanges();
    co_await game_.ApiServer()->RegisterNonFirebaseAuthEntity(identity.authId);
    RequireTask(task);
    if (!save || save->Locked()) throw Engine::Cancelled();
    save->GetNonFirebaseAuthSaveData().Set(identity.authId, identity.email);
    // The player may go on with another device at once. If this fails, the next store has the link.
    try {
        co_await game_.AccountManager()->StoreAllChanges();
    } catch (const std::exception&) {
    }
}

// Needs a snapshot from ReadUserCredentials. Without one, value() throws at once instead of
// rejecting the promise.
Promise<> LoginManager::ReloadUserCredentials() {
    return game_.AccountManager()->LeaveFor(loadedUserSnapshot_.value());
}

// Puts a kept game in place of the current one. The current document is stored first, because
// KeepSaveData keeps the one that the server has.
Promise<> LoginManager::GoOnWith(DefaultApiServer::KeptSave kept) {
    DefaultApiServer& api = *game_.ApiServer();
    co_await game_.AccountManager()->StoreAllChanges();
    if (!AccountManager::CanChangePlayerSave()) throw Engine::Cancelled();  // the player is on the way to another one
    api.KeepSaveData();
    kept.save->Replace(PlayerSave());
    game_.AccountManager()->LockPlayerSave();
    try {
        // With true, the file is written before StoreSaveData returns, so it outlasts a failed
        // request.
        co_await api.StoreSaveData(*kept.save, true);
        Engine::PlayerFiles::Delete(kept.file);
    } catch (const std::exception&) {  // the login sends it once more
        api.MarkAsOffered(kept.file);
    }
}

// Does nothing unless the snapshot is the account being played. ReadUserCredentials sets identity_
// together with the snapshot, so identity_ has a value here.
void LoginManager::UpdateLoginState() {
    const bool isLinked = loadedUserSnapshot_ && loadedUserSnapshot_ == game_.ApiServer()->UserCredentials();
    if (!isLinked || IsUserLoggedIn() || !AccountManager::CanChangePlayerSave()) return;
    PlayerSave().GetNonFirebaseAuthSaveData().Set(identity_->authId, identity_->email);
}

void LoginManager::AwardKeptPurchases(const std::vector<DefaultApiServer::KeptSave>& games) {
    for (const DefaultApiServer::KeptSave& kept : games) {
        game_.IAPManager()->AwardAgain(kept.save->GetPlayerTracker().AwardedOrders());
    }
}

bool LoginManager::CheckAndRewardLoginIncentive() {
    if (!IsUserLoggedIn() || !AccountManager::CanChangePlayerSave()) return false;
    // Comes before the check of the flag, so a linked account reports it at every call, even
    // without a new reward.
    QuestManager::Report({.event = QuestEvent::AccountLink});
    PlayerSaveData& save = PlayerSave();
    if (save.GetPlayerTracker().LoginIncentiveReceived()) return false;
    game_.AnalyticsManager()->SendEvent("login_incentive_received",
                                        {{"UserId", game_.ApiServer()->UserCredentials().value().username}},
                                        ProviderId::AnalyticsSdk);
    // The flag and the gems enter the same document before it is stored, so that a stored flag
    // comes with its gems.
    save.GetPlayerTracker().SetLoginIncentiveReceived(true);
    save.AddCurrency(CurrencyType::Gems, LOGIN_INCENTIVE, "LoginIncentive");
    GlobalNotifier::Instance().TriggerAndReport(LoginIncentiveReceivedEvent());
    game_.AccountManager()->StorePlayerSave();
    return true;
}

std::string LoginManager::ParseAuthError(std::exception_ptr error) {
    constexpr std::pair<SignInProblem, const char*> Texts[] = {
        {SignInProblem::EmailAlreadyInUse, "APP_UI_AUTH_ERROR_EMAIL_ALREADY_IN_USE"},
        {SignInProblem::InvalidEmail, "APP_UI_AUTH_ERROR_INVALID_EMAIL"},
        {SignInProblem::MissingEmail, "APP_UI_AUTH_ERROR_MISSING_EMAIL"},
        {SignInProblem::MissingPassword, "APP_UI_AUTH_ERROR_MISSING_PASSWORD"},
        {SignInProblem::WeakPassword, "APP_UI_AUTH_ERROR_WEAK_PASSWORD"},
        {SignInProblem::WrongPassword, "APP_UI_AUTH_ERROR_WRONG_CREDENTIALS"},
        {SignInProblem::UserNotFound, "APP_UI_AUTH_ERROR_USER_NOT_FOUND"},
        {SignInProblem::InvalidPhone, "APP_UI_AUTH_ERROR_INVALID_PHONE"},
        {SignInProblem::WrongCode, "APP_UI_AUTH_ERROR_WRONG_CODE"},
        {SignInProblem::TooManyRequests, "APP_UI_AUTH_ERROR_TOO_MANY_REQUESTS"},
    };
    try {
        std::rethrow_exception(std::move(error));
    } catch (const Engine::SignIn::Error& problem) {
        for (const auto& [reason, text] : Texts) {
            if (reason == problem.problem) return text;
        }
    } catch (const std::exception&) {
    }
    // Reached by problems that the table lacks, such as Unknown from ReadUserCredentials, and by
    // other standard exceptions.
    return "APP_UI_AUTH_UNKNOWN_ERROR";
}

}  // namespace Qarn
