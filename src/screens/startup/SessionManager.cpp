/*
 * Loads the player and brings them to the first screen or the map, at startup and after a change
 * of account. LoadPlayer is the centre: it ends in EnterLobby, in another load if one was asked
 * for meanwhile, or in HandleFailure. Relogin goes through the Reload state first, whose scene
 * calls ReloginAtReloadScene to clear what is left of the old session before loading. isLoading_
 * is shared by loading and SetNewUserId, so that they don't overlap.
 */
#include "screens/startup/SessionManager.h"

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "battle/states/BattleRecord.h"
#include "config/LibraryManager.h"
#include "engine/async/Routine.h"
#include "engine/base/Errors.h"
#include "engine/scene/Scene.h"
#include "engine/text/Language.h"
#include "framework/Logging.h"
#include "network/AccountManager.h"
#include "network/LoginManager.h"
#include "save/PlayerSaveData.h"
#include "screens/GameStateManager.h"
#include "screens/tutorial/TutorialManager.h"
#include "screens/worldmap/TutorialLockUtils.h"
#include "shell/Constants.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GameStates.h"
#include "shell/input/EscManager.h"
#include "shell/input/WaitingForNetworkManager.h"
#include "ui/account/KeptGames.h"
#include "ui/messages/ErrorHandlerManager.h"
#include "ui/messages/FinalPopups.h"
#include "ui/messages/NetworkErrorPopup.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/prompts/PromptManager.h"

namespace Qarn {

// The message names the file that can't be read.
static void TellThatGameIsBroken(const std::string& message) {
    const auto quit = [] { QuitGame("Broken Game Popup"); };
    auto& popup = UI::OpenTextMessagePopup(
        UI::TextMessageConfig{{"APP_UI_BROKEN_GAME_TITLE"}, {"APP_UI_BROKEN_GAME_TEXT", {message}}});
    // Both ways to close the popup quit the game, since it can't run without its configuration.
    popup.SetCloseButtonClicked(quit);
    popup.SetEscButtonClicked(quit);
}

// Otherwise the player wonders where the energy has gone.
static Engine::Promise<> TellThatBattleWasInterrupted(const std::string& titleKey) {
    // The lambda's copy resolves the same promise that is returned, so whoever waits for it goes
    // on only when the popup has closed.
    const Engine::Promise<> closed;
    UI::OpenTextMessagePopup(
        UI::TextMessageConfig{{"UI_BATTLE_INTERRUPTED_TITLE"},
                              {"UI_BATTLE_INTERRUPTED_TEXT", {Engine::Language::Translate(titleKey)}}})
        .SetCloseFinished([closed] { closed.Resolve(); });
    return closed;
}

void SessionManager::StartupServerFlow(const std::string& serverAddress) {
    // Kept for later loads, so that a retry or a relogin uses the same server.
    serverAddress_ = serverAddress;
    LoadPlayer();
}

void SessionManager::LoadPlayer() {
    if (failurePopup_) failurePopup_->Close();  // it would stay over the lobby
    // Must read isLoading_ before the next line sets it. The first call stores false and starts
    // loading; a second one during that load stores true and returns. When the load ends,
    // LoadPlayer runs again instead of EnterLobby and sets the flag back to false.
    mustLoadAgain_ = isLoading_;
    if (std::exchange(isLoading_, true)) return;
    game_.LoadPlayer(serverAddress_)
        .Finally(this, [this] { isLoading_ = false; })
        .Then(this, [this] { mustLoadAgain_ ? LoadPlayer() : EnterLobby(); })
        .Catch(this, [this](std::exception_ptr error) { HandleFailure(error, [this] { LoadPlayer(); }); });
}

// While the player is still on the way to this scene, the old menus are open. It logs them in when it is loaded.
bool SessionManager::IsReloadSceneComing() const {
    return game_.GameStateManager()->CurrentGameState().StateId() == GameStateId::Reload &&
           !Engine::Scenes::Find(Constants::SceneNames::RELOAD);
}

// New players begin on the map. Later they will find the way back from there to the first screen.
void SessionManager::EnterLobby() {
    if (IsReloadSceneComing()) return;
    game_.ErrorHandlerManager()->CloseNetworkErrors();  // they would stay over the lobby
    game_.LoginManager()->UpdateLoginState();
    auto keptGames = std::make_shared<std::vector<DefaultApiServer::KeptSave>>(game_.ApiServer()->LoadKeptSaves());
    DeleteOutdatedGames(*keptGames);  // first, because what is awarded isn't stored yet
    game_.LoginManager()->AwardKeptPurchases(*keptGames);
    // Only after the purchases are awarded, because those of games that aren't worth asking about
    // count as well.
    std::erase_if(*keptGames, std::not_fn(&IsWorthAsking));
    if (!keptGames->empty()) {
        // The prompt can run after this method has returned, so it shares ownership of the list.
        // It moves the games out, which leaves nothing for a second run.
        game_.PromptManager()->EnqueuePrompt([keptGames] { return OfferKeptGames(std::move(*keptGames)); });
    }
    if (const auto level = BattleRecord::TakeInterruptedLevel()) {
        game_.PromptManager()->EnqueuePrompt([level] { return TellThatBattleWasInterrupted(*level); });
    }
    if (auto* guide = TutorialManager::Instance()) guide->Initialize(game_.LibraryManager()->TutorialData());
    GameStateManager& screens = *game_.GameStateManager();
    using Constants::GameStates::Home;
    const bool knowsCampaigns =
        PlayerSave().GetTutorialSaveData().HasCompletedTutorialSection(TutorialSectionId::MORE_CAMPAIGNS);
    // Both are needed: with the dashboard unlocked but the MORE_CAMPAIGNS section not completed,
    // the player still starts on the map.
    if (!TutorialLockUtils::IsDashboardLocked() && knowsCampaigns) return screens.GoTo(Home);
    // The steps from Bootstrap to Home and on to Campaigns are mimicked in this order, so that the
    // way back from the map leads to Home although the player hasn't been there.
    screens.MimicGoTo(GameStateId::Bootstrap, Home);
    screens.MimicGoTo(Home, GameStateId::Campaigns);
    screens.MimicStateExit(GameStateId::Campaigns);
    TutorialLockUtils::ForceOpenWorldMap();
}

void SessionManager::Relogin() {
    GameStateManager& screens = *game_.GameStateManager();
    // From any other state this only starts the change to Reload, and the scene does the rest. If
    // Reload is current but its scene isn't there yet, nothing needs to be done; if it is there,
    // the player is loaded directly.
    if (screens.CurrentGameState().StateId() != GameStateId::Reload) return screens.GoTo(GameStateId::Reload);
    if (!IsReloadSceneComing()) LoadPlayer();
}

void SessionManager::ReloginAtReloadScene() {
    if (auto* guide = TutorialManager::Instance()) guide->Cleanup();
    game_.GameStateManager()->ClearHistory();
    game_.EscManager()->Reset();
    game_.WaitingForNetworkManager()->Reset();
    // The prompts must be reset before loading, because EnterLobby queues new ones for the loaded
    // player.
    game_.PromptManager()->Reset();
    LoadPlayer();
}

void SessionManager::SetNewUserId(std::function<void()> action) {
    // While an account is being loaded or created, the request is dropped and its action isn't
    // called.
    if (std::exchange(isLoading_, true)) return;
    game_.WaitingForNetworkManager()->ShowWaitingScreen();
    game_.AccountManager()
        ->CreateNewUser()
        .Finally(this,
                 [this] {
                     // Cleared before the action runs, which may lead to LoadPlayer; that would
                     // return early if the flag were still set.
                     isLoading_ = false;
                     game_.WaitingForNetworkManager()->HideWaitingScreen();
                 })
        .Then(this,
              [action] {
                  if (action) action();
              })
        .Catch(this, [this, action](std::exception_ptr error) { HandleNewUserFailure(error, action); });
}

Engine::Promise<> SessionManager::HandleNewUserFailure(std::exception_ptr error, std::function<void()> action) {
    // If the old save couldn't be stored, a popup opens in this frame, which tries that again.
    const Engine::Ref<SessionManager> self(this);
    co_await Engine::EndOfFrame();
    // The manager may be gone after the wait, hence the check of self before any member is used.
    // If a popup is open by now, no second one is put on top.
    if (self && !game_.ErrorHandlerManager()->IsPopupOpen()) {
        HandleFailure(error, [this, action] { SetNewUserId(action); });
    }
}

void SessionManager::HandleFailure(std::exception_ptr error, std::function<void()> retry) {
    Brimwick::Logging::LogErrorFormat("The player couldn't be loaded: {0}", Engine::MessageOf(error));
    // The order matters: a broken configuration can't be mended by a retry, and a final failure is
    // dealt with by the error handler. Only what remains gets a popup with a button to try again.
    if (game_.ConfigurationLoaded().IsRejected()) return TellThatGameIsBroken(Engine::MessageOf(error));
    ErrorHandlerManager* errors = game_.ErrorHandlerManager();
    if (errors && errors->HandleFinalFailure(error)) return;
    NetworkErrorPopup& popup = OpenNetworkErrorPopup();
    // Remembered so that LoadPlayer can close the popup when a load is started some other way than
    // by its button.
    failurePopup_ = &popup;
    popup.ClickedButton.Add(this, [&popup, retry = std::move(retry)] {
        popup.Close();
        retry();
    });
}

}  // namespace Qarn
