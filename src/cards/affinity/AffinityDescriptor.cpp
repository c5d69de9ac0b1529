/*
 * Keeps the fixed table of affinity keywords and sprite names, and searches it to turn a keyword
 * back into its domain.
 */
#include "cards/affinity/AffinityDescriptor.h"

#include <array>
#include <cstddef>

namespace Qarn {

const AffinityDescriptor& GetAffinityDescriptor(AffinityDomain domain) {
    // Indexed by the domain's number, so the entries must stay in the order of AffinityDomain. The
    // at() below throws for a number outside the table.
    static constexpr std::array<AffinityDescriptor, 4> descriptors = {{
        {"neutral", "menu_affinity_neutral", "", "", "card_scorebanner_neutral"},
        {"sun", "menu_affinity_sun", "card_affinity_sun", "dash_layer_domain_sun", "card_scorebanner_sun"},
        {"moon", "menu_affinity_moon", "card_affinity_moon", "dash_layer_domain_moon", "card_scorebanner_moon"},
        {"cloud", "menu_affinity_cloud", "card_affinity_cloud", "dash_layer_domain_cloud", "card_scorebanner_cloud"},
    }};
    return descriptors.at(static_cast<std::size_t>(domain));
}

std::optional<AffinityDomain> GetAffinityDomainForKey(std::string_view key) {
    for (const AffinityDomain domain : Engine::Enum::Values<AffinityDomain>()) {
        if (GetAffinityDescriptor(domain).key == key) return domain;
    }
    return std::nullopt;
}

}  // namespace Qarn
