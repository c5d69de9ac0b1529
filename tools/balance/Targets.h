#pragma once

#include <map>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "balance/Trials.h"

namespace Qarn {

double PurchasesAMinute(std::span<const Outcome> outcomes);

// Prints which levels aren't as README.md says that they should be.
class TargetCheck {
public:
    // Takes the trials of a level one after the other. Those of other decks come after the one with all cards.
    void Add(const Trial& trial, std::span<const Outcome> outcomes);
    // Returns whether all is well.
    bool Finish();
    // Returns the share of the battles at Normal that the greedy player should win with the deck of a beginner.
    static double BeginnersWins(std::string_view level);

private:
    void AddBeginner(const Trial& trial, std::span<const Outcome> outcomes);
    void AddFullDeck(const Trial& trial, std::span<const Outcome> outcomes);
    void AddOtherDeck(const Trial& trial, std::span<const Outcome> outcomes, double won);
    void FinishLevel();
    void Miss(const Trial& trial, std::string_view what);
    void Miss(std::string_view what);

    double greedyWins_ = 0, hastyWins_ = 0;
    std::map<std::string, std::pair<int, int>> alone_;  // how often a single kind of tower won
    std::span<const Outcome> fullDeck_;                 // of the level that is checked
    const Trial* withoutHerd_ = nullptr;                // the same, until a wave has been found that needs its answer
    bool isFine_ = true;
};

// Plays each of the battles at several power levels, and prints the highest at which the player doesn't lose more than
// he should.
void FitPowerLevels(const std::vector<Trial>& trials, int seeds);

}  // namespace Qarn
