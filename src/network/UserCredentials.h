#pragma once

#include <string>

namespace Qarn {

// An account on the game server. The password is never sent: it signs the requests.
struct UserCredentials {
    std::string username, password;

    friend bool operator==(const UserCredentials&, const UserCredentials&) = default;
};

}  // namespace Qarn
