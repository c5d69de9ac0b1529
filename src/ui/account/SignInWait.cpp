/*
 * Runs the wait while a sign-in is under way and turns its failure into something the player can
 * read. WaitForSignIn in the header passes its settled check to CoverScreenUntil, which polls it
 * once a frame until it holds or the deadline passes. An exception that comes out of this goes
 * through TextOfSignInError, and its text key ends up in a status label or a popup.
 */
#include "ui/account/SignInWait.h"

#include "engine/Time.h"
#include "engine/async/Routine.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "network/LoginManager.h"
#include "shell/GameManager.h"
#include "shell/input/WaitingForNetworkManager.h"
#include "ui/messages/ErrorHandlerManager.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

Engine::Promise<> CoverScreenUntil(std::function<bool()> isDone, double timeout) {
    const GameManager& game = *GameManager::Instance();
    game.WaitingForNetworkManager()->ShowWaitingScreen();
    // With NoTimeout the end is infinity, so the loop waits for isDone alone.
    const double end = Engine::Time::RealNow() + timeout;
    while (!isDone() && Engine::Time::RealNow() < end) co_await Engine::NextFrame();
    game.WaitingForNetworkManager()->HideWaitingScreen();
    // Asked again, so that work which finishes in the last frame still counts as done, even past
    // the deadline.
    if (isDone()) co_return;
    game.LoginManager()->CancelTasks();
    throw SignInTimeout();
}

std::string TextOfSignInError(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const SignInTimeout&) {
        return "APP_UI_AUTH_TIMEOUT_TEXT";
    } catch (...) {
        return LoginManager::ParseAuthError(error);
    }
}

void ShowSignInProblem(Engine::SceneObject& status, const std::string& textKey) {
    status.Require<Engine::Label>().SetKey({textKey});
    // An empty key hides the object, so a caller clears an old problem this way.
    status.SetActive(!textKey.empty());
}

// Takes the pointer by value, because the coroutine resumes after the caller's reference may have
// ended.
static Engine::Promise<> OpenSignInErrorPopupLater(std::exception_ptr error) {
    // If the player's save couldn't be stored, a popup opens in this frame, which tries that again.
    co_await Engine::EndOfFrame();
    // Looked up after the wait, since the instance may be gone by the end of the frame.
    const GameManager* game = GameManager::Instance();
    if (!game || game->ErrorHandlerManager()->IsPopupOpen()) co_return;
    UI::OpenTextMessagePopup(UI::TextMessageConfig{{"APP_UI_NETWORK_ERROR_TITLE"}, {TextOfSignInError(error)}});
}

void OpenSignInErrorPopup(const std::exception_ptr& error) { OpenSignInErrorPopupLater(error); }

}  // namespace Qarn
