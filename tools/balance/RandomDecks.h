#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "balance/Trials.h"
#include "cards/CardGroup.h"
#include "map/LevelDifficulty.h"

namespace Qarn {

using CardName = std::pair<CardGroup, std::string>;
constexpr const char* NoCard = "";  // in an empty place

// How many cards of each group a random deck has.
constexpr std::pair<CardGroup, std::size_t> Places[] = {
    {CardGroup::TOWER, 3}, {CardGroup::UNIT, 1}, {CardGroup::SPELL, 2}};

// What to play with random decks, as the words of the command line say.
struct RandomDeckOptions {
    LevelDifficulty difficulty;
    int decks = 20;  // in each level
    int seed = 1;
    std::vector<std::string> names;  // the other words

    // Without a word that names a difficulty, this one is played.
    static RandomDeckOptions Read(std::span<char*> words, LevelDifficulty difficulty);
};

// Returns the trials of a careful player, first those of the first level. In each group, one deck in four has an empty
// place, so that the others can be compared with it.
std::vector<Trial> RandomDeckTrials(std::span<const std::string> levels, const RandomDeckOptions& options);

// Returns the names of all cards of a group. Needs the configuration.
std::vector<std::string> FilesOf(CardGroup group);

// The lives that a battle cost, and one more for each wave that didn't come to it.
double Loss(const Outcome& outcome);

// How many lives something saves, and how far chance may have changed that.
struct Saving {
    double lives = 0, error = 0;

    // Chance alone brings one card in forty so far.
    bool IsClear() const { return lives > 2 * error; }
};

constexpr std::size_t FewestLevels = 3;  // in which each card should help

// Names the levels in which a card saves most, with the lives. They are negative, so that the most come first.
std::string FirstOf(std::vector<std::pair<double, std::string>>& levels);

}  // namespace Qarn
