#pragma once

#include <algorithm>
#include <array>
#include <functional>
#include <numeric>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "balance/Players.h"
#include "cards/CardGroup.h"
#include "map/LevelDifficulty.h"

namespace Qarn {

class TestBattle;

// A level that one player plays with each seed.
struct Trial {
    std::string level;
    LevelDifficulty difficulty;
    PlayStyle player;
    std::string label;
    // Names of cards that the deck lacks. If it doesn't have the first one anyway, nothing is played.
    std::string withoutCards;
    int powerLevel = 0;       // in place of the level's own, unless it is 0
    bool isBeginner = false;  // who has a deck of his own
    bool hasReadyDeck = false;
    bool hasAvatar = true;
    std::string gift = {};  // a tower that stands there from the start
    // In place of the usual one, unless it is empty. A card without a name leaves its place empty.
    std::vector<std::pair<CardGroup, std::string>> deck = {};
    int firstSeed = 1;
};

// What came out of a battle. Processes share it, so it has no pointers.
struct Outcome {
    bool won = false;
    int mana = 0;  // that is left over
    float seconds = 0;
    int purchases = 0;
    float builtSlots = 0;  // share of the places for towers
    int lives = 0;         // at the start
    int waves = 0;
    bool isArena = false;
    int rating = 0;                   // of the level's difficulty
    int scoreAfterBoss = 0;           // of a beginner's deck, if a land begins here and another one ends before it
    int lastCardUses = 0;             // how often the last card of a trial's own deck was played
    std::array<int, 32> livesLost{};  // in each wave

    int LivesLost() const { return std::accumulate(livesLost.begin(), livesLost.end(), 0); }
};

// Plays each trial with so many seeds, in as many processes as there are cores that the tool may use. Returns all
// outcomes of the first trial, then those of the second, and so on.
std::vector<Outcome> PlayAll(std::span<const Trial> trials, int seeds);

// Of outcomes of any kind: `value` is a member or a function.
double Average(const auto& outcomes, auto&& value) {
    double sum = 0;
    for (const auto& outcome : outcomes) sum += std::invoke(value, outcome);
    return sum / static_cast<double>(outcomes.size());
}

// Returns the levels of the game, in the order in which players meet them. Those of arenas come last.
std::vector<std::string> LevelNames();

// Lets the player play until the battle ends, for 20 minutes at most. Adds up the lives that each wave has cost; the
// last number is for all waves from there on. Returns whether the battle was won.
bool PlayToEnd(TestBattle& battle, BattlePlayer& player, std::span<int> livesLost);

}  // namespace Qarn
