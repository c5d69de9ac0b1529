#pragma once

#include <cstddef>
#include <cstdint>

#include "engine/scene/Component.h"

namespace Qarn {

struct ClanQuests;

// How much of a task is done. Each value includes the one before.
struct ClanQuestsSlotValues {
    std::int64_t others = 0;         // what the other members have done
    std::int64_t all = 0;            // with what the player has done
    std::int64_t withIncrement = 0;  // with what the last battle adds

    static ClanQuestsSlotValues Of(const ClanQuests& quests, std::size_t row, std::size_t slot);
};

// Component of screens/ClanQuests/Bar: the player sees what others have done for a task, and what they have done
// themselves.
class ClanQuestsProgressBar final : public Engine::Component {
public:
    static constexpr float FILL_BAR_DURATION = 0.25f;

    void SetValues(const ClanQuestsSlotValues& values, std::int64_t total, bool animate = false);
};

}  // namespace Qarn
