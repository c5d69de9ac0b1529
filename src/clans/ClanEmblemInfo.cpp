/*
 * Converts an emblem to the text for the clan server and back. Both directions walk through the
 * same table of members, so they agree on the order.
 */
#include "clans/ClanEmblemInfo.h"

#include <fmt/format.h>

#include <charconv>

#include "framework/Logging.h"

namespace Qarn {

// The order is part of the stored format: moving an entry would garble emblems that are already
// stored.
static constexpr std::int32_t ClanEmblemInfo::* Numbers[] = {
    &ClanEmblemInfo::version,     &ClanEmblemInfo::shield,       &ClanEmblemInfo::emblem,
    &ClanEmblemInfo::colorShield, &ClanEmblemInfo::colorEmblemA, &ClanEmblemInfo::colorEmblemB};

std::string ClanEmblemInfo::ToZgrBackend() const {
    std::string text;
    // Each number must lie within 0 to 255, or it takes more than two digits and shifts those
    // behind it.
    for (const auto number : Numbers) text += fmt::format("{:02x}", this->*number);
    return text;
}

bool ClanEmblemInfo::TryCreateFromZgrBackend(std::string_view hexstring, ClanEmblemInfo& emblem) {
    emblem = {};
    ClanEmblemInfo read;
    bool isValid = hexstring.size() == 2 * std::size(Numbers);
    for (std::size_t i = 0; isValid && i < std::size(Numbers); ++i) {
        const char* begin = hexstring.data() + 2 * i;
        std::uint8_t value = 0;
        // The end is checked because from_chars is content with one digit: "1g" would stop after
        // the 1.
        isValid = std::from_chars(begin, begin + 2, value, 16).ptr == begin + 2;
        read.*Numbers[i] = value;
    }
    if (!isValid || read.version != 0) {
        Brimwick::Logging::LogErrorFormat("TryCreateFromZgrBackend: Could not convert {0}", hexstring);
        return false;
    }
    // Copied when everything has been read, so a failure leaves the defaults and no half-read
    // emblem.
    emblem = read;
    return true;
}

}  // namespace Qarn
