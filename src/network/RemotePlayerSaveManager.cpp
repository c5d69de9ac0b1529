#include "network/RemotePlayerSaveManager.h"

#include "framework/Logging.h"
#include "save/PlayerSaveData.h"

namespace Qarn {

using Engine::Promise;

Promise<std::unique_ptr<PlayerSaveData>> RemotePlayerSaveManager::GetPlayerSave() {
    if (!HasUserIdBeenLoaded()) co_return co_await CreateNewUser();
    co_await api_.LoginUser();
    co_return co_await api_.GetSaveData();
}

Promise<std::unique_ptr<PlayerSaveData>> RemotePlayerSaveManager::CreateNewUser() {
    const UserCredentials user = co_await api_.CreateUser();
    Brimwick::Logging::LogFormat("Using new user: {0}", user.username);
    auto save = std::make_unique<PlayerSaveData>(defaults_);
    co_await api_.StoreSaveData(*save);
    co_return save;
}

}  // namespace Qarn
