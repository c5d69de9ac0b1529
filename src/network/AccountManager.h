#pragma once

#include "engine/async/Promise.h"
#include "engine/async/Routine.h"
#include "engine/base/Ref.h"
#include "network/UserCredentials.h"

namespace Qarn {

class GameManager;
class PlayerSaveData;

// Logs the player in, and stores what they have while they play.
class AccountManager final : public Engine::WeakTarget {
public:
    explicit AccountManager(GameManager& game) : game_(game) {}
    ~AccountManager() {
        if (eventQueries_) eventQueries_->Stop();
        if (chinaCheck_) chinaCheck_->Stop();
    }

    // Loads the save of the account that the server's client has now, and starts what depends on it. Until then, the
    // old save is there, but locked. Rejects if the server doesn't tell, too, which events run and what is new. Can be
    // called again and again, also after an error. During a login, this returns it.
    Engine::Promise<> LogIn();
    // Gives the player a new account, which begins anew. They are logged in to it with LogIn. An error leaves them
    // their old one.
    Engine::Promise<> CreateNewUser();
    // The same for another account that they have.
    Engine::Promise<> LeaveFor(UserCredentials next);
    // Rejects if the server doesn't get the newest changes.
    Engine::Promise<> StoreAllChanges();

    // Sends the player's save to the server. Changes are sent by themselves within seconds.
    void StorePlayerSave(bool appMayEnd = false);
    // Nothing more is stored until the next login, except for the changes until now.
    void LockPlayerSave();
    // Whether the player keeps what enters their save now. False before the first login, during each further one, and
    // after an error with which the game can't go on. What can wait is given later, and the rest not at all.
    static bool CanChangePlayerSave();
    // The same, and there is an account.
    bool CanStore() const;

    // --- Called by GameManager
    void OnLateUpdate();
    void OnAppPause(bool paused);

private:
    Engine::Promise<> LoadPlayerSave();
    // Finds out which addresses the server has here. Returns whether it has answered. Until then, nobody can sign in.
    Engine::Promise<bool> CheckChina();
    Engine::Routine CheckChinaUntilAnswered();
    // Asks the server which events run: now if they aren't known, and whenever an offer or a gift begins or ends until
    // the next login.
    void QueryEvents(bool areKnown = false);
    Engine::Routine KeepQueryingEvents(bool areKnown);
    // Rejects if the server leaves one of the requests unanswered.
    Engine::Promise<> QueryEventsOnce();
    // Asks again and again until the server answers. Meanwhile the game keeps what it knew.
    Engine::Routine QueryEventsUntilAnswered();
    bool HasUnstoredChanges() const;
    // Also writes changes to a file before this returns.
    void StoreChangesNow();

    GameManager& game_;
    Engine::Promise<> login_ = Engine::Promise<>::Resolved(), lastStore_ = Engine::Promise<>::Resolved();
    Engine::Ref<Engine::RoutineRun> eventQueries_, chinaCheck_;
    float secondsSinceChange_ = 0;
};

}  // namespace Qarn
