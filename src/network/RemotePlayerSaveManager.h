#pragma once

#include <memory>
#include <string>

#include "network/DefaultApiServer.h"

namespace Qarn {

namespace GameConfigs {
class LibDefaultPlayerSaveData;
}

// Gets the player's document from the server, and creates account and document for a new player.
class RemotePlayerSaveManager final {
public:
    RemotePlayerSaveManager(DefaultApiServer& api, const GameConfigs::LibDefaultPlayerSaveData& defaults)
        : api_(api), defaults_(defaults) {}

    // Logs in and loads the save. If the server doesn't know the player, they get a new account and go on with what
    // this device has.
    Engine::Promise<std::unique_ptr<PlayerSaveData>> GetPlayerSave();
    // The new account replaces the one that the game has used. It has its first document when this resolves: the given
    // one, or that of a new player.
    Engine::Promise<std::unique_ptr<PlayerSaveData>> CreateNewUser(std::unique_ptr<PlayerSaveData> save = nullptr);
    // Creates an account with the document of a new player, to which the game can switch.
    Engine::Promise<UserCredentials> CreateNextUser();
    Engine::Promise<> StorePlayerSave(PlayerSaveData& save, bool appMayEnd = false) {
        return api_.StoreSaveData(save, appMayEnd);
    }

    bool HasUserIdBeenLoaded() const { return api_.UserCredentials().has_value(); }
    // Empty without an account.
    std::string GetUserId() const { return HasUserIdBeenLoaded() ? api_.UserCredentials()->username : ""; }

private:
    DefaultApiServer& api_;
    const GameConfigs::LibDefaultPlayerSaveData& defaults_;
};

}  // namespace Qarn
