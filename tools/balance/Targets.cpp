/*
 * Compares the outcomes of trials with the goals for the game's balance, and finds power levels
 * that meet the goal for lost lives. TargetCheck prints a miss as soon as it is certain. Some
 * verdicts need several trials, though: whether a level has a wave that punishes a missing card is
 * known only after its other decks, and the sums over all levels are judged in Finish. The fit
 * plays each trial at a row of power levels and reads the best one from how the losses grow.
 */
#include "balance/Targets.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/base/Enum.h"
#include "engine/base/Text.h"
#include "screens/preparation/LevelPreparationPopup.h"
#include "support/CampaignLevels.h"

namespace Qarn {

namespace {

// The share of the lives that the careful player should lose.
double ShareToLose(LevelDifficulty difficulty) {
    // Indexed by the value of the enum, so the order must match it, and a new difficulty needs a
    // share here.
    constexpr double Shares[] = {0.1, 0.3, 0.4, 0.5};
    return Shares[static_cast<std::size_t>(difficulty)];
}

// All outcomes must be of one trial, since the lives at the start are taken from the first.
double ShareLost(std::span<const Outcome> outcomes) {
    return Average(outcomes, &Outcome::LivesLost) / outcomes[0].lives;
}

// Gives (31 - 1) / 3 + 1 = 11 levels: 1, 4, 7 and so on up to 31. The loop below must make just as
// many trials, because FitPowerLevels cuts its lists by this number.
constexpr int LastPowerLevel = 31, PowerLevelStep = 3, PowerLevels = (LastPowerLevel - 1) / PowerLevelStep + 1;

// Returns the same battles at several power levels.
std::vector<Trial> WithPowerLevels(const std::vector<Trial>& trials) {
    std::vector<Trial> all;
    for (const Trial& trial : trials) {
        for (int level = 1; level <= LastPowerLevel; level += PowerLevelStep) {
            all.push_back(trial);
            all.back().powerLevel = level;
        }
    }
    return all;
}

// Prints the highest power level at which the player doesn't lose more than he should. The trials are those of one
// level and difficulty.
void PrintFit(std::span<const Trial> trials, std::span<const Outcome> outcomes) {
    const std::size_t seeds = outcomes.size() / trials.size();
    const double target = ShareToLose(trials[0].difficulty);
    // Stays 1 if the player loses too much even at the lowest level.
    double best = 1, before = 0;
    for (std::size_t i = 0; i < trials.size(); ++i) {
        const double lost = ShareLost(outcomes.subspan(i * seeds, seeds));
        if (lost <= target) {
            best = trials[i].powerLevel;
        } else if (i > 0 && before <= target) {
            // Interpolates where the loss crosses the target. With a target of 0.3, a loss of 0.2
            // at level 7 and 0.35 at level 10, this gives 7 + 3 * 0.1 / 0.15 = 9. The divisor is
            // above 0, as one loss is within the target and the other is not. If a higher level
            // fits again, it replaces this result.
            best += PowerLevelStep * (target - before) / (lost - before);
        }
        before = lost;
    }
    fmt::print("{}: power_level_{} {:.0f}\n", trials[0].level,
               Engine::ToLower(Engine::Enum::Name(trials[0].difficulty)), best);
}

}  // namespace

double PurchasesAMinute(std::span<const Outcome> outcomes) {
    // Divides the averages rather than averaging each battle's rate, so long battles weigh more.
    return 60 * Average(outcomes, &Outcome::purchases) / Average(outcomes, &Outcome::seconds);
}

// Keeps a pointer to the trial with the full deck and a span of its outcomes, so both must stay in
// place until the next such trial or Finish.
void TargetCheck::Add(const Trial& trial, std::span<const Outcome> outcomes) {
    if (trial.isBeginner) return AddBeginner(trial, outcomes);
    const double won = Average(outcomes, &Outcome::won);
    if (trial.player == PlayStyle::GREEDY) greedyWins_ += won;
    if (trial.player == PlayStyle::HASTY) hastyWins_ += won;
    if (trial.player != PlayStyle::CAREFUL) return;
    if (trial.withoutCards.empty()) {
        AddFullDeck(trial, outcomes);
    } else {
        AddOtherDeck(trial, outcomes, won);
    }
}

bool TargetCheck::Finish() {
    // The last level has no successor that would bring its verdict.
    FinishLevel();
    if (hastyWins_ > greedyWins_) Miss("it pays to call each wave at once");
    for (const auto& [label, result] : alone_) {
        const auto [wins, count] = result;
        // Exactly half is still allowed: 2 wins of 4 pass, 3 of 5 don't.
        if (2 * wins > count) Miss(fmt::format("{} wins {} of {} times", label, wins, count));
    }
    return isFine_;
}

double TargetCheck::BeginnersWins(std::string_view level) {
    constexpr std::ptrdiff_t FirstBattles = 10, Breath = 2;
    for (const CampaignLand& land : CampaignLands()) {
        const auto place = std::ranges::find(land.levels, level) - land.levels.begin();
        if (place == std::ssize(land.levels)) continue;
        // Compares addresses, so `land` has to be a reference into the list and not a copy.
        const bool isFirstLand = &land == &CampaignLands().front();
        // Comes before the test for the last boss, so a boss among these first places still asks
        // for 0.6.
        if (place < (isFirstLand ? FirstBattles : Breath)) return 0.6;
        // A goal of 0 can't be missed, so nothing is asked of a beginner at the last boss.
        return level == land.lastBoss ? 0 : 0.3;
    }
    return 0;  // no level of a campaign
}

void TargetCheck::AddBeginner(const Trial& trial, std::span<const Outcome> outcomes) {
    const double won = Average(outcomes, &Outcome::won), target = BeginnersWins(trial.level);
    if (won < target)
        Miss(fmt::format("{} normal: a beginner only wins {:.0f}% of the battles, not {:.0f}%", trial.level, 100 * won,
                         100 * target));
    // Both depend on the level and not on the seed, so the first outcome will do. The score is 0
    // where no boss comes before the level, and then there is nothing to compare.
    const int score = outcomes[0].scoreAfterBoss, rating = outcomes[0].rating;
    using enum LevelPreparationPopup::Difficulty;
    if (score > 0 && LevelPreparationPopup::GetDifficulty(static_cast<float>(score), rating) == Hard)
        Miss(fmt::format("{} normal: the difficulty_rating {} reads \"Hard\" to a beginner, whose deck has {}",
                         trial.level, rating, score));
}

void TargetCheck::AddFullDeck(const Trial& trial, std::span<const Outcome> outcomes) {
    // Must come before withoutHerd_ is set anew, or the verdict on the previous level would be
    // lost.
    FinishLevel();
    fullDeck_ = outcomes;
    // The first two levels teach the game, and chance makes the waves of arenas.
    constexpr std::size_t Lessons = 2;
    // Kept for later calls, because LevelNames reads all level files.
    static const std::vector<std::string> levels = LevelNames();
    const bool isLesson = std::ranges::find(levels, trial.level) < levels.begin() + Lessons;
    // Takes the level to be at fault until AddOtherDeck finds a wave that clears it.
    if (!isLesson && !outcomes[0].isArena) withoutHerd_ = &trial;

    constexpr double Tolerance = 0.2, FewestPurchases = 5, MostPurchases = 10, FewestSlots = 0.6;
    const double target = ShareToLose(trial.difficulty), purchases = PurchasesAMinute(outcomes);
    const double lost = ShareLost(outcomes), slots = Average(outcomes, &Outcome::builtSlots);
    // With a target of 0.3, losses from 10% to 50% pass.
    if (std::abs(lost - target) > Tolerance)
        Miss(trial, fmt::format("loses {:.0f}% of the lives, not {:.0f}%", 100 * lost, 100 * target));
    if (purchases < FewestPurchases || purchases > MostPurchases)
        Miss(trial, fmt::format("buys something {:.1f} times a minute, not 6 to 8 times", purchases));
    if (slots < FewestSlots) Miss(trial, fmt::format("only builds on {:.0f}% of the places", 100 * slots));
}

void TargetCheck::AddOtherDeck(const Trial& trial, std::span<const Outcome> outcomes, double won) {
    if (trial.label.starts_with("  only")) {
        auto& [wins, count] = alone_[trial.label.substr(2)];
        // A trial counts as one win if at least half of its seeds were won.
        wins += won >= 0.5;
        ++count;
    }
    for (int wave = 0; wave < outcomes[0].waves; ++wave) {
        const auto lost = [wave](const Outcome& each) { return each.livesLost[wave]; };
        // Only the loss beyond that of the full deck counts. Of 20 lives, a wave that costs 12
        // instead of 2 is enough, as 2 * 10 >= 20. One such wave with one deck clears the level.
        if (2 * (Average(outcomes, lost) - Average(fullDeck_, lost)) >= outcomes[0].lives) withoutHerd_ = nullptr;
    }
}

void TargetCheck::FinishLevel() {
    if (withoutHerd_) Miss(*withoutHerd_, "doesn't lose half of the lives in any wave, whatever the deck lacks");
    withoutHerd_ = nullptr;
}

void TargetCheck::Miss(const Trial& trial, std::string_view what) {
    Miss(fmt::format("{} {}: the careful player {}", trial.level, Engine::ToLower(Engine::Enum::Name(trial.difficulty)),
                     what));
}

void TargetCheck::Miss(std::string_view what) {
    fmt::print("{}\n", what);
    // Is never set back, so a single miss decides what Finish returns.
    isFine_ = false;
}

void FitPowerLevels(const std::vector<Trial>& trials, int seeds) {
    const std::vector<Trial> all = WithPowerLevels(trials);
    const std::vector<Outcome> outcomes = PlayAll(all, seeds);
    // With 4 seeds, each trial has 11 * 4 = 44 outcomes, and those of trial 2 start at 88.
    const auto battles = static_cast<std::size_t>(PowerLevels * seeds);
    for (std::size_t i = 0; i < trials.size(); ++i) {
        PrintFit(std::span(all).subspan(i * PowerLevels, PowerLevels),
                 std::span(outcomes).subspan(i * battles, battles));
    }
}

}  // namespace Qarn
