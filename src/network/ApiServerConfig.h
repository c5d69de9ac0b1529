#pragma once

#include <map>
#include <string>

#include "data/json/JsonRecord.h"
#include "network/NetworkRequestType.h"

namespace Qarn {

// The paths of all requests, which the client and the game's own server share. Each begins with a slash.
struct ApiServerConfig final : JsonRecord {
    // Reads content/server/ApiServerConfig.json. Throws if the path of a request is missing, or if nothing uses a key.
    static ApiServerConfig Require();

    const std::string& operator[](NetworkRequestType request) const { return paths_.at(request); }

    std::string serverProtocol;
    std::string signInEndpoint;  // of the stand-in for a provider of sign-ins
    std::string playerDetailsEndpoint, getUserMonthlyXpEndpoint;

private:
    void Fields(JsonFields& f) override;

    std::map<NetworkRequestType, std::string> paths_;
};

}  // namespace Qarn
