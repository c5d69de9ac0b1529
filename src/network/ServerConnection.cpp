/*
 * Sets up the way to a server, either at an address or inside the game, together with the keys
 * that sign the requests.
 */
#include "network/ServerConnection.h"

#include <utility>

#include "engine/files/PlayerFiles.h"
#include "server/Server.h"

namespace Qarn {

ServerConnection ServerConnection::To(const std::string& address, const GameConfigs::LibraryManager& configuration) {
    if (!address.empty()) {
        // The part before # is the address itself; the keys after it are read separately.
        return {.urls = ApiServerUrlConfig::All(address.substr(0, address.find('#'))),
                .keys = ServerKeys::FromAddress(address),
                .executor = std::make_unique<DefaultRequestExecutor>()};
    }
    ServerSetup setup = ServerSetup::From(configuration);
    // A server.db among the player's files takes precedence over the configured database.
    setup.database = Engine::PlayerFiles::FindPath("server.db").value_or(setup.database);
    // Copied before the setup is moved into the server. The last player is likewise looked up
    // before the executor takes the server.
    ServerKeys keys = setup.keys;
    auto server = std::make_shared<Server>(std::move(setup));
    std::optional<UserCredentials> lastPlayer = server->FindLastPlayer();
    return {.urls = {},
            .keys = std::move(keys),
            .executor = std::make_unique<LocalRequestExecutor>(std::move(server)),
            .lastPlayer = std::move(lastPlayer)};
}

}  // namespace Qarn
