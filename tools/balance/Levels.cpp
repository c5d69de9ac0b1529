/*
 * Turns the words of the command line into Options, those into a flat list of trials, and has
 * PlayAll play each trial with the same number of seeds. The outcomes come back in one vector in
 * the order of the trials, and PlayLevels cuts it into equal slices by index. Each slice becomes a
 * row of the table or, for "check", goes to TargetCheck, whose verdict is then the result. With
 * "fit", the trials go to FitPowerLevels instead, and no table is printed.
 */
#include "balance/Levels.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <limits>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "balance/Players.h"
#include "balance/Targets.h"
#include "balance/Trials.h"
#include "balance/Words.h"
#include "support/PlayersBattle.h"

namespace Qarn {

namespace {

// What to play. An empty list means everything.
struct Options {
    std::vector<std::string> levels;
    std::vector<LevelDifficulty> difficulties;
    std::vector<PlayStyle> players;
    // Unlike the three lists above, this one isn't filled when it is empty: without a tower among
    // the words, no trial has a gift.
    std::vector<std::string> gifts;  // towers
    // While seeds is 0, no number has been read yet. Read relies on that to tell the first number
    // from later ones.
    int seeds = 0, firstSeed = 1;
    bool comparesCards = false, comparesKinds = false, hasReadyDeck = false, isBeginner = false, hasAvatar = true,
         checks = false, fits = false;
};

// Tries the meanings of a word in a fixed order and takes the first that fits, so a level named
// like a play style couldn't be chosen. The paths of levels and towers are relative, so this has
// to run in the directory that has content in it. A word without a meaning throws.
Options Read(std::span<char*> words) {
    Options options;
    for (const std::string_view word : words) {
        // The first number is how many seeds to play, and a later one is the first seed: "50 7"
        // plays 50 seeds, with 7 as the first. The whole word has to be digits, so "3x" goes on to
        // the names of levels, and numbers below 1 become 1.
        int number = 0;
        if (const auto difficulty = Find<LevelDifficulty>(word)) {
            options.difficulties.push_back(*difficulty);
        } else if (const auto player = Find<PlayStyle>(word)) {
            options.players.push_back(*player);
        } else if (word == "cards") {
            options.comparesCards = true;
        } else if (word == "kinds") {
            options.comparesKinds = true;
        } else if (word == "check") {
            // A check includes both comparisons, which is why 'ready' is refused along with it
            // below.
            options.checks = options.comparesCards = options.comparesKinds = true;
        } else if (word == "fit") {
            options.fits = true;
        } else if (word == "ready") {
            options.hasReadyDeck = true;
        } else if (word == "beginner") {
            options.isBeginner = true;
        } else if (word == "alone") {
            options.hasAvatar = false;
        } else if (std::from_chars(word.data(), word.data() + word.size(), number).ptr == word.data() + word.size()) {
            (options.seeds == 0 ? options.seeds : options.firstSeed) = std::max(number, 1);
        } else if (std::filesystem::exists(fmt::format("content/level/{}.txt", word))) {
            options.levels.emplace_back(word);
        } else if (std::filesystem::exists(fmt::format("content/cards/tower/{}.txt", word))) {
            options.gifts.emplace_back(word);
        } else {
            throw std::runtime_error(fmt::format("there is no level or tower {}: see --help", word));
        }
    }
    if (options.hasReadyDeck && (options.comparesCards || options.comparesKinds)) {
        throw std::runtime_error(
            "the gallery's decks are always complete: leave out 'ready', or 'cards', 'kinds' and 'check'");
    }
    if (options.isBeginner && options.checks)
        throw std::runtime_error("'check' plays as a beginner anyway: leave out 'beginner'");
    constexpr int UsualSeeds = 20;
    // The default has to wait until the loop is over, as a seeds that isn't 0 would make the first
    // number the first seed.
    if (options.seeds == 0) options.seeds = UsualSeeds;
    const auto fill = [](auto& chosen, auto&& all) {
        if (chosen.empty()) chosen.assign(all.begin(), all.end());
    };
    fill(options.levels, LevelNames());
    // A new player sees no arenas, whose waves chance makes.
    if (options.isBeginner) std::erase_if(options.levels, [](const auto& name) { return name.starts_with("arena"); });
    fill(options.difficulties, Engine::Enum::Values<LevelDifficulty>());
    // These replace the players that the words name. "fit" comes last and so wins over "check",
    // and the fill below leaves both choices alone as they aren't empty.
    if (options.checks) options.players = {PlayStyle::GREEDY, PlayStyle::HASTY, PlayStyle::CAREFUL};
    if (options.fits) options.players = {PlayStyle::CAREFUL};
    fill(options.players, Engine::Enum::Values<PlayStyle>());
    return options;
}

// Nests levels, difficulties and players in this order, so the trials of one level and difficulty
// are neighbours. PlayLevels needs that to print one heading for each such group. The plain trial
// of a player comes ahead of his variants with a gift or fewer cards.
std::vector<Trial> TrialsFor(const Options& options) {
    std::vector<Trial> trials;
    for (const std::string& level : options.levels) {
        for (const LevelDifficulty difficulty : options.difficulties) {
            // Only levels with a positive target for beginners get the extra trial, and only on
            // Normal.
            const bool isForBeginners = difficulty == LevelDifficulty::Normal && TargetCheck::BeginnersWins(level) > 0;
            if (options.checks && isForBeginners)
                trials.push_back({level, difficulty, PlayStyle::GREEDY, "", "", 0, true});
            for (const PlayStyle player : options.players) {
                trials.push_back({level, difficulty, player, Engine::ToLower(Engine::Enum::Name(player)), ""});
                for (const std::string& gift : options.gifts) {
                    trials.push_back({level, difficulty, player, fmt::format("  + {}", gift), ""});
                    trials.back().gift = gift;
                }
                // The variants below take cards from the deck, and these two styles are left out
                // of them, though they do get gifts.
                if (player == PlayStyle::IDLE || player == PlayStyle::AUTOPLAY) continue;
                // Under a check, only careful players are compared card by card. The others add
                // just their plain and gift trials.
                if (options.checks && player != PlayStyle::CAREFUL) continue;
                const auto cards = PlayersBattle::CardsFor(std::numeric_limits<std::int32_t>::max());
                for (const auto& [group, card] : cards) {
                    if (!options.comparesCards) break;
                    trials.push_back({level, difficulty, player, fmt::format("  without {}", card), std::string(card)});
                }
                for (const auto& [group, card] : cards) {
                    if (!options.comparesKinds || group != CardGroup::TOWER) continue;
                    // A trial can only name the cards to leave out, so "only A" among the towers
                    // A, B and C is written as "B C ". Cards of other groups stay in the deck.
                    std::string others;
                    for (const auto& [otherGroup, other] : cards) {
                        if (otherGroup == group && other != card) others += fmt::format("{} ", other);
                    }
                    trials.push_back({level, difficulty, player, fmt::format("  only {}", card), others});
                }
            }
        }
    }
    if (options.isBeginner) {
        for (Trial& trial : trials) trial.isBeginner = true;
    }
    // Runs after the list is complete, so that the beginners' trials of a check get these settings
    // too.
    for (Trial& trial : trials) {
        trial.hasReadyDeck = options.hasReadyDeck;
        trial.hasAvatar = options.hasAvatar;
        trial.firstSeed = options.firstSeed;
    }
    return trials;
}

// Prints one row under the heading from PlayLevels, so the widths and the order of the columns
// must match there. The number of waves comes from the first outcome: there has to be one, and the
// others need as many entries in livesLost.
void Print(const Trial& trial, std::span<const Outcome> outcomes) {
    std::string waves;
    for (int wave = 0; wave < outcomes[0].waves; ++wave) {
        waves += fmt::format("{:5.1f}", Average(outcomes, [&](const Outcome& each) { return each.livesLost[wave]; }));
    }
    fmt::print("  {:18}{:4.0f}%{:6.1f} {:5.0f}{:6.0f} {:5.1f} {:5.0f}%  {}\n", trial.label,
               100 * Average(outcomes, &Outcome::won), Average(outcomes, &Outcome::LivesLost),
               Average(outcomes, &Outcome::mana), Average(outcomes, &Outcome::seconds), PurchasesAMinute(outcomes),
               100 * Average(outcomes, &Outcome::builtSlots), waves);
}

}  // namespace

bool PlayLevels(std::span<char*> words) {
    const Options options = Read(words);
    const std::vector<Trial> trials = TrialsFor(options);
    if (options.fits) {
        FitPowerLevels(trials, options.seeds);
        return true;
    }

    const std::vector<Outcome> all = PlayAll(trials, options.seeds);
    const auto seeds = static_cast<std::size_t>(options.seeds);
    TargetCheck check;
    for (std::size_t i = 0; i < trials.size(); ++i) {
        const Trial& trial = trials[i];
        // With 20 seeds, trial 2 has the outcomes 40 to 59.
        const auto outcomes = std::span(all).subspan(i * seeds, seeds);
        const bool isPlayed = outcomes[0].waves > 0;  // unless the deck lacks the card anyway
        if (options.checks) {
            if (isPlayed) check.Add(trial, outcomes);
            continue;
        }
        // Printed even if the first trial of the group wasn't played, since the later rows need it
        // as well.
        if (i == 0 || trial.level != trials[i - 1].level || trial.difficulty != trials[i - 1].difficulty) {
            fmt::print("{:21}won  lost  mana  time  buys  slots  lives lost in each wave\n",
                       fmt::format("{} {}", trial.level, Engine::ToLower(Engine::Enum::Name(trial.difficulty))));
        }
        if (isPlayed) Print(trial, outcomes);
    }
    // Finish runs only for a check; otherwise the result is true.
    return !options.checks || check.Finish();
}

}  // namespace Qarn
