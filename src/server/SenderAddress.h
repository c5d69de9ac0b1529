#pragma once

#include <string>
#include <string_view>

namespace Qarn {

// Returns the address against whose limits a request counts. `peer` is the other end of the connection, and
// `forwardedFor` the header X-Forwarded-For, or empty. The header only counts if a proxy in a private network has sent
// it: anybody else could invent addresses.
//
// One player can have many addresses of IPv6, so this returns only their network.
std::string SenderAddress(std::string_view peer, std::string_view forwardedFor);

}  // namespace Qarn
