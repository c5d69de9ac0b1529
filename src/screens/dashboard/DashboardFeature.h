#pragma once

#include <functional>
#include <string>
#include <vector>

#include "framework/localization/LocTextConfig.h"

namespace Qarn {

struct DashboardNews;

// A banner of the home screen: something that the player could do today.
struct DashboardFeature {
    std::string picture;  // a sprite, without which the banner isn't shown
    // Texts that are empty leave their lines out.
    Brimwick::LocTextConfig title = {}, subtitle = {}, text = {};
    std::string badge = {};                                   // a few letters on its corner
    std::function<void()> navigate = {};                      // what a tap does; empty if the banner only informs
    std::function<Brimwick::LocTextConfig()> countdown = {};  // the text, if it changes each second
};

// Returns the banners for the player as things are now, in the order in which the home screen shows them. News are null
// until they have been loaded.
std::vector<DashboardFeature> ListDashboardFeatures(const DashboardNews* news = nullptr);

}  // namespace Qarn
