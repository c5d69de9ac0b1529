#pragma once

#include <memory>
#include <optional>
#include <string>

#include "network/ApiServerUrlConfig.h"
#include "network/RequestExecutor.h"
#include "network/Signatures.h"

namespace Qarn {

namespace GameConfigs {
class LibraryManager;
}

// How the game reaches a server.
struct ServerConnection {
    // Takes the address that a server has printed: "http://192.168.0.5:8000#KEYS". If it is empty, this starts a server
    // in the game itself.
    static ServerConnection To(const std::string& address, const GameConfigs::LibraryManager& configuration);

    ApiServerUrlConfig urls;
    ServerKeys keys;
    std::unique_ptr<IRequestExecutor> executor;
    // The account that was last played on the game's own server, in case that the game has lost its credentials.
    std::optional<UserCredentials> lastPlayer = {};
};

}  // namespace Qarn
