#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "levels/locations/BattleLocation.h"
#include "support/TestBattle.h"

namespace Qarn {

// How a battle on the map of an event ended.
struct EventOutcome {
    bool won = false;
    int score = 0;  // that the battle names
    float seconds = 0;
    std::array<int, 16> livesLost{};  // in each wave
};

// The map nodes with a battle.
std::vector<const MapNodeData*> BattlesOf(const BattleLocation& location);

// Lets the careful player play a battle of the map, with a share of the deck score that it names. Each seed is the next
// one of its battles.
EventOutcome PlayEventBattle(TestBattle& battle, const std::shared_ptr<BattleLocation>& location, float share,
                             std::int32_t seed, std::string_view withoutCards = "");

// Says how many were won, how long they took, and how many lives each wave cost.
std::string Describe(std::span<const EventOutcome> outcomes);

}  // namespace Qarn
