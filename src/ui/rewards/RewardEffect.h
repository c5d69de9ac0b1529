#pragma once

#include "engine/scene/Component.h"

namespace Qarn {

struct RewardItem;

// Component of ui/RewardEffect, the sparks behind a reward. Their colour says how precious it is.
class RewardEffect final : public Engine::Component {
public:
    void Init(const RewardItem& reward);
    // The sparks that are there fade away.
    void Stop();
};

}  // namespace Qarn
