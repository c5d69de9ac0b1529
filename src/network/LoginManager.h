#pragma once

#include <cstdint>
#include <exception>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/async/Promise.h"
#include "engine/base/Enum.h"
#include "engine/base/Ref.h"
#include "network/DefaultApiServer.h"
#include "network/UserCredentials.h"

namespace Qarn {

class GameManager;

// What a sign-in leads to: no account yet, another one than the player's, or theirs.
ENGINE_ENUM(DataStatus, std::int32_t, NEW, EXISTS, CURRENT)

// Links the player's account to a sign-in, with which they find it again on another device.
//
//   1. Engine::SignIn confirms who the player is, and returns a token.
//   2. ReadUserCredentials takes the token to the game's server, and learns which account belongs to it.
//   3. SaveUserCredentials links the player's account, or ReloadUserCredentials switches to the other one.
class LoginManager final : public Engine::WeakTarget {
public:
    static constexpr std::int32_t LOGIN_INCENTIVE = 500;  // gems

    explicit LoginManager(GameManager& game) : game_(game) {}

    // Whether the player's account is linked.
    bool IsUserLoggedIn() const { return LinkedIdentity().has_value(); }
    // The key of the provider's name, and the e-mail address or phone number. Both are empty if the player isn't signed
    // in.
    std::string GetLogInProvider() const;
    std::string GetLogInCredentials() const;
    // Asks the server, because another device may have linked the identity to its own account. If so, the player isn't
    // signed in any more.
    Engine::Promise<bool> CheckLink();

    struct Link {
        DataStatus status;
        std::unique_ptr<PlayerSaveData> save = {};  // of the other account
    };
    Engine::Promise<Link> ReadUserCredentials(Engine::Promise<std::string> token);
    // Stores the save and links the account. If the identity has belonged to another one, it doesn't any more.
    Engine::Promise<> SaveUserCredentials();
    // Leaves the player's account for that of the identity. They are logged in to it with GameManager::Relogin.
    Engine::Promise<> ReloadUserCredentials();
    // After a switch: the save says that it is linked, even if the device that has linked it couldn't store this.
    void UpdateLoginState();
    // The player has stopped waiting: the reading or linking that is under way ends with an Engine::Cancelled, and
    // changes nothing on this device.
    void CancelTasks() { ++cancelledTasks_; }

    // Goes on with a game that this device has kept. The player's own one is kept then. They are logged in to it with
    // GameManager::Relogin.
    Engine::Promise<> GoOnWith(DefaultApiServer::KeptSave kept);
    // Gives the player what was only bought in games that this device has kept.
    void AwardKeptPurchases(const std::vector<DefaultApiServer::KeptSave>& games);

    // Gives a gift to those who are signed in, once. Returns whether it did.
    bool CheckAndRewardLoginIncentive();

    // The key of a text that explains why something has failed.
    static std::string ParseAuthError(std::exception_ptr error);

private:
    std::optional<std::string> LinkedIdentity() const;
    void RequireTask(int number) const;

    GameManager& game_;
    std::optional<SiwaAuthEntity> identity_;             // with which the player has signed in last
    std::optional<UserCredentials> loadedUserSnapshot_;  // the account to which it was linked
    int cancelledTasks_ = 0;
};

}  // namespace Qarn
