#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/templates/TextKey.h"
#include "engine/text/Label.h"

namespace Qarn {

// A banner of the home screen: something that the player could do today.
struct DashboardFeature {
    std::string picture;  // a sprite
    // Texts that are empty leave their lines out.
    Engine::TextKey title, subtitle, text;
    Engine::TextArguments arguments = {};  // of the text
    std::function<void()> navigate = {};   // what a tap does; empty if the banner only informs
};

// Returns the banners for the player as things are now, in the order in which the home screen shows them.
std::vector<DashboardFeature> ListDashboardFeatures();

}  // namespace Qarn
