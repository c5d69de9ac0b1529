#pragma once

#include <string>
#include <string_view>

#include "network/UserCredentials.h"

namespace Qarn {

// What client and server have to share, so that the server accepts the signatures of the client.
struct ServerKeys {
    std::string appId = "towers";
    std::string requestSalt;
    std::string clanRequestKey;  // 20 letters and digits

    // Returns the keys in the player's settings. The first start makes them up.
    static ServerKeys FromSettings();

    // Adds the keys to a server's address, so that a player needs nothing else: "http://192.168.0.5:8000#SALT-KEY".
    std::string AddTo(const std::string& address) const;
    // Throws if the address has no keys.
    static ServerKeys FromAddress(const std::string& address);
};

// Signs the body of a request, as 40 hexadecimal digits. The body is signed before it is compressed.
std::string CalculateSignature(std::string_view body, const UserCredentials& user, const ServerKeys& keys);
// The same for the clan server, as 32 digits.
std::string CalculateClansSignature(std::string_view body, const UserCredentials& user, const ServerKeys& keys);

// Identifies a version of a player's document, as 40 hexadecimal digits. Client and server compare it to find out
// whether both have the same.
std::string CalculateDocumentHash(std::string_view document);

}  // namespace Qarn
