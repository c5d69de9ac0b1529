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
    std::unique_ptr<PlayerSaveData> save = api_.LoadLastSaveData();
    if (!save) save = std::make_unique<PlayerSaveData>(defaults_);
    co_return co_await CreateNewUser(std::move(save));
}

Promise<std::unique_ptr<PlayerSaveData>> RemotePlayerSaveManager::CreateNewUser() {
    api_.StartAnew();
    return CreateNewUser(std::make_unique<PlayerSaveData>(defaults_));
}

Promise<std::unique_ptr<PlayerSaveData>> RemotePlayerSaveManager::CreateNewUser(std::unique_ptr<PlayerSaveData> save) {
    const UserCredentials user = co_await api_.CreateUser();
    Brimwick::Logging::LogFormat("Using new user: {0}", user.username);
    co_await api_.StoreSaveData(*save);
    co_return save;
}

}  // namespace Qarn
