/*
 * Logs in and loads the save, or sets up a new account if there is none or the server has deleted
 * it. Other errors go on to the caller and create no account.
 */
#include "network/RemotePlayerSaveManager.h"

#include "framework/Logging.h"
#include "save/PlayerSaveData.h"

namespace Qarn {

using Engine::Promise;

Promise<std::unique_ptr<PlayerSaveData>> RemotePlayerSaveManager::GetPlayerSave() {
    if (HasUserIdBeenLoaded()) {
        try {
            co_await api_.LoginUser();
            co_return co_await api_.GetSaveData();
        } catch (const DeletedUserException& error) {
            Brimwick::Logging::LogWarning(error.what());
        }
    }
    co_return co_await CreateNewUser(api_.LoadLastSaveData());
}

Promise<std::unique_ptr<PlayerSaveData>> RemotePlayerSaveManager::CreateNewUser(std::unique_ptr<PlayerSaveData> save) {
    // Noted now, because save is filled on the next line.
    const bool beginsAnew = !save;
    if (beginsAnew) save = std::make_unique<PlayerSaveData>(defaults_);
    save->GetNonFirebaseAuthSaveData().Set(std::nullopt, std::nullopt);  // it was linked to the account before
    const UserCredentials user = co_await api_.CreateUser();
    Brimwick::Logging::LogFormat("Using new user: {0}", user.username);
    if (beginsAnew) api_.StartAnew();
    // Needs the account that CreateUser has just made.
    co_await api_.StoreSaveData(*save);
    co_return save;
}

Promise<UserCredentials> RemotePlayerSaveManager::CreateNextUser() {
    PlayerSaveData save(defaults_);
    // Awaiting here, instead of passing the promise on, keeps the local save alive until the
    // request ends.
    co_return co_await api_.CreateNextUser(save);
}

}  // namespace Qarn
