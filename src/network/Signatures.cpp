/*
 * Creates and passes on the keys that client and server share, and calculates signatures and
 * document hashes with them or without. Both sides must join the same parts in the same order, or
 * their digests differ.
 */
#include "network/Signatures.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Hash.h"
#include "engine/files/Settings.h"

namespace Qarn {

// A new key is saved at once, so that later starts return the same one and addresses given out
// before still fit.
static std::string OrMakeUp(const char* setting, std::size_t length) {
    std::string key = Engine::Settings::GetText(setting);
    if (key.empty()) {
        key = Engine::RandomToken(length);
        Engine::Settings::SetText(setting, key);
    }
    return key;
}

ServerKeys ServerKeys::FromSettings() {
    return {.requestSalt = OrMakeUp("ServerRequestSalt", 32), .clanRequestKey = OrMakeUp("ClanRequestKey", 20)};
}

std::string ServerKeys::AddTo(const std::string& address) const {
    return address + '#' + requestSalt + '-' + clanRequestKey;
}

ServerKeys ServerKeys::FromAddress(const std::string& address) {
    // The search for the dash starts at #, so one in the host name doesn't count: "my-host#S-K"
    // gives 7 and 9, thus S and K. Without #, it starts at the end, finds nothing and leads to the
    // exception. The first dash ends the salt, which therefore can't contain one.
    const std::size_t keys = address.find('#'), dash = address.find('-', std::min(keys, address.size()));
    if (dash == address.npos) throw std::invalid_argument("the server's address must end with #, a salt, - and a key");
    return {.requestSalt = address.substr(keys + 1, dash - keys - 1), .clanRequestKey = address.substr(dash + 1)};
}

// The body goes in as its MD5 digest, not in hexadecimal. The clan signature below takes the body
// itself and leaves out the appId.
std::string CalculateSignature(std::string_view body, const UserCredentials& user, const ServerKeys& keys) {
    return Engine::ToHex(
        Engine::Sha1(Engine::Md5(body) + keys.appId + user.username + user.password + keys.requestSalt));
}

std::string CalculateClansSignature(std::string_view body, const UserCredentials& user, const ServerKeys& keys) {
    return Engine::ToHex(Engine::Md5(std::string(body) + user.username + user.password + keys.clanRequestKey));
}

std::string CalculateDocumentHash(std::string_view document) { return Engine::ToHex(Engine::Sha1(document)); }

}  // namespace Qarn
