#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Qarn {

// What a clan's emblem looks like: a shield, and a symbol of two layers. Each has its own colour.
struct ClanEmblemInfo {
    std::int32_t version = 0;
    std::int32_t shield = 0, emblem = 0;  // numbers of figures
    std::int32_t colorShield = 0, colorEmblemA = 0, colorEmblemB = 0;

    // The text that the clan server stores: two hexadecimal digits for each number.
    std::string ToZgrBackend() const;
    // Returns false and logs an error if the text isn't an emblem.
    static bool TryCreateFromZgrBackend(std::string_view hexstring, ClanEmblemInfo& emblem);

    friend bool operator==(const ClanEmblemInfo&, const ClanEmblemInfo&) = default;
};

}  // namespace Qarn
