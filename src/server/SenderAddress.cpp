#include "server/SenderAddress.h"

#include <arpa/inet.h>

#include <optional>

#include "engine/base/Hash.h"
#include "engine/base/Text.h"

namespace Qarn {

namespace {

// IPv6 has the addresses of IPv4, too: ::ffff:192.168.0.1
std::optional<in6_addr> Parse(std::string_view text) {
    const std::string name = (text.find(':') == text.npos ? "::ffff:" : "") + std::string(text);
    in6_addr address;
    return inet_pton(AF_INET6, name.c_str(), &address) == 1 ? std::optional(address) : std::nullopt;
}

bool IsPrivate(const in6_addr& address) {
    const auto& bytes = address.s6_addr;
    if (!IN6_IS_ADDR_V4MAPPED(&address)) return IN6_IS_ADDR_LOOPBACK(&address) || (bytes[0] & 0xfe) == 0xfc;
    const int first = bytes[12], second = bytes[13];
    return first == 127 || first == 10 || (first == 192 && second == 168) || (first == 172 && second / 16 == 1);
}

}  // namespace

std::string SenderAddress(std::string_view peer, std::string_view forwardedFor) {
    std::optional<in6_addr> address = Parse(peer);
    if (!address) return std::string(peer);
    // Each proxy adds the address from which it got the request.
    const auto forwarded = Parse(Engine::Trim(forwardedFor.substr(forwardedFor.rfind(',') + 1)));
    if (forwarded && IsPrivate(*address)) address = forwarded;
    constexpr std::size_t NetworkBytes = 8;
    const std::size_t size = IN6_IS_ADDR_V4MAPPED(&*address) ? sizeof(in6_addr) : NetworkBytes;
    return Engine::ToHex({reinterpret_cast<const char*>(address->s6_addr), size});
}

}  // namespace Qarn
