#include "server/SenderAddress.h"

#include <arpa/inet.h>

#include <algorithm>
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

// Some proxies add the port of the connection: 1.2.3.4:5555 or [2001:db8::1]:5555, and maybe quotes around it.
std::string_view WithoutPort(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of("\"["), text.size()));
    text = text.substr(0, text.find_first_of("]\""));
    const std::size_t colon = text.find(':');
    return colon == text.rfind(':') ? text.substr(0, colon) : text;  // a bare address of IPv6 has several colons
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
    const auto forwarded = Parse(WithoutPort(Engine::Trim(forwardedFor.substr(forwardedFor.rfind(',') + 1))));
    if (forwarded && IsPrivate(*address)) address = forwarded;
    constexpr std::size_t NetworkBytes = 8;
    const std::size_t size = IN6_IS_ADDR_V4MAPPED(&*address) ? sizeof(in6_addr) : NetworkBytes;
    return Engine::ToHex({reinterpret_cast<const char*>(address->s6_addr), size});
}

}  // namespace Qarn
