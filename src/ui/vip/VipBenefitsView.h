#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Qarn {

class VipBenefitCategorizer;

// Component of a column that lists what a VIP level has more than a lower one: new features, then daily perks.
class VipBenefitsView final : public Engine::Component {
public:
    void DrawBenefitItems(std::int32_t lowerLevel, std::int32_t higherLevel, VipBenefitCategorizer& categorizer);
};

}  // namespace Qarn
