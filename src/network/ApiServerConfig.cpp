/*
 * Loads the request paths from JSON and checks them in both directions: Fields demands a path for
 * each request type, and Require rejects keys that no field has taken.
 */
#include "network/ApiServerConfig.h"

#include <fmt/format.h>

#include "data/json/JsonFields.h"
#include "data/json/JsonText.h"

namespace Qarn {

ApiServerConfig ApiServerConfig::Require() {
    constexpr const char* File = "server/ApiServerConfig";
    const Json json = RequireJson(File);
    ApiServerConfig config;
    try {
        config.Load(json);
        // Saving goes through the same Fields as loading, so a key that is in the file but not in
        // the saved object was read by nothing, for example a misspelled one.
        const Json used = config.Save();
        for (const std::string& key : json.Keys()) {
            if (!used.Has(key)) throw JsonError(key + " belongs to no request");
        }
    } catch (const JsonError& error) {
        throw JsonError(fmt::format("{}: {}", File, error.what()));
    }
    return config;
}

void ApiServerConfig::Fields(JsonFields& f) {
    f.Required("ServerProtocol", serverProtocol).Required("SignInEndpoint", signInEndpoint);
    f.Required("PlayerDetailsEndpoint", playerDetailsEndpoint);
    f.Required("GetUserMonthlyXpEndpoint", getUserMonthlyXpEndpoint);
    for (const NetworkRequestType request : Engine::Enum::Values<NetworkRequestType>()) {
        f.Required(PathKeyOf(request), paths_[request]);
    }
}

}  // namespace Qarn
