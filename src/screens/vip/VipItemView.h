#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Qarn {

class VipBenefitCategorizer;

// Component of screens/VIP/Level: a VIP level with what it costs and brings.
class VipItemView final : public Engine::Component {
public:
    // Has to be called for one level after another, because all share the categorizer.
    void Init(std::int32_t level, std::int32_t playersLevel, VipBenefitCategorizer& categorizer);
};

}  // namespace Qarn
