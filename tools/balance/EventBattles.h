#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "levels/locations/BattleLocation.h"
#include "support/PlayersBattle.h"

namespace Qarn {

// How a battle on the map of an event ended.
struct EventOutcome {
    bool won = false;
    int stars = 0;
    int score = 0;  // that the battle names
    float seconds = 0;
    std::array<int, 16> livesLost{};  // in each wave
    std::array<char, 32> level{};     // such as "arena_caravan"
};

// The map nodes with a battle.
std::vector<const MapNodeData*> BattlesOf(const BattleLocation& location);

// Another battle of the map for each seed. It comes to all of them even if each seed has another map.
const MapNodeData& BattleFor(const BattleLocation& location, std::int32_t seed);

// The deck score that the chosen battle names.
std::int32_t DeckScoreOf(const BattleLocation& location);

// Lets the careful player play the chosen battle, with a share of the deck score that it names.
EventOutcome PlayEventBattle(PlayersBattle& battle, const std::shared_ptr<BattleLocation>& location, float share,
                             std::int32_t seed, std::string_view withoutCards = "");

// Says how many were won, how long they took, and how many lives each wave cost.
std::string Describe(std::span<const EventOutcome> outcomes);

// Says how many were won on each level.
std::string DescribeLevels(std::span<const EventOutcome> outcomes);

}  // namespace Qarn
