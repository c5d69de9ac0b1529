#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <functional>
#include <limits>
#include <map>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "balance/Assaults.h"
#include "balance/ClanBoards.h"
#include "balance/Clans.h"
#include "balance/Collection.h"
#include "balance/Endless.h"
#include "balance/Invasions.h"
#include "balance/Merchant.h"
#include "balance/Month.h"
#include "balance/Offers.h"
#include "balance/Players.h"
#include "balance/Quests.h"
#include "balance/Raids.h"
#include "balance/ReadyPlayer.h"
#include "balance/SharedOutcomes.h"
#include "balance/Trials.h"
#include "cards/library/CardsGenerator.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "engine/base/Text.h"
#include "support/CampaignLevels.h"
#include "support/PlayersBattle.h"
#include "support/SpellTrial.h"

namespace {

using namespace Qarn;

constexpr std::string_view Help =
    R"(Plays levels without a display, and tells how hard they are, or what spells are worth.

    balance [check] [fit] [LEVEL...] [DIFFICULTY...] [PLAYER...] [TOWER...] [SEEDS] [cards] [kinds] [ready] [beginner]
            [alone]

    balance                          all levels at all difficulties, by all players, 20 times each
    balance thin_ice normal 100      one level at one difficulty, 100 times
    balance careful cards            also without each card: how much does it matter?
    balance careful kinds            also with a single kind of tower
    balance careful archer goldfish  also with one of these towers, which costs nothing: how much does it help?
    balance ready                    with the decks that the gallery deals, which have spells for each level
    balance beginner                 as a new player, who has won each battle before this one once
    balance alone                    without the player's avatar
    balance check two_roads          what misses the targets that README.md explains
    balance fit two_roads            the power levels at which the careful player loses as many lives as he should
    balance spells                   the health that each spell takes, saves or gives for its mana
    balance collection hard 300      which cards help where: 300 random decks of six in each campaign level
    balance collection hard 300 2    the same with other decks and other chance
    balance spell_levels [DIFFICULTY] [DECKS [SEED]] [SPELL...]
                                     in which campaign levels decks do better with a spell than without it
    balance answers                  which towers and heroes are good against each enemy
    balance month                    how many new cards players get, and how many have enough for assaults
    balance quests                   how many battles each quest takes, and what quests and missions bring in a day
    balance boards                   how many battles each task of the clans' boards takes
    balance offers                   whether the shop's offers save as much as they say
    balance clans                    what it is worth to members of clans to help each other
    balance merchant                 what the merchant is worth to players who visit him each day
    balance endless [SEEDS]          how long players last in the arenas of clan quests
    balance invasions                what invasions bring in 30 days
    balance raids [NAME...] [SEEDS [FIRST]]
                                     how hard the grades of raids are, and what raids bring in 30 days
    balance assaults [SEEDS]         the same for assaults, and which cards win under which affinity
    balance player DIR LEVEL [DAYS]  creates a player of this level, for ./play --player DIR; with days, he has the cards
                                     and all else that so many days of 40 minutes bring

Difficulties are normal, hard, vorrel and nightmare. Players are
    idle       who only watches,
    greedy     who spends all mana at once, on whatever there is,
    hasty      who does the same, and calls each wave as soon as he can,
    careful    who looks at what is coming, and saves for what helps most,
    autoplay   the game's own, with the deck that it picks.
)";

void PrintSpells() {
    TestBattle battle;
    SpellTrial trial(battle);
    fmt::print("Health for 100 mana at each rank, in parts of what the card's score promises\n");
    fmt::print("{:18}{:>5}{:>7}{:>7}{:>7}\n", "", "mana", "rank 1", "2", "3");
    for (const CardBaseId id : GameManager::Instance()->FuseEvolveCardLibrary()->GetCardBaseIds(CardGroup::SPELL)) {
        const std::string& file = CardsGenerator::GenerateCardsByIds({id}, false).at(0).CardDescriptor().base.file;
        std::string line;
        std::int32_t cost = 0;
        for (std::int32_t rank = 1; rank <= 3; ++rank) {
            const Card& card = battle.NewCard(CardGroup::SPELL, file, rank);
            cost = card.TypeObject().CastingCost();
            const float promised = static_cast<float>(cost * card.Score()) / 10'000;
            const float worth = trial.Worth(file, rank) / promised;
            line += worth > 0 ? fmt::format("{:7.0f}", worth) : "      -";
        }
        fmt::print("{:18}{:5}{}\n", file, cost, line);
    }
}

// What to play. An empty list means everything.
struct Options {
    std::vector<std::string> levels;
    std::vector<LevelDifficulty> difficulties;
    std::vector<PlayStyle> players;
    std::vector<std::string> gifts;  // towers
    int seeds = 20;
    int deckSeed = 1;  // for the random decks of `collection`
    bool showsCollection = false;
    bool comparesCards = false, comparesKinds = false, hasReadyDeck = false, isBeginner = false, hasAvatar = true,
         checks = false, fits = false;
};

// Returns the value of an enumeration that is written in lower case.
template <class E>
std::optional<E> Find(std::string_view word) {
    for (const E value : Engine::Enum::Values<E>()) {
        if (Engine::ToLower(Engine::Enum::Name(value)) == word) return value;
    }
    return {};
}

Options Read(std::span<char*> words) {
    Options options;
    bool hasSeeds = false;
    for (const std::string_view word : words) {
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
            options.checks = options.comparesCards = options.comparesKinds = true;
        } else if (word == "fit") {
            options.fits = true;
        } else if (word == "collection") {
            options.showsCollection = true;
        } else if (word == "ready") {
            options.hasReadyDeck = true;
        } else if (word == "beginner") {
            options.isBeginner = true;
        } else if (word == "alone") {
            options.hasAvatar = false;
        } else if (std::from_chars(word.data(), word.data() + word.size(), number).ptr == word.data() + word.size()) {
            (hasSeeds ? options.deckSeed : options.seeds) = std::max(number, 1);
            hasSeeds = true;
        } else if (std::filesystem::exists(fmt::format("content/level/{}.txt", word))) {
            options.levels.emplace_back(word);
        } else if (std::filesystem::exists(fmt::format("content/cards/tower/{}.txt", word))) {
            options.gifts.emplace_back(word);
        } else {
            throw std::runtime_error(fmt::format("there is no level or tower {}\n\n{}", word, Help));
        }
    }
    if (options.hasReadyDeck && (options.comparesCards || options.comparesKinds)) {
        throw std::runtime_error(
            "the gallery's decks are always complete: leave out 'ready', or 'cards', 'kinds' and 'check'");
    }
    if (options.isBeginner && options.checks)
        throw std::runtime_error("'check' plays as a beginner anyway: leave out 'beginner'");
    const auto fill = [](auto& chosen, auto&& all) {
        if (chosen.empty()) chosen.assign(all.begin(), all.end());
    };
    fill(options.levels, options.showsCollection ? CampaignLevels() : LevelNames());
    // A new player sees no arenas, whose waves chance makes.
    if (options.isBeginner) std::erase_if(options.levels, [](const auto& name) { return name.starts_with("arena"); });
    fill(options.difficulties, Engine::Enum::Values<LevelDifficulty>());
    if (options.checks) options.players = {PlayStyle::GREEDY, PlayStyle::HASTY, PlayStyle::CAREFUL};
    if (options.fits) options.players = {PlayStyle::CAREFUL};
    fill(options.players, Engine::Enum::Values<PlayStyle>());
    return options;
}

std::vector<Trial> TrialsFor(const Options& options) {
    constexpr std::size_t FirstBattles = 10;
    std::vector<Trial> trials;
    for (const std::string& level : options.levels) {
        for (const LevelDifficulty difficulty : options.difficulties) {
            const bool isFirstBattle = difficulty == LevelDifficulty::Normal && VictoriesBefore(level) < FirstBattles;
            if (options.checks && isFirstBattle)
                trials.push_back({level, difficulty, PlayStyle::GREEDY, "", "", 0, true});
            for (const PlayStyle player : options.players) {
                trials.push_back({level, difficulty, player, Engine::ToLower(Engine::Enum::Name(player)), ""});
                for (const std::string& gift : options.gifts) {
                    trials.push_back({level, difficulty, player, fmt::format("  + {}", gift), ""});
                    trials.back().gift = gift;
                }
                if (player == PlayStyle::IDLE || player == PlayStyle::AUTOPLAY) continue;
                if (options.checks && player != PlayStyle::CAREFUL) continue;
                const auto cards = PlayersBattle::CardsFor(std::numeric_limits<std::int32_t>::max());
                for (const auto& [group, card] : cards) {
                    if (!options.comparesCards) break;
                    trials.push_back({level, difficulty, player, fmt::format("  without {}", card), std::string(card)});
                }
                for (const auto& [group, card] : cards) {
                    if (!options.comparesKinds || group != CardGroup::TOWER) continue;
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
    for (Trial& trial : trials) {
        trial.hasReadyDeck = options.hasReadyDeck;
        trial.hasAvatar = options.hasAvatar;
    }
    return trials;
}

double PurchasesAMinute(std::span<const Outcome> outcomes) {
    return 60 * Average(outcomes, &Outcome::purchases) / Average(outcomes, &Outcome::seconds);
}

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

// --- Targets

// The share of the lives that the careful player should lose.
double ShareToLose(LevelDifficulty difficulty) {
    constexpr double Shares[] = {0.1, 0.3, 0.4, 0.5};
    return Shares[static_cast<std::size_t>(difficulty)];
}

double ShareLost(std::span<const Outcome> outcomes) {
    return Average(outcomes, &Outcome::LivesLost) / outcomes[0].lives;
}

// Tells what misses a target.
class Check {
public:
    // The trials of other decks come after the one with all cards.
    void Add(const Trial& trial, std::span<const Outcome> outcomes) {
        const double won = Average(outcomes, &Outcome::won);
        if (trial.isBeginner) return AddBeginner(trial, won);
        if (trial.player == PlayStyle::GREEDY) greedyWins_ += won;
        if (trial.player == PlayStyle::HASTY) hastyWins_ += won;
        if (trial.player != PlayStyle::CAREFUL) return;
        if (trial.withoutCards.empty()) {
            AddFullDeck(trial, outcomes);
        } else {
            AddOtherDeck(trial, outcomes, won);
        }
    }
    // Returns whether all is well.
    bool Finish() {
        FinishLevel();
        if (hastyWins_ > greedyWins_) Miss("it pays to call each wave at once");
        for (const auto& [label, result] : alone_) {
            const auto [wins, count] = result;
            if (2 * wins > count) Miss(fmt::format("{} wins {} of {} times", label, wins, count));
        }
        return isFine_;
    }

private:
    void AddBeginner(const Trial& trial, double won) {
        constexpr double FewestWins = 0.6;
        if (won < FewestWins)
            Miss(fmt::format("{} normal: a beginner only wins {:.0f}% of the battles, not {:.0f}%", trial.level,
                             100 * won, 100 * FewestWins));
    }
    void AddFullDeck(const Trial& trial, std::span<const Outcome> outcomes) {
        FinishLevel();
        fullDeck_ = outcomes;
        // The first two levels teach the game, and chance makes the waves of arenas.
        constexpr std::size_t Lessons = 2;
        static const std::vector<std::string> levels = LevelNames();
        const bool isLesson = std::ranges::find(levels, trial.level) < levels.begin() + Lessons;
        if (!isLesson && !outcomes[0].isArena) withoutHerd_ = &trial;

        constexpr double Tolerance = 0.2, FewestPurchases = 5, MostPurchases = 10, FewestSlots = 0.6;
        const double target = ShareToLose(trial.difficulty), purchases = PurchasesAMinute(outcomes);
        const double lost = ShareLost(outcomes), slots = Average(outcomes, &Outcome::builtSlots);
        if (std::abs(lost - target) > Tolerance)
            Miss(trial, fmt::format("loses {:.0f}% of the lives, not {:.0f}%", 100 * lost, 100 * target));
        if (purchases < FewestPurchases || purchases > MostPurchases)
            Miss(trial, fmt::format("buys something {:.1f} times a minute, not 6 to 8 times", purchases));
        if (slots < FewestSlots) Miss(trial, fmt::format("only builds on {:.0f}% of the places", 100 * slots));
    }
    void AddOtherDeck(const Trial& trial, std::span<const Outcome> outcomes, double won) {
        if (trial.label.starts_with("  only")) {
            auto& [wins, count] = alone_[trial.label.substr(2)];
            wins += won >= 0.5;
            ++count;
        }
        for (int wave = 0; wave < outcomes[0].waves; ++wave) {
            const auto lost = [wave](const Outcome& each) { return each.livesLost[wave]; };
            if (2 * (Average(outcomes, lost) - Average(fullDeck_, lost)) >= outcomes[0].lives) withoutHerd_ = nullptr;
        }
    }
    void FinishLevel() {
        if (withoutHerd_) Miss(*withoutHerd_, "doesn't lose half of the lives in any wave, whatever the deck lacks");
        withoutHerd_ = nullptr;
    }
    void Miss(const Trial& trial, std::string_view what) {
        Miss(fmt::format("{} {}: the careful player {}", trial.level,
                         Engine::ToLower(Engine::Enum::Name(trial.difficulty)), what));
    }
    void Miss(std::string_view what) {
        fmt::print("{}\n", what);
        isFine_ = false;
    }

    double greedyWins_ = 0, hastyWins_ = 0;
    std::map<std::string, std::pair<int, int>> alone_;  // how often a single kind of tower won
    std::span<const Outcome> fullDeck_;                 // of the level that is checked
    const Trial* withoutHerd_ = nullptr;                // the same, until a wave has been found that needs its answer
    bool isFine_ = true;
};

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
    double best = 1, before = 0;
    for (std::size_t i = 0; i < trials.size(); ++i) {
        const double lost = ShareLost(outcomes.subspan(i * seeds, seeds));
        if (lost <= target) {
            best = trials[i].powerLevel;
        } else if (i > 0 && before <= target) {
            best += PowerLevelStep * (target - before) / (lost - before);
        }
        before = lost;
    }
    fmt::print("{}: power_level_{} {:.0f}\n", trials[0].level,
               Engine::ToLower(Engine::Enum::Name(trials[0].difficulty)), best);
}

// What the tool does if one of its words is this, instead of playing levels.
struct Command {
    std::string_view word;
    bool (*run)(std::span<char*> words);  // returns whether all is as it should be
};
constexpr Command Commands[] = {
    {"spells", [](std::span<char*>) { return PrintSpells(), true; }},
    {"spell_levels", &CheckSpellLevels},
    {"answers", [](std::span<char*>) { return PrintAnswers(); }},
    {"month", [](std::span<char*>) { return PrintMonth(), true; }},
    {"quests", [](std::span<char*>) { return PrintQuests(LevelNames()), true; }},
    {"offers", [](std::span<char*>) { return CheckOffers(); }},
    {"clans", [](std::span<char*>) { return PrintClans(), true; }},
    {"merchant", [](std::span<char*>) { return PrintMerchant(), true; }},
    {"invasions", [](std::span<char*>) { return CheckInvasions(); }},
    {"boards", [](std::span<char*>) { return PrintClanBoards(), true; }},
    {"assaults", &CheckAssaults},
    {"raids", &CheckRaids},
    {"endless", &CheckEndlessBattles},
};

}  // namespace

int main(int count, char** arguments) {
    const std::span words(arguments + 1, static_cast<std::size_t>(count - 1));
    if (std::ranges::count(words, std::string_view("--help"))) {
        fmt::print("{}", Help);
        return 0;
    }
    LogOnlyErrors();
    try {
        if (words.size() >= 3 && words[0] == std::string_view("player")) {
            CreatePlayer(words[1], std::atoi(words[2]), words.size() > 3 ? std::atoi(words[3]) : 0);
            return 0;
        }
        const auto isNamed = [&](const Command& command) { return std::ranges::count(words, command.word) > 0; };
        const auto* command = std::ranges::find_if(Commands, isNamed);
        if (command != std::end(Commands)) return !command->run(words);
        const Options options = Read(words);
        if (options.showsCollection)
            return PrintCollection(options.levels, options.difficulties.front(), options.seeds, options.deckSeed) ? 0
                                                                                                                  : 1;
        std::vector<Trial> trials = TrialsFor(options);
        if (options.fits) trials = WithPowerLevels(trials);
        const auto seeds = static_cast<std::size_t>(options.seeds);
        const std::vector<Outcome> outcomes = PlayAll(trials, options.seeds);
        const auto outcomesOf = [&](std::size_t trial, std::size_t count = 1) {
            return std::span(outcomes).subspan(trial * seeds, count * seeds);
        };
        if (options.fits) {
            for (std::size_t i = 0; i < trials.size(); i += PowerLevels) {
                PrintFit(std::span(trials).subspan(i, PowerLevels), outcomesOf(i, PowerLevels));
            }
            return 0;
        }
        Check check;
        for (std::size_t i = 0; i < trials.size(); ++i) {
            const Trial& trial = trials[i];
            const bool isPlayed = outcomesOf(i)[0].waves > 0;  // unless the deck lacks the card anyway
            if (options.checks) {
                if (isPlayed) check.Add(trial, outcomesOf(i));
                continue;
            }
            if (i == 0 || trial.level != trials[i - 1].level || trial.difficulty != trials[i - 1].difficulty) {
                fmt::print("{:21}won  lost  mana  time  buys  slots  lives lost in each wave\n",
                           fmt::format("{} {}", trial.level, Engine::ToLower(Engine::Enum::Name(trial.difficulty))));
            }
            if (isPlayed) Print(trial, outcomesOf(i));
        }
        return options.checks && !check.Finish();
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
