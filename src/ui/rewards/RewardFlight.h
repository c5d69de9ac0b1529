#pragma once

#include <vector>

namespace Qarn {

class ResourceItemView;

// Lets gold, gems and energy fly from where they are shown to their bars, which then count up. The bars have to be
// frozen before the rewards are in the save: TopPanel::FreezeResourceBars.
void FlyToResourceBars(const std::vector<ResourceItemView*>& rewards);

}  // namespace Qarn
